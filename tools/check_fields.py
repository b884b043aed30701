#!/usr/bin/env python3
"""Fails when a record has a member above its FIELDS that isn't in that list.

It would be neither saved nor sent. Members that are meant to be left out stand below the list.
"""
import pathlib
import re
import sys

NOT_CODE = re.compile(r'//.*|^#(?:.*\\\n)*.*|"(?:\\.|[^"\\\n])*"', re.M)
FIELDS = re.compile(r"\b(?:VALUE_)?FIELDS(?:_OF)?\((\w+)([^()]*)\)")
NO_MEMBER = re.compile(r"(?:using|static|friend|enum|struct|class|template)\b|.*\boperator\b", re.S)


def collapse(text, pattern, by):
    """Replaces what matches, inner ones first."""
    while (shorter := re.sub(pattern, by, text)) != text:
        text = shorter
    return text


def members(text):
    """What the class declares whose body is open at the end of the text."""
    text = collapse(text, r"\{[^{}]*\}([,;)]?)", lambda body: body[1] or ";").rsplit("{", 1)[-1]
    for line in collapse(text, r"<[^<>]*>", "").split(";"):
        line = re.sub(r"\b(?:public|protected|private):", "", line).strip()
        if not NO_MEMBER.match(line) and "(" not in line.split("=")[0]:
            yield from re.findall(r"(\w+)(?:\[\w*\])?\s*(?:=[^,]*)?(?:,|$)", line)


def left_out(text):
    text = re.sub(r"\bunion \{([^{}]*)\}", r"\1", NOT_CODE.sub("", text))
    for found in FIELDS.finditer(text):
        listed = re.findall(r"\w+", found[2])
        for name in members(text[:found.start()]):
            if name not in listed:
                yield f"{found[1]}::{name}"


project = pathlib.Path(__file__).resolve().parent.parent
faults = [f"{file.relative_to(project)}: {member} is neither in FIELDS nor below it"
          for folder in ("src", "server")
          for file in sorted((project / folder).rglob("*"))
          if file.suffix in (".h", ".cpp")
          for member in left_out(file.read_text("utf-8"))]
print(*faults, f"{len(faults)} faults", sep="\n")
sys.exit(bool(faults))
