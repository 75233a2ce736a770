#!/usr/bin/env python3
"""Makes the playable content from its sources: draw.py SOURCES TARGET. README.md tells what becomes of which source.

What is up to date stays.
"""
import math
import os
import shutil
import struct
import subprocess
import sys
import wave
from concurrent.futures import ThreadPoolExecutor
from dataclasses import dataclass
from itertools import chain
from pathlib import Path
from string import Template
from xml.etree import ElementTree

sys.dont_write_bytecode = True  # it would land among the sources
from album import album_files
from sheet import Cell, Sheet, swing

SOURCES, TARGET = Path(sys.argv[1]), Path(sys.argv[2])
CELLS = {"town": Cell(300, 290, 140, 262), "battle": Cell(480, 400, 190, 360)}
CHEST, HEAD_TOP = 110, 246  # above the feet
SCALE = 0.7  # from the measures of person.svg to points
LIMBS = "shift rise lean leg_back leg_front arm_back arm_front hand head cape_angle".split()
PORTRAIT = Template('''<svg xmlns="http://www.w3.org/2000/svg" width="160" height="160" viewBox="-52 -252 108 108">
<clipPath id="round"><circle cx="2" cy="-198" r="54"/></clipPath>
<g clip-path="url(#round)"><circle cx="2" cy="-198" r="54" fill="#8fb0ad"/>$person</g></svg>''')
ALBUMS, FIGURES, TUNES = SOURCES / "albums", SOURCES / "figures", SOURCES / "sound" / "tunes.txt"
COMMON = SOURCES / "ui" / "common"
PITCHES = {note: pitch * octave for notes, octave in (("ABCDE", 0.5), ("12356", 1), ("abcde", 2))
           for note, pitch in zip(notes, (262, 294, 330, 392, 440))}
FONTS = {"default.ttf": "Regular", "font/default.ttf": "Regular", "font/bold.ttf": "Bold"}


def is_fresh(target, *sources):
    return target.exists() and target.stat().st_mtime >= max(source.stat().st_mtime for source in sources)


def draw(source, target):
    target.parent.mkdir(parents=True, exist_ok=True)
    subprocess.run(["rsvg-convert", "-o", str(target), str(source)], check=True)


def rows(path):
    """The words of each line that is neither empty nor a comment."""
    for line in path.read_text().splitlines():
        if line.strip() and not line.startswith("#"):
            yield line.split(None, 1) if path.name == "things.txt" else line.split()


def darker(colour, factor=0.72):
    return "#" + "".join(f"{int(int(colour[i:i + 2], 16) * factor):02x}" for i in (1, 3, 5))


@dataclass
class Act:
    file: str
    name: str
    sheet: Sheet
    milliseconds: int
    loops: bool
    limbs: dict

    def poses(self):
        for frame in range(self.sheet.frames):
            moment = frame / (self.sheet.frames if self.loops else self.sheet.frames - 1)
            yield {limb: round(swing(keys, moment, self.loops), 2) for limb, keys in self.limbs.items()}


def read_acts(path):
    acts = []
    for word, *rest in rows(path):
        if word in ("loop", "once"):
            file, name, frames, milliseconds, cell = rest
            limbs = {limb: [0] for limb in LIMBS}
            acts.append(Act(file, name, Sheet(CELLS[cell], int(frames), SCALE), int(milliseconds), word == "loop", limbs))
        else:
            acts[-1].limbs[word] = [float(angle) for angle in rest]
    return acts


def write(target, text):
    """Leaves a file alone that has this text, so that what is made from it stays fresh."""
    if not target.exists() or target.read_text() != text:
        target.parent.mkdir(parents=True, exist_ok=True)
        target.write_text(text)


def people_files(folder):
    """The name and the text of each file of each person."""
    person = Template((folder / "person.svg").read_text())
    things = {name: (rest or [""])[0] for name, *rest in rows(folder / "things.txt")}
    all_acts = read_acts(folder / "acts.txt")
    for name, robe, trousers, sash, cape, hair, hat, tool, life in rows(folder / "people.txt"):
        look = dict(robe=robe, robe_dark=darker(robe), trousers=trousers, trousers_dark=darker(trousers), sash=sash,
                    cape=cape, hair=hair, hat=Template(things[hat]).substitute(hair=hair), tool=things[tool])
        bust = person.substitute(look | {"tool": ""}, **dict.fromkeys(LIMBS, 0))
        yield f"role/{name}/head.svg", PORTRAIT.substitute(person=bust)
        acts = [act for act in all_acts if life == "fights" or act.sheet.cell == CELLS["town"]]
        for act in acts:
            file = f"role/{name}/{act.file}"
            yield f"{file}.svg", act.sheet.svg(person.substitute(look, **pose) for pose in act.poses())
            yield f"{file}.tpxml", act.sheet.tpxml(f"{act.file}.png", act.milliseconds, CHEST, HEAD_TOP)
        entries = "".join(f'  <Act Name="{act.name}" File="role/{name}/{act.file}.tpxml"/>\n' for act in acts)
        yield f"role/{name}/figure.act", f"<Acts>\n{entries}</Acts>\n"


def made_pictures():
    """A change to the sources costs only the pictures that it changes: their SVG texts are kept to compare."""
    for name, text in chain(album_files(ALBUMS), people_files(FIGURES)):
        if name.endswith(".svg"):
            write(TARGET / "svg" / name, text)
            yield TARGET / "svg" / name, (TARGET / name).with_suffix(".png")
        else:
            write(TARGET / name, text)


def changed_map(change, original):
    """The map with the attributes that `change` sets, and with the shapes that it adds to its layers."""
    scene = ElementTree.parse(original).getroot()
    change = ElementTree.parse(change).getroot()
    scene.attrib.update(change.attrib)
    for layer in change:
        scene.find(f"Layer[@Index='{layer.get('Index')}']").extend(layer)
    return ElementTree.tostring(scene, "unicode")


def plain_pictures():
    """Copies the sources that need no work, and gives those that are pictures."""
    for source in SOURCES.rglob("*"):
        name = source.relative_to(SOURCES)
        if source.is_dir() or source.parent in (SOURCES, FIGURES, ALBUMS, COMMON) or source == TUNES:
            continue
        if source.suffix == ".svg":
            yield source, (TARGET / name).with_suffix(".png")
        elif name.match("packs/*/scene/*.xml"):
            write(TARGET / name, changed_map(source, SOURCES / "scene" / source.name))
        elif not is_fresh(TARGET / name, source):
            (TARGET / name).parent.mkdir(parents=True, exist_ok=True)
            shutil.copy(source, TARGET / name)


def join_common_controls():
    """The game reads its named controls from one file; they are written in several."""
    common = ElementTree.Element("common")
    for source in sorted(COMMON.glob("*.xml")):
        common.extend(ElementTree.parse(source).getroot())
    write(TARGET / "ui" / "config" / "ui_config_common.xml", ElementTree.tostring(common, "unicode"))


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
    with ThreadPoolExecutor(os.cpu_count()) as pool:
        jobs = [pool.submit(draw, source, target) for source, target in chain(plain_pictures(), made_pictures())
                if not is_fresh(target, source)]
        make_sounds(TUNES)
        for job in jobs:
            job.result()
    make_packs()
    join_common_controls()
    for name, weight in FONTS.items():
        font = TARGET / name
        if not font.exists():
            font.parent.mkdir(parents=True, exist_ok=True)
            font.unlink(missing_ok=True)
            font.symlink_to(f"/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-{weight}.ttf")


main()
