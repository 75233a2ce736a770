#!/usr/bin/env python3
"""Makes the playable content from its sources: draw.py SOURCES TARGET.

Every .svg becomes a .png of the same name. A person of figures/people.txt gets a round portrait (role/NAME/head.png)
and a strip of frames for each act of figures/acts.txt (role/NAME/ACT.png). Each line of sound/tunes.txt becomes
sound/NAME.wav. Everything else is copied. Each folder of packs/ is then zipped into a resource pack for the local
server. What is up to date stays.
"""
import math
import shutil
import struct
import subprocess
import sys
import wave
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path
from string import Template

SOURCES, TARGET = Path(sys.argv[1]), Path(sys.argv[2])
CELL_WIDTH, CELL_HEIGHT, FEET_X, FEET_Y, SCALE = 300, 290, 140, 262, 0.7
LIMBS = "rise lean leg_back leg_front arm_back arm_front hand head cape_angle".split()
PORTRAIT = Template('''<svg xmlns="http://www.w3.org/2000/svg" width="80" height="80" viewBox="-52 -252 108 108">
<clipPath id="round"><circle cx="2" cy="-198" r="54"/></clipPath>
<g clip-path="url(#round)"><circle cx="2" cy="-198" r="54" fill="#8fb0ad"/>$person</g></svg>''')
TUNES = SOURCES / "sound" / "tunes.txt"
PITCHES = {note: pitch * octave for notes, octave in (("ABCDE", 0.5), ("12356", 1), ("abcde", 2))
           for note, pitch in zip(notes, (262, 294, 330, 392, 440))}
FONTS = {"default.ttf": "Regular", "font/default.ttf": "Regular", "font/bold.ttf": "Bold"}


def is_fresh(target, *sources):
    return target.exists() and target.stat().st_mtime >= max(source.stat().st_mtime for source in sources)


def draw(svg_text, target):
    target.parent.mkdir(parents=True, exist_ok=True)
    subprocess.run(["rsvg-convert", "-o", str(target)], input=svg_text.encode(), check=True)


def rows(path):
    """The words of each line that is neither empty nor a comment."""
    for line in path.read_text().splitlines():
        if line.strip() and not line.startswith("#"):
            yield line.split(None, 1) if path.name == "things.txt" else line.split()


def darker(colour, factor=0.72):
    return "#" + "".join(f"{int(int(colour[i:i + 2], 16) * factor):02x}" for i in (1, 3, 5))


def angle_at(keys, moment):
    """Between two keys the limb speeds up and slows down."""
    place = moment * len(keys)
    first, rest = int(place) % len(keys), place % 1
    ease = (1 - math.cos(rest * math.pi)) / 2
    return keys[first] + (keys[(first + 1) % len(keys)] - keys[first]) * ease


def read_acts(path):
    acts = {}
    for words in rows(path):
        if words[0] == "act":
            limbs = {"rise": [0], "lean": [0]}
            acts[words[1]] = (int(words[2]), limbs)
        else:
            limbs[words[0]] = [float(word) for word in words[1:]]
    return acts


def figure_jobs(folder):
    sources = [Path(__file__), *folder.iterdir()]
    person = Template((folder / "person.svg").read_text())
    things = {name: (rest or [""])[0] for name, *rest in rows(folder / "things.txt")}
    for name, robe, trousers, sash, cape, hair, hat, tool in rows(folder / "people.txt"):
        look = dict(robe=robe, robe_dark=darker(robe), trousers=trousers, trousers_dark=darker(trousers), sash=sash,
                    cape=cape, hair=hair, hat=Template(things[hat]).substitute(hair=hair), tool=things[tool])
        head = TARGET / "role" / name / "head.png"
        if not is_fresh(head, *sources):
            bust = person.substitute(look | {"tool": ""}, **dict.fromkeys(LIMBS, 0))
            yield PORTRAIT.substitute(person=bust), head
        for act, (frames, limbs) in read_acts(folder / "acts.txt").items():
            target = TARGET / "role" / name / f"{act}.png"
            if is_fresh(target, *sources):
                continue
            cells = []
            for frame in range(frames):
                angles = {limb: round(angle_at(keys, frame / frames), 2) for limb, keys in limbs.items()}
                x = frame * CELL_WIDTH + FEET_X
                cells.append(f'<g transform="translate({x} {FEET_Y})">{person.substitute(look, **angles)}</g>')
            width, height = CELL_WIDTH * frames, CELL_HEIGHT
            yield (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width * SCALE}" height="{height * SCALE}" '
                   f'viewBox="0 0 {width} {height}">{"".join(cells)}</svg>'), target


def pluck(frequency, seconds, rate=22050):
    """A plucked string: noise that runs round a loop and softens."""
    loop = [math.sin(i * i * 12.9898) for i in range(int(rate / frequency))]
    samples = []
    for i in range(int(rate * seconds)):
        place = i % len(loop)
        samples.append(loop[place])
        loop[place] = 0.497 * (loop[place] + loop[(place + 1) % len(loop)])
    return samples


def save_sound(samples, target, rate=22050):
    target.parent.mkdir(parents=True, exist_ok=True)
    with wave.open(str(target), "wb") as out:
        out.setparams((1, 2, rate, 0, "NONE", ""))
        out.writeframes(b"".join(struct.pack("<h", int(max(-1, min(1, s)) * 20000)) for s in samples))


def make_sounds(tunes):
    for name, beat, ring, notes in rows(tunes):
        target = TARGET / "sound" / f"{name}.wav"
        if is_fresh(target, Path(__file__), tunes):
            continue
        step = int(22050 * float(beat))
        samples = [0.0] * (step * (len(notes) - 1) + int(22050 * float(ring)))
        for place, note in enumerate(notes):
            for i, sample in enumerate(pluck(PITCHES[note], float(ring)) if note != "." else []):
                samples[step * place + i] += 0.6 * sample
        save_sound(samples, target)


def make_packs():
    for folder in (SOURCES / "packs").iterdir():
        drawn = TARGET / "packs" / folder.name
        if not is_fresh(drawn.with_suffix(".zip"), *drawn.rglob("*")):
            shutil.make_archive(drawn, "zip", drawn)


def main():
    jobs = list(figure_jobs(SOURCES / "figures"))
    for source in SOURCES.rglob("*"):
        target = TARGET / source.relative_to(SOURCES)
        if source.is_dir() or source.parent == SOURCES / "figures" or source == TUNES or source.suffix == ".py":
            continue
        if source.suffix == ".svg":
            target = target.with_suffix(".png")
            if not is_fresh(target, source):
                jobs.append((source.read_text(), target))
        elif not is_fresh(target, source):
            target.parent.mkdir(parents=True, exist_ok=True)
            shutil.copy(source, target)
    with ThreadPoolExecutor() as pool:
        list(pool.map(lambda job: draw(*job), jobs))
    make_sounds(TUNES)
    make_packs()
    for name, weight in FONTS.items():
        font = TARGET / name
        if not font.exists():
            font.parent.mkdir(parents=True, exist_ok=True)
            font.unlink(missing_ok=True)
            font.symlink_to(f"/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-{weight}.ttf")


main()
