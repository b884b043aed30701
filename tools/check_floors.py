#!/usr/bin/env python3
"""Fails when a file of src/ includes a header of a floor that it may not see."""
import pathlib, re, sys
FLOORS = [  # the first match wins: name, paths, the floors that it may include
    ("roof",   r"script/|main\.cpp",              "base core engine rules kit game"),
    ("game",   r"core/root/|ui/main_screen/",     "base core engine rules kit"),
    ("rules",  r"data/|net/protocol/|\w+/rules/", "base core"),
    ("kit",    r"ui/|net/socket/",                "base core engine rules"),
    ("core",   r"core/", "base"), ("engine", r"engine/", "base"), ("base", r"base/", ""),
    ("game",   r"",                               "base core engine rules kit")]
def floor(path): return next((n, s.split() + [n]) for n, p, s in FLOORS if re.match(p, path))
src = pathlib.Path(sys.argv[1] if len(sys.argv) > 1 else "src")
faults = [f"{f.relative_to(src)} -> {h}" for f in sorted(src.rglob("*.[ch]*"))
          for h in re.findall(r'^#include "(.+?)"', f.read_text(), re.M)
          if floor(h)[0] not in floor(str(f.relative_to(src)))[1]]
print(*faults, f"{len(faults)} upward includes", sep="\n")
sys.exit(bool(faults))
