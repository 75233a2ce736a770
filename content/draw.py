#!/usr/bin/env python3
"""Makes the playable content from its sources: draw.py SOURCES TARGET. README.md tells what becomes of which source.

What is up to date stays. What has no source any more goes.
"""
import fcntl
import filecmp
import math
import os
import shutil
import sys
from concurrent.futures import ThreadPoolExecutor
from dataclasses import dataclass
from itertools import chain
from pathlib import Path
from string import Template
from xml.etree import ElementTree

sys.dont_write_bytecode = True  # it would land among the sources
from album import album_files
from canvas import Canvas
from fonts import BOLD, REGULAR
from mistakes import Mistake, told_of
from music import song
from sheet import Film, act_list, portrait, swing
from sounds import save, sounds

SOURCES, TARGET = Path(sys.argv[1]), Path(sys.argv[2])
CHEST, HEAD_TOP = 110, 246  # above the feet
FACE = 2, -190, 64  # its middle and its size
SCALE = 0.7  # from the measures of person.svg to points
LIMBS = "shift rise lean turn leg_back leg_front arm_back arm_front hand head cape_angle".split()
ALBUMS, FIGURES = SOURCES / "albums", SOURCES / "figures"
SOUNDS, MUSIC = SOURCES / "sound", SOURCES / "music"
COMMON = SOURCES / "ui" / "common"
FONTS = {"default.ttf": REGULAR, "font/default.ttf": REGULAR, "font/bold.ttf": BOLD}


wanted = set()  # without suffixes, since a sheet lies beside its description


def want(target):
    wanted.add(target.with_suffix(""))
    return target


def is_fresh(target, *sources):
    return want(target).exists() and target.stat().st_mtime >= max(source.stat().st_mtime for source in sources)


def copy(source, target):
    """A later time tells nothing: another file may have come in place of the source. Links are not written through."""
    if not want(target).is_symlink() and target.exists() and filecmp.cmp(source, target):
        return
    target.parent.mkdir(parents=True, exist_ok=True)
    target.unlink(missing_ok=True)
    shutil.copy2(source, target)


def draw(source):
    """Gives the work of drawing an SVG file."""
    return lambda target: Canvas.of(source.read_text()).save(target)


def make(source, target, save):
    target.parent.mkdir(parents=True, exist_ok=True)
    with told_of(source):
        save(target)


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
    frames: int
    milliseconds: int
    loops: bool
    callings: set
    limbs: dict

    def poses(self):
        for frame in range(self.frames):
            moment = frame / (self.frames if self.loops else self.frames - 1)
            yield pose({limb: swing(keys, moment, self.loops) for limb, keys in self.limbs.items()})


def pose(angles):
    """The numbers for person.svg. Who turns on his heel looks narrower, and then the other way."""
    numbers = dict.fromkeys(LIMBS, 0) | angles
    numbers["turn"] = math.cos(math.radians(numbers["turn"]))
    return {limb: round(number, 2) for limb, number in numbers.items()}


def read_acts(path):
    acts, callings = [], set()
    for word, *rest in rows(path):
        if word == "for":
            callings = set(rest)
        elif word in ("loop", "once"):
            file, name, frames, milliseconds = rest
            acts.append(Act(file, name, int(frames), int(milliseconds), word == "loop", callings, {}))
        else:
            acts[-1].limbs[word] = [float(angle) for angle in rest]
    return acts


def write(target, text):
    """Leaves a file alone that has this text, so that what is made from it stays fresh."""
    if not want(target).exists() or target.read_text() != text:
        target.parent.mkdir(parents=True, exist_ok=True)
        target.write_text(text)


def people_files(folder):
    """The name and the text of each file of each person."""
    person = Template((folder / "person.svg").read_text())
    things = {name: (rest or [""])[0] for name, *rest in rows(folder / "things.txt")}
    all_acts = read_acts(folder / "acts.txt")
    for name, robe, trousers, sash, cape, hair, hat, tool, calling in rows(folder / "people.txt"):
        look = dict(robe=robe, robe_dark=darker(robe), trousers=trousers, trousers_dark=darker(trousers), sash=sash,
                    cape=cape, hair=hair, hat=Template(things[hat]).substitute(hair=hair), tool=things[tool])
        bust = person.substitute(look | {"tool": ""}, **pose({}))
        face = portrait(bust, *FACE, ground=.5)
        if calling == "sits":
            yield f"icon/head/{name}.svg", face
            continue
        yield f"role/{name}/head.svg", portrait(bust, *FACE)
        yield f"role/{name}/face.svg", face
        callings = {"all"} if calling == "strolls" else {"all", "fighters", calling}
        # A calling may have its own way to run.
        acts = {act.name: act for act in all_acts if act.callings & callings}.values()
        for act in acts:
            drawings = [person.substitute(look, **pose) for pose in act.poses()]
            yield f"role/{name}/{act.file}.tpxml", Film(drawings, act.milliseconds, CHEST, HEAD_TOP, scale=SCALE)
        yield f"role/{name}/figure.act", act_list((act.name, f"role/{name}/{act.file}") for act in acts)


def made_pictures():
    """A change to the sources costs only the pictures that it changes: their texts are kept to compare."""
    tools = [Path(__file__).with_name(name) for name in ("canvas.py", "sheet.py")]
    people = (("figures", name, made) for name, made in people_files(FIGURES))
    for source, name, made in chain(album_files(ALBUMS), people):
        kept, target = TARGET / "svg" / name, TARGET / name
        if name.endswith(".svg"):
            write(kept, made)
            yield f"{source}: {name}", target.with_suffix(".png"), [kept], draw(kept)
        elif isinstance(made, str):
            write(target, made)
        else:
            kept = kept.with_suffix(".txt")
            write(kept, repr(made))
            yield f"{source}: {name}", target, [kept, *tools], made.save


def changed_map(source):
    """The map that it is Like, with the attributes that it sets, and with the shapes that it adds to the layers."""
    change = ElementTree.parse(source).getroot()
    scene = ElementTree.parse(SOURCES / "scene" / change.attrib.pop("Like", source.name)).getroot()
    scene.attrib.update(change.attrib)
    for layer in change:
        scene.find(f"Layer[@Index='{layer.get('Index')}']").extend(layer)
    return ElementTree.tostring(scene, "unicode")


def plain_pictures():
    """Copies the sources that need no work, and gives the targets of those that are pictures, and their work."""
    for source in SOURCES.rglob("*"):
        name = source.relative_to(SOURCES)
        is_tool = source.parent == SOURCES and source.suffix != ".xml"
        if source.is_dir() or is_tool or source.parent in (FIGURES, ALBUMS, SOUNDS, MUSIC, COMMON):
            continue
        if source.suffix == ".svg":
            yield name, (TARGET / name).with_suffix(".png"), [source], draw(source)
        elif name.match("scene/*.xml") and (name.parts[0] == "packs" or 'Like="' in source.read_text()):
            with told_of(name):
                write(TARGET / name, changed_map(source))
        elif str(name) not in FONTS:
            copy(source, TARGET / name)


def join_common_controls():
    """The game reads its named controls from one file; they are written in several."""
    common = ElementTree.Element("common")
    for source in sorted(COMMON.glob("*.xml")):
        with told_of(source.relative_to(SOURCES)):
            common.extend(ElementTree.parse(source).getroot())
    write(TARGET / "ui" / "config" / "ui_config_common.xml", ElementTree.tostring(common, "unicode"))


def make_sounds():
    tunes, blows = SOUNDS / "tunes.txt", SOUNDS / "blows.txt"
    for name, make in sounds(rows(tunes), rows(blows)):
        target = TARGET / "sound" / f"{name}.wav"
        if not is_fresh(target, Path(__file__).with_name("sounds.py"), tunes, blows):
            save(make(), target)
    for score in MUSIC.glob("*.txt"):
        target = TARGET / "sound" / f"{score.stem}.s3m"
        if not is_fresh(target, Path(__file__).with_name("music.py"), Path(__file__).with_name("sounds.py"), score):
            with told_of(score.relative_to(SOURCES)):
                target.write_bytes(song(rows(score)))


def make_packs():
    for folder in (SOURCES / "packs").iterdir():
        drawn = TARGET / "packs" / folder.name
        if not is_fresh(drawn.with_suffix(".zip"), drawn, *drawn.rglob("*")):
            shutil.make_archive(drawn, "zip", drawn)


def remove_leftovers():
    for path in TARGET.rglob("*"):
        if not path.is_dir() and path.with_suffix("") not in wanted:
            path.unlink()


def main():
    TARGET.mkdir(parents=True, exist_ok=True)
    alone = open(want(TARGET / ".lock"), "w")  # two builds may want it at the same time
    fcntl.flock(alone, fcntl.LOCK_EX)
    with ThreadPoolExecutor(os.cpu_count()) as pool:
        jobs = [pool.submit(make, source, target, save)
                for source, target, sources, save in chain(plain_pictures(), made_pictures())
                if not is_fresh(target, *sources)]
        make_sounds()
        for job in jobs:
            job.result()
    make_packs()
    join_common_controls()
    for name, usual in FONTS.items():
        own = SOURCES / "font" / Path(name).name
        copy(own if own.exists() else usual, TARGET / name)
    remove_leftovers()


try:
    main()
except Mistake as mistake:
    sys.exit(str(mistake))
