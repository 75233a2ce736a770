"""Turns the albums into SVG texts, animations and particle files. README.md tells how an album is written."""
import random
import re
from string import Template
from xml.etree import ElementTree
from xml.sax.saxutils import escape

from mistakes import told_of
from sheet import Film, Font, Still, act_list, portrait, swing

NUMBER = r"-?[\d.]+"
CHANCE = re.compile(f"({NUMBER})~({NUMBER})")
KEYS = re.compile(r"([{\[])([-\d. ]+)[}\]]")
GRADIENT = re.compile(r"(down|across|glow)\((.*)\)")
GRADIENTS = {"down": 'linearGradient x2="0" y2="1"', "across": "linearGradient", "glow": "radialGradient"}
SHAPES = set("svg g path circle ellipse rect line polygon text clipPath filter feGaussianBlur".split())
PLACING = {"at": "translate", "rotate": "rotate", "scale": "scale"}


def glide(keys, moment):
    """Goes from the first key to the last at an even pace."""
    place = moment * (len(keys) - 1)
    first = min(int(place), len(keys) - 2)
    return keys[first] + (keys[first + 1] - keys[first]) * (place - first)


class Painter:
    """Writes one picture's frames."""

    def __init__(self, parts):
        self.parts, self.gradients, self.dice = parts, {}, random.Random()
        self.words = ""  # the game writes them over the frames: painted ones could not be translated

    def frame(self, picture, names, moment):
        self.dice.seed(picture.get("file"))  # chance falls alike in every frame and in every build
        shapes = self.children(picture, names, moment)
        return f'<g stroke-linejoin="round" font-family="LXGW WenKai" font-weight="bold" text-anchor="middle">{shapes}</g>'

    def definitions(self):
        def gradient(text, name):
            kind, colours = GRADIENT.fullmatch(text).groups()
            stops = "".join(f'<stop offset="{place / (len(colours.split()) - 1):.3f}" stop-color="{colour}"/>'
                            for place, colour in enumerate(colours.split()))
            return f'<{GRADIENTS[kind]} id="{name}">{stops}</{GRADIENTS[kind].split()[0]}>'

        return f'<defs>{"".join(gradient(text, name) for text, name in self.gradients.items())}</defs>'

    def value(self, text, names, moment):
        def at_moment(found):
            keys = [float(key) for key in found[2].split()]
            return f"{(swing if found[1] == '{' else glide)(keys, moment):.3f}"

        if "|" in text:
            text = self.dice.choice(text.split("|"))
        if "$" in text:
            text = Template(text).substitute(names)
        text = CHANCE.sub(lambda found: f"{self.dice.uniform(float(found[1]), float(found[2])):.2f}", text)
        return KEYS.sub(at_moment, text)

    def paint(self, value):
        if not GRADIENT.fullmatch(value):
            return value
        return f"url(#{self.gradients.setdefault(value, f'gradient{len(self.gradients)}')})"

    def children(self, element, names, moment):
        text = escape(Template((element.text or "").strip()).substitute(names))
        return text + "".join(self.copies(child, names, moment) for child in element)

    def copies(self, element, names, moment):
        given = dict(element.attrib)
        count, step, turn, lag = (self.value(given.pop(key, usual), names, moment)
                                  for key, usual in (("count", "1"), ("step", "0 0"), ("turn", "0"), ("lag", "0")))
        dx, dy = map(float, step.split())
        return "".join(self.shape(element, given, names, (moment + float(lag) * i) % 1 if i and float(lag) else moment,
                                  f"translate({dx * i:g} {dy * i:g}) rotate({float(turn) * i:g})" if i else "")
                       for i in range(int(count)))

    def shape(self, element, given, names, moment, shift):
        values = {key: self.value(text, names, moment) for key, text in given.items()}
        shift += "".join(f" {verb}({values.pop(key)})" for key, verb in PLACING.items() if key in values)
        tag = element.tag
        if tag == "words":
            keys = "".join(f' {key.capitalize()}="{value}"' for key, value in values.items())
            self.words = f'  <Words Text="LL@{self.children(element, names, moment)}"{keys}/>\n'
            return ""
        if tag in self.parts:
            element, tag = self.parts[tag], "g"
            names = names | {key: self.value(text, names, moment) for key, text in element.items() if key != "name"}
            names |= {key: values.pop(key) for key in list(values) if key in names}
        elif tag not in SHAPES:
            raise ValueError(f"{tag} is neither a part nor a shape")
        if shift:
            values["transform"] = shift
        attributes = "".join(f' {key}="{self.paint(value)}"' for key, value in values.items())
        return f"<{tag}{attributes}>{self.children(element, names, moment)}</{tag}>"


def named(names, picture):
    """The names of an album with the values that one of its pictures gives them."""
    return names | {key: text for key, text in picture.items() if key in names}


def picture_files(picture, parts, names):
    file, letters, frames = picture.get("file"), picture.get("letters"), int(picture.get("frames", 1))
    room = tuple(map(int, picture.get("box").split())) if "box" in picture.attrib else None
    painter = Painter(parts)
    names = named(names, picture)
    if letters:
        drawings = [painter.frame(picture, names | {"letter": letter}, 0) for letter in letters]
        yield f"{file}.fnt", Font(letters, drawings, int(picture.get("advance")), painter.definitions(), room)
        return
    bleeds = "bleeds" in picture.attrib or "scene/" in file
    end = frames - ("once" in picture.attrib)  # the last frame shows the last keys, or leads back to the first
    drawings = [painter.frame(picture, names, frame / end) for frame in range(frames)]
    if "ms" not in picture.attrib:
        yield f"{file}.png", Still(painter.definitions() + drawings[0], room, bleeds)
        return
    head = int(picture.get("head", 0))
    yield f"{file}.tpxml", Film(drawings, int(picture.get("ms")), head / 2, head, painter.words,
                                picture.get("girth", 100), painter.definitions(), room=room, bleeds=bleeds)


def figure_files(figure, acts, parts, names):
    """A picture for each act, the list of the acts, and a portrait: the face in the first of them."""
    folder, entries = figure.get("file"), []
    for act in acts:
        file = f"{folder}/{act.get('file')}"
        picture = ElementTree.Element("picture", figure.attrib | act.attrib | {"file": file})
        picture.extend(act)
        yield from picture_files(picture, parts, names)
        entries += ((name, file) for name in act.get("name").split())
    yield f"{folder}/figure.act", act_list(entries)
    if "face" in figure.attrib:
        painter = Painter(parts)
        bust = painter.frame(acts[0], named(names, figure), 0)
        yield f"{folder}/head.svg", portrait(painter.definitions() + bust, *figure.get("face").split())


def property_list(particles):
    def entry(key, text):
        kind = "real" if re.fullmatch(NUMBER, text) else "string"
        return f"    <key>{key}</key><{kind}>{text}</{kind}>\n"

    entries = "".join(entry(key, text) for key, text in particles.items() if key != "file")
    return f"<plist>\n  <dict>\n{entries}  </dict>\n</plist>\n"


def album_files(folder):
    """The album of each file that those of a folder make, its name, and its text, or the film or font to save there."""
    with told_of("albums/parts.xml"):
        common = ElementTree.parse(folder / "parts.xml").getroot()
    for path in sorted(folder.glob("*.xml")):
        name = f"albums/{path.name}"
        with told_of(name):
            for file, made in files_of(ElementTree.parse(path).getroot(), common):
                yield name, file, made


def files_of(album, common):
    parts = {part.get("name"): part for part in common.findall("part") + album.findall("part")}
    names, acts = common.attrib | album.attrib, []
    for picture in album.findall("picture"):
        with told_of(picture.get("file")):
            yield from picture_files(picture, parts, names)
    for figure in album.findall("figure"):
        acts = list(figure) or acts  # without acts of its own it moves like the one before
        with told_of(figure.get("file")):
            yield from figure_files(figure, acts, parts, names)
    for particles in album.findall("particles"):
        yield f"{particles.get('file')}.prt", property_list(particles)
