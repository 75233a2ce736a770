"""Draws SVG texts with librsvg, in this process: to start a program for each picture took longer than to draw it."""
from ctypes import CDLL, POINTER, Structure, byref, c_char_p, c_double, c_int, c_size_t, c_void_p, string_at
from functools import cached_property

from fonts import WEIGHT


class Area(Structure):
    _fields_ = [(name, c_double) for name in ("x", "y", "width", "height")]


def function(library, name, result, *arguments):
    found = library[name]
    found.restype, found.argtypes = result, arguments
    return found


RSVG, CAIRO, GOBJECT = CDLL("librsvg-2.so.2"), CDLL("libcairo.so.2"), CDLL("libgobject-2.0.so.0")
read_svg = function(RSVG, "rsvg_handle_new_from_data", c_void_p, c_char_p, c_size_t, c_void_p)
size_of_svg = function(RSVG, "rsvg_handle_get_intrinsic_size_in_pixels", c_int, c_void_p, POINTER(c_double),
                       POINTER(c_double))
render = function(RSVG, "rsvg_handle_render_document", c_int, c_void_p, c_void_p, POINTER(Area), c_void_p)
let_go = function(GOBJECT, "g_object_unref", None, c_void_p)
new_surface = function(CAIRO, "cairo_image_surface_create", c_void_p, c_int, c_int, c_int)
pixels_of = function(CAIRO, "cairo_image_surface_get_data", c_void_p, c_void_p)
save_png = function(CAIRO, "cairo_surface_write_to_png", c_int, c_void_p, c_char_p)
end_surface = function(CAIRO, "cairo_surface_destroy", None, c_void_p)
new_pen = function(CAIRO, "cairo_create", c_void_p, c_void_p)
take_from = function(CAIRO, "cairo_set_source_surface", None, c_void_p, c_void_p, c_double, c_double)
outline = function(CAIRO, "cairo_rectangle", None, c_void_p, c_double, c_double, c_double, c_double)
fill = function(CAIRO, "cairo_fill", None, c_void_p)
end_pen = function(CAIRO, "cairo_destroy", None, c_void_p)

FAINT, SPECK = 60, 2  # of 255; pixels


class Canvas:
    def __init__(self, width, height):
        self.width, self.height = width, height
        self.surface = new_surface(0, width, height)  # 4 bytes a pixel; 0 where nothing is drawn
        self.pen = new_pen(self.surface)

    def __del__(self):
        end_pen(self.pen)
        end_surface(self.surface)

    @staticmethod
    def of(svg):
        """A picture in the size that it gives itself."""
        data = svg.replace('font-weight="bold"', f'font-weight="{WEIGHT}"').encode()
        handle = read_svg(data, len(data), None)
        if not handle:
            raise ValueError(f"no SVG: {svg[:200]}")
        width, height = c_double(), c_double()
        size_of_svg(handle, byref(width), byref(height))
        canvas = Canvas(round(width.value), round(height.value))
        render(handle, canvas.pen, byref(Area(0, 0, width, height)), None)
        let_go(handle)
        return canvas

    @property
    def alpha(self):
        """A byte for each pixel, row by row."""
        return string_at(pixels_of(self.surface), self.width * self.height * 4)[3::4]

    @cached_property
    def ink(self):
        """The edges of what is drawn: left, top, right and bottom. All are 0 when nothing is."""
        width, height, alpha = self.width, self.height, self.alpha
        empty = bytes(max(width, height))

        def drawn(lines):
            return next((number for number, line in lines if line != empty[:len(line)]), None)

        def row(y):
            return y, alpha[y * width:(y + 1) * width]

        top = drawn(map(row, range(height)))
        if top is None:
            return 0, 0, 0, 0
        bottom = drawn(map(row, reversed(range(height)))) + 1

        def column(x):
            return x, alpha[top * width + x:bottom * width:width]

        return drawn(map(column, range(width))), top, drawn(map(column, reversed(range(width)))) + 1, bottom

    @property
    def is_full(self):
        """Whether something reaches the border, and may have been cut off there."""
        left, top, right, bottom = self.ink
        return right > 0 and (left == 0 or top == 0 or right == self.width or bottom == self.height)

    @property
    def runs_on(self):
        """Whether something reaches the border that an eye would miss behind it."""
        width, alpha = self.width, self.alpha
        border = alpha[:width], alpha[-width:], alpha[::width], alpha[width - 1::width]
        return any(sum(pixel > FAINT for pixel in side) > SPECK for side in border)

    def copy(self, other, x, y, left, top, width, height):
        """Takes over a part of another canvas, whose corner comes to lie at x and y."""
        take_from(self.pen, other.surface, x - left, y - top)
        outline(self.pen, x, y, width, height)
        fill(self.pen)

    def save(self, path):
        if save_png(self.surface, str(path).encode()):
            raise OSError(f"can't write {path}")
