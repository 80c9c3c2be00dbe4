#!/usr/bin/env python3
"""Checks that rooms include only what lies below them; docs/architecture.md says why.

Headers named i_*.h are open to everybody and for that include only base and each other.
"""
import re
import sys
from pathlib import Path

source = Path(__file__).resolve().parent.parent / "src"

# Lower rooms first, as they are built.
order = re.search(r"set\(rooms ([^)]+)\)", (source / "CMakeLists.txt").read_text())[1].split()

# Rooms that know less than all that lies below them.
knows_only = {
    "engine": {"base"},
    "backend": {"base", "engine"},
    "sdk": {"base", "engine"},
    "foundation": {"base", "engine"},
    "game": {"base"},
    "bots": {"base", "game"},
    "bots/library": {"base"},
}


def room_of(path):
    return "bots/library" if path.startswith("bots/library/") else path.split("/")[0]


def complaint(path, included):
    """What is wrong with this include, or None."""
    room, other = room_of(path), room_of(included)
    if other.split("/")[0] not in order or Path(included).name.startswith("i_"):
        return None
    if Path(path).name.startswith("i_"):
        return None if other == "base" else "an i_*.h header includes only base and other i_*.h headers"
    if re.search("/(tests|testing)/", path) and "/testing/" in included:
        return None  # a lower room's tests speak through interfaces to a higher one's fakes
    if other == room or other.startswith(room + "/"):
        return None
    if room in knows_only:
        known = knows_only[room]
        return None if other in known else f"{room} knows only {' and '.join(sorted(known))}"
    if order.index(other.split("/")[0]) > order.index(room):
        return f"{other} lies above {room}; let an i_*.h header stand between them"
    return None


problems = []
for file in sorted([*source.rglob("*.h"), *source.rglob("*.cpp")]):
    path = file.relative_to(source).as_posix()
    if room_of(path).split("/")[0] not in order:
        problems.append(f"src/{path}: its room is missing in the list in src/CMakeLists.txt")
        continue
    for number, line in enumerate(file.read_text().splitlines(), 1):
        include = re.match(r'\s*#\s*include\s*"([^"]+/[^"]+)"', line)
        problem = include and complaint(path, include[1])
        if problem:
            problems.append(f"src/{path}:{number}: includes {include[1]}, but {problem}")

print("\n".join(problems) or "Every include points down.")
sys.exit(bool(problems))
