#!/usr/bin/env python3
"""Makes the playable content from its sources: draw.py SOURCES TARGET.

Every .svg becomes a .png of the same name. A person of figures/people.txt gets a round portrait (role/NAME/head.png)
and, for each act of figures/acts.txt, a sheet of frames with its description (role/NAME/ACT.png and .tpxml);
role/NAME/figure.act lists them. Each line of sound/tunes.txt becomes sound/NAME.wav. Everything else is copied. Each
folder of packs/ is then zipped into a resource pack for the local server. What is up to date stays.
"""
import math
import shutil
import struct
import subprocess
import sys
import wave
from collections import namedtuple
from concurrent.futures import ThreadPoolExecutor
from dataclasses import dataclass
from pathlib import Path
from string import Template

SOURCES, TARGET = Path(sys.argv[1]), Path(sys.argv[2])
Cell = namedtuple("Cell", "width height feet_x feet_y")  # the room for a frame
CELLS = {"town": Cell(300, 290, 140, 262), "battle": Cell(480, 400, 190, 360)}
CHEST, HEAD_TOP = 110, 246  # above the feet
SCALE = 0.7  # from the measures of person.svg to points
WIDEST_SHEET, WALKING_SPEED = 2048, 450
LIMBS = "shift rise lean leg_back leg_front arm_back arm_front hand head cape_angle".split()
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


def angle_at(keys, moment, loops):
    """Between two keys the limb speeds up and slows down."""
    place = moment * (len(keys) if loops else len(keys) - 1)
    first, rest = int(place) % len(keys), place % 1
    ease = (1 - math.cos(rest * math.pi)) / 2
    return keys[first] + (keys[(first + 1) % len(keys)] - keys[first]) * ease


@dataclass
class Act:
    file: str
    name: str
    frames: int
    milliseconds: int
    loops: bool
    cell: Cell
    limbs: dict

    @property
    def columns(self):
        most = int(WIDEST_SHEET / (self.cell.width * SCALE))
        return math.ceil(self.frames / math.ceil(self.frames / most))

    @property
    def size(self):
        return self.cell.width * self.columns, self.cell.height * math.ceil(self.frames / self.columns)

    def corner(self, frame):
        return frame % self.columns * self.cell.width, frame // self.columns * self.cell.height

    def sheet(self, body, look):
        cells = []
        for frame in range(self.frames):
            moment = frame / (self.frames if self.loops else self.frames - 1)
            angles = {limb: round(angle_at(keys, moment, self.loops), 2) for limb, keys in self.limbs.items()}
            x, y = self.corner(frame)
            cells.append(f'<g transform="translate({x + self.cell.feet_x} {y + self.cell.feet_y})">'
                         f'{body.substitute(look, **angles)}</g>')
        width, height = self.size
        return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{round(width * SCALE)}" '
                f'height="{round(height * SCALE)}" viewBox="0 0 {width} {height}">{"".join(cells)}</svg>')

    def tpxml(self):
        width, height = self.size

        def fractions(x, y):
            return f"{x / width:.7f};{y / height:.7f}"

        def above_feet(points):
            return fractions(self.cell.feet_x, self.cell.feet_y - points)

        frames = "".join(f'    <Frame Locate="{fractions(*self.corner(frame))}" '
                         f'Size="{fractions(self.cell.width, self.cell.height)}"/>\n' for frame in range(self.frames))
        stride = WALKING_SPEED * self.milliseconds / 2000  # the game times the run by it
        return (f'<Animation File="{self.file}.png">\n  <AbsParams BodyWidth="100"/>\n'
                f'  <RelativeParams Footstep="{above_feet(0)}" Hitpoint="{above_feet(CHEST)}" '
                f'Headtop="{above_feet(HEAD_TOP)}" Box="{round(width * SCALE)};0" '
                f'Step="{(stride + 0.5) / (width * SCALE):.7f}" Duration="{self.milliseconds}">\n'
                f'{frames}  </RelativeParams>\n</Animation>\n')


def read_acts(path):
    acts = []
    for word, *rest in rows(path):
        if word in ("loop", "once"):
            file, name, frames, milliseconds, cell = rest
            limbs = {limb: [0] for limb in LIMBS}
            acts.append(Act(file, name, int(frames), int(milliseconds), word == "loop", CELLS[cell], limbs))
        else:
            acts[-1].limbs[word] = [float(angle) for angle in rest]
    return acts


def write(target, text):
    """Leaves a file alone that has this text, so that what is made from it stays fresh."""
    if not target.exists() or target.read_text() != text:
        target.parent.mkdir(parents=True, exist_ok=True)
        target.write_text(text)


def figure_pictures(folder):
    """Writes each person's acts, and gives the SVG text and the name of each of his pictures."""
    person = Template((folder / "person.svg").read_text())
    things = {name: (rest or [""])[0] for name, *rest in rows(folder / "things.txt")}
    all_acts = read_acts(folder / "acts.txt")
    for name, robe, trousers, sash, cape, hair, hat, tool, life in rows(folder / "people.txt"):
        look = dict(robe=robe, robe_dark=darker(robe), trousers=trousers, trousers_dark=darker(trousers), sash=sash,
                    cape=cape, hair=hair, hat=Template(things[hat]).substitute(hair=hair), tool=things[tool])
        bust = person.substitute(look | {"tool": ""}, **dict.fromkeys(LIMBS, 0))
        yield PORTRAIT.substitute(person=bust), f"role/{name}/head"
        acts = [act for act in all_acts if life == "fights" or act.cell == CELLS["town"]]
        for act in acts:
            yield act.sheet(person, look), f"role/{name}/{act.file}"
            write(TARGET / f"role/{name}/{act.file}.tpxml", act.tpxml())
        entries = "".join(f'  <Act Name="{act.name}" File="role/{name}/{act.file}.tpxml"/>\n' for act in acts)
        write(TARGET / f"role/{name}/figure.act", f"<Acts>\n{entries}</Acts>\n")


def figure_jobs(folder):
    """A change to the sources costs only the pictures that it changes: their SVG texts are kept to compare."""
    for svg_text, name in figure_pictures(folder):
        source, target = TARGET / "figures" / f"{name}.svg", TARGET / f"{name}.png"
        write(source, svg_text)
        if not is_fresh(target, source):
            yield svg_text, target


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
