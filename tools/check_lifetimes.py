#!/usr/bin/env python3
"""Fails when a variable that outlives a call doesn't say with what it ends: see core/lifetimes.h."""
import pathlib
import re
import sys

# base/ and engine/ know no game, script/ steers the program, and nothing starts what is dormant.
KNOWS_NO_GAME = re.compile(r"(base|engine|script)/|.*\bdormant/")

# With `static`, or at the start of a line. A member that is defined outside its class says it there.
VARIABLE = re.compile(
    r"(?:\s*static (?:inline )?|(?=\w))"
    r"(?![^<=]*\b(?:static|const|constexpr|using|return|extern|friend|struct|class|enum|namespace)\s)"
    r"(?P<type>[\w:]+(?:<.*>)?) (?P<name>\w+)(?: =|;|,|\{)")

# References to windows, hooks and lists of them, and what the program's threads share.
EXEMPT = re.compile(r"Ref<|Hook<|^\s.*function<|Listeners|mutex|atomic")

ENDS = re.compile(r"(?:ENDS_WITH|endsWith)\(([^;]*)\);")
OWNER = re.compile(r"\b(connection|account|device|program)'s\b")


def silent_variables(source):
    # What is filled anew at each start of the game is a table.
    tables = set(re.findall(r"(\w+)(?:>\(\)|::GI\(\))", (source / "data/start_up.cpp").read_text("utf-8")))
    for file in sorted(source.rglob("*")):
        name = str(file.relative_to(source))
        if file.suffix not in (".h", ".cpp") or KNOWS_NO_GAME.match(name):
            continue
        text = file.read_text("utf-8")
        ending = set(re.findall(r"\w+", " ".join(ENDS.findall(text))))
        comment = ""  # the one above the line
        for number, line in enumerate(text.splitlines(), 1):
            found = VARIABLE.match(line)
            if (found and not EXEMPT.search(found[0]) and not OWNER.search(comment + line)
                    and tables.isdisjoint(re.findall(r"\w+", found["type"]))):
                for variable in re.findall(r"(\w+)(?: = [^,]+)?(?:,|;|$)", line[found.end("type"):].split(";")[0]):
                    if variable not in ending:
                        yield f"{name}:{number}: {variable} doesn't say with what it ends"
            comment = comment + line if line.lstrip().startswith("//") else ""


project = pathlib.Path(__file__).resolve().parent.parent
faults = [*silent_variables(project / "src")]
print(*faults, f"{len(faults)} faults", sep="\n")
sys.exit(bool(faults))
