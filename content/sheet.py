"""A sheet of frames: how they lie on it, and the description (.tpxml) that the game plays it by."""
import math
from collections import namedtuple
from dataclasses import dataclass

Cell = namedtuple("Cell", "width height feet_x feet_y")  # the room for a frame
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


@dataclass
class Sheet:
    cell: Cell
    frames: int
    scale: float = 1  # from the measures of the cell to points

    @property
    def columns(self):
        most = int(WIDEST / (self.cell.width * self.scale))
        return math.ceil(self.frames / math.ceil(self.frames / most))

    @property
    def size(self):
        return self.cell.width * self.columns, self.cell.height * math.ceil(self.frames / self.columns)

    def corner(self, frame):
        return frame % self.columns * self.cell.width, frame // self.columns * self.cell.height

    def svg(self, drawings):
        """Each drawing has its origin at the feet, and is cut off at the edge of its cell."""
        room = f'width="{self.cell.width}" height="{self.cell.height}"'
        view = f"{-self.cell.feet_x} {-self.cell.feet_y} {self.cell.width} {self.cell.height}"
        cells = "".join('<svg x="%d" y="%d" ' % self.corner(frame) + f'{room} viewBox="{view}">{drawing}</svg>'
                        for frame, drawing in enumerate(drawings))
        width, height = self.size
        return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{round(width * self.scale)}" '
                f'height="{round(height * self.scale)}" viewBox="0 0 {width} {height}">{cells}</svg>')

    def tpxml(self, picture, milliseconds, chest, head, words="", girth=100):
        """`chest` and `head` are heights above the feet; `words` is an element of its own; `girth` is the shadow's."""
        width, height = self.size

        def fractions(x, y):
            return f"{x / width:.7f};{y / height:.7f}"

        def above_feet(points):
            return fractions(self.cell.feet_x, self.cell.feet_y - points)

        frames = "".join(f'    <Frame Locate="{fractions(*self.corner(frame))}" '
                         f'Size="{fractions(self.cell.width, self.cell.height)}"/>\n' for frame in range(self.frames))
        stride = WALKING_SPEED * milliseconds / 2000  # the game times the run by it
        return (f'<Animation File="{picture}">\n  <AbsParams BodyWidth="{girth}"/>\n'
                f'  <RelativeParams Footstep="{above_feet(0)}" Hitpoint="{above_feet(chest)}" '
                f'Headtop="{above_feet(head)}" Box="{round(width * self.scale)};0" '
                f'Step="{(stride + 0.5) / (width * self.scale):.7f}" Duration="{milliseconds}">\n'
                f'{frames}  </RelativeParams>\n{words}</Animation>\n')
