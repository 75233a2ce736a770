#!/usr/bin/env python3
"""walktile.py MAP...: writes each map's <walktile> from the plan in the comment just above it.

The plan has a character for each tile of 32 points: "." where units walk, "#" where they don't. Its last line
is the bottom of the map, and all that lies above its first line is blocked.
"""
import base64
import re
import sys

TILE = 32
PLAN = re.compile(r"(<!--\s*([.#\s]+?)\s*-->\s*)<walktile[^>]*?(?:/>|>[^<]*</walktile>)")


def walktile(plan, size):
    width, height = (-(-int(float(side)) // TILE) for side in size)
    rows = plan.split()[::-1]
    if any(len(row) != width for row in rows):
        sys.exit(f"every line of the plan must have {width} tiles")
    cells = "".join(rows).ljust(width * height, "#")
    bits = sum(1 << index for index, cell in enumerate(cells) if cell == "#")
    mask = bits.to_bytes((len(cells) + 31) // 32 * 4, "little")
    return f'<walktile Width="{width}" Height="{height}">{base64.b64encode(mask).decode()}</walktile>'


for path in sys.argv[1:]:
    with open(path, encoding="utf-8") as file:
        text = file.read()
    size = re.search(r'Size="([\d.]+)[,; ]+([\d.]+)"', text).groups()
    text, plans = PLAN.subn(lambda found: found[1] + walktile(found[2], size), text)
    if not plans:
        sys.exit(f"{path} has no plan")
    with open(path, "w", encoding="utf-8") as file:
        file.write(text)
