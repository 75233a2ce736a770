"""Animations: frames cut to what is drawn, their sheet, and the description (.tpxml) that the game plays it by."""
import math
import unicodedata
from dataclasses import dataclass

from canvas import Canvas

ROOM = -160, -240, 320, 320  # where a frame is looked for first: left, top, width and height, in points
RIM = 2  # around a given room, to see what it cuts off
WIDEST, WALKING_SPEED = 2048, 450


def swing(keys, moment, loops=True):
    """The value at a moment from 0 to 1. Between two keys it speeds up and slows down."""
    place = moment * (len(keys) if loops else len(keys) - 1)
    first, rest = int(place) % len(keys), place % 1
    ease = (1 - math.cos(rest * math.pi)) / 2
    return keys[first] + (keys[(first + 1) % len(keys)] - keys[first]) * ease


def portrait(drawing, x, y, radius, ground=1):
    """A round picture of what lies around a point. Through thin ground its outline shows even in one colour."""
    x, y, radius = float(x), float(y), float(radius)
    circle = f'<circle cx="{x}" cy="{y}" r="{radius}"'
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="160" height="160" '
            f'viewBox="{x - radius} {y - radius} {2 * radius} {2 * radius}"><clipPath id="round">{circle}/></clipPath>'
            f'<g clip-path="url(#round)">{circle} fill="#8fb0ad" fill-opacity="{ground}"/>'
            f'{drawing}</g></svg>')


def act_list(acts):
    """The file by which a figure is known, from the names of its acts and their animations."""
    entries = "".join(f'  <Act Name="{name}" File="{file}.tpxml"/>\n' for name, file in acts)
    return f"<Acts>\n{entries}</Acts>\n"


def in_room(drawing, left, top, width, height, scale=1):
    """What a drawing shows in a part of its space."""
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{round(width * scale)}" height="{round(height * scale)}" '
            f'viewBox="{left} {top} {width} {height}">{drawing}</svg>')


class Frame:
    """A drawing around a point: `left` and `top` lead from there to its corner. It is as large as what is drawn, or
    as a given room. Only what `bleeds` may run on beyond that."""

    def __init__(self, drawing, scale=1, room=None, bleeds=False):
        left, top, width, height = room or ROOM
        rim = RIM if room and not bleeds else 0
        left, top, width, height = left - rim, top - rim, width + 2 * rim, height + 2 * rim
        while True:
            self.canvas = Canvas.of(in_room(drawing, *(side / scale for side in (left, top, width, height)), scale))
            if room or not self.canvas.is_full:
                break
            left, top, width, height = 2 * left, 2 * top, 2 * width, 2 * height
        x, y, right, bottom = rim, rim, width - rim, height - rim
        if rim and self.canvas.runs_on:
            raise ValueError("cut off at the edge of its box")
        if not room:
            # A clear rim keeps its neighbours on a sheet away when it is drawn larger or turned.
            x, y, right, bottom = (edge + step for edge, step in zip(self.canvas.ink, (-1, -1, 1, 1)))
        self.inside = x, y
        self.left, self.top, self.width, self.height = left + x, top + y, right - x, bottom - y


def shelves(frames, width):
    """Where the frames lie on a sheet of this width, the highest first, and its height."""
    places, x, y, shelf = {}, 0, 0, 0
    for frame in sorted(frames, key=lambda frame: -frame.height):
        if x + frame.width > width:
            x, y, shelf = 0, y + shelf, 0
        places[frame] = x, y
        x, shelf = x + frame.width, max(shelf, frame.height)
    return places, y + shelf


def sheet_of(frames):
    """The smallest one that has room for all of them, and where each lies."""
    widths = range(max(frame.width for frame in frames), WIDEST + 1, 8)
    (places, height), width = min(((shelves(frames, width), width) for width in widths),
                                  key=lambda sheet: (sheet[0][1] > WIDEST, sheet[0][1] * sheet[1]))
    sheet = Canvas(width, height)
    for frame, (x, y) in places.items():
        sheet.copy(frame.canvas, x, y, *frame.inside, frame.width, frame.height)
    return sheet, places


@dataclass
class Still:
    """What is drawn in a room."""
    drawing: str
    room: tuple
    bleeds: bool

    def save(self, target):
        frame = Frame(self.drawing, room=self.room, bleeds=self.bleeds)
        picture = Canvas(frame.width, frame.height)
        picture.copy(frame.canvas, 0, 0, *frame.inside, frame.width, frame.height)
        picture.save(target)


@dataclass
class Film:
    """An animation. All frames are drawn around one point: a figure's feet."""
    drawings: list
    milliseconds: int
    chest: float = 0  # above the feet, like the head
    head: float = 0
    words: str = ""  # an element of its own
    girth: int = 100  # the shadow's
    definitions: str = ""  # for all drawings
    scale: float = 1  # from their measures to points
    room: tuple = None  # the size of all frames, where layouts go by it
    bleeds: bool = False

    def save(self, target):
        """Leaves a sheet and its description. Frames that look the same share their place."""
        frames = {drawing: Frame(self.definitions + drawing, self.scale, self.room, self.bleeds)
                  for drawing in self.drawings}
        sheet, places = sheet_of(frames.values())
        sheet.save(target.with_suffix(".png"))

        def fractions(x, y):
            return f"{x / sheet.width:.7f};{y / sheet.height:.7f}"

        entries = "".join(f'    <Frame Locate="{fractions(*places[frame])}" Size="{fractions(frame.width, frame.height)}" '
                          f'OpacityOffset="{fractions(frame.left, frame.top)}"/>\n'
                          for frame in map(frames.get, self.drawings))
        stride = WALKING_SPEED * self.milliseconds / 2000  # the game times the run by it
        target.write_text(
            f'<Animation File="{target.stem}.png">\n  <AbsParams BodyWidth="{self.girth}"/>\n'
            f'  <RelativeParams Hitpoint="{fractions(0, -self.chest * self.scale)}" '
            f'Headtop="{fractions(0, -self.head * self.scale)}" Box="{sheet.width};0" '
            f'Step="{(stride + 0.5) / sheet.width:.7f}" Duration="{self.milliseconds}">\n'
            f'{entries}  </RelativeParams>\n{self.words}</Animation>\n')


@dataclass
class Font:
    letters: str
    drawings: list
    advance: int  # of a digit; a letter as wide as a Chinese one takes twice as much
    definitions: str
    room: tuple  # for a letter in its middle, as high as a line

    def save(self, target):
        left, top, width, height = self.room
        steps = [self.advance * (2 if unicodedata.east_asian_width(letter) == "W" else 1) for letter in self.letters]
        edge = width - max(steps)  # to which the outlines reach
        sheet, x, glyphs = Canvas(sum(steps) + edge * len(steps), height), 0, ""
        for letter, step, drawing in zip(self.letters, steps, self.drawings):
            room = left + (width - step - edge) // 2, top, step + edge, height
            canvas = Canvas.of(in_room(self.definitions + drawing, *room))
            if canvas.is_full:
                raise ValueError(f"{letter} is cut off at the edge")
            sheet.copy(canvas, x, 0, 0, 0, step + edge, height)
            glyphs += f"glyph {ord(letter)} {x} 0 {step + edge} {height} {step}\n"
            x += step + edge
        sheet.save(target.with_suffix(".png"))
        target.write_text(f"picture {target.stem}.png\nheight {height}\n{glyphs}")
