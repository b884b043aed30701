#!/usr/bin/env python3
"""Fails when a file includes a header of a floor that it may not see, or hides that it calls one."""
import pathlib
import re
import sys

# The first match wins: the floor's name, its paths, and the floors below it that it may include.
FLOORS = [
    ("server", r"server/", "base core rules"),
    ("roof", r"script/|main\.cpp", "base core engine rules kit game"),
    ("game", r"core/root/|ui/main_screen/", "base core engine rules kit"),
    ("rules", r"data/|net/protocol/|\w+/rules/", "base core"),
    ("kit", r"ui/|net/socket/", "base core engine rules"),
    ("core", r"core/", "base"),
    ("engine", r"engine/", "base"),
    ("base", r"base/", ""),
    ("game", r"", "base core engine rules kit"),
]


def floor_of(path):
    """The floor of a path as includes name it, and every floor that it may include."""
    for name, pattern, below in FLOORS:
        if re.match(pattern, path):
            return name, below.split() + [name]


def upward_includes(root):
    for folder, base in (("src", root / "src"), ("server", root)):
        for file in sorted((root / folder).rglob("*")):
            if file.suffix not in (".h", ".cpp"):
                continue
            name, visible = floor_of(str(file.relative_to(base)))
            for header in re.findall(r'^#include "(.+?)"', file.read_text("utf-8"), re.M):
                above = floor_of(header)[0]
                if above not in visible:
                    yield f"{file.relative_to(root)} ({name}) includes {header} ({above})"


def twice_defined_types(root):
    """Two headers that define one name compile, and the linker then mixes the two types up."""
    first = {}
    for file in sorted((root / "src").rglob("*.h")):
        outside = re.sub(r"(?ms)^namespace [\w:]+ \{$.*?^\}  // namespace.*?$", "", file.read_text("utf-8"))
        for name in re.findall(r"^(?:class |struct |ENUM\()(\w+)(?:,| [:{]| final)", outside, re.M):
            if first.setdefault(name, file) != file:
                yield f"{file.relative_to(root)} defines {name}, as {first[name].relative_to(root)} does"


def far_definitions(root):
    """A member that is defined on another floor than its class calls upward, and no include tells."""
    classes = {}
    for file in sorted((root / "src").rglob("*.h")):
        path = str(file.relative_to(root / "src"))
        for name in re.findall(r"^(?:class|struct) (\w+)[^;\n]*\{", file.read_text("utf-8"), re.M):
            classes.setdefault(name, path)
    for file in sorted((root / "src").rglob("*.cpp")):
        floor = floor_of(str(file.relative_to(root / "src")))[0]
        definitions = re.findall(r"^(?![ }/#])[^\n;={()]*?\b(\w+)::(~?\w+)\(", file.read_text("utf-8"), re.M)
        for name, member in definitions:
            if name in classes and floor_of(classes[name])[0] != floor:
                yield f"{file.relative_to(root)} ({floor}) defines {name}::{member} of {classes[name]}"


project = pathlib.Path(__file__).resolve().parent.parent
faults = [*upward_includes(project), *twice_defined_types(project), *far_definitions(project)]
print(*faults, f"{len(faults)} faults", sep="\n")
sys.exit(bool(faults))
