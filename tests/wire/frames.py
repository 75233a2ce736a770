#!/usr/bin/env python3
"""Makes three frames of a message, and their lines, for frames.hex and values.txt.

    frames.py 306 '9*uvar svar uvar 4*svar'
    frames.py 137 'n=uvar n*(svar64 text text) u8'
    frames.py --check 306 '...'     reads the frames that there are and fails where their lines say otherwise

A field is one of the words below; "u8:1" holds 1 at most. "n=" keeps it as the number of some elements behind it,
or, as "n=u8:1", as the sign that further fields travel.
"""
import pathlib
import random
import re
import struct
import sys

FIXED = {"u8": "<B", "u16": "<H", "u32": "<I", "i32": "<i", "u64": "<Q", "f32": "<f", "guid": "16s"}
VARIABLE = {"uvar": 32, "uvar64": 64, "svar": 32, "svar64": 64}  # bits
TEXTS = ("林间", 'a "b" \\c', "Quarry\t", "仙", "moor", "x y")


def write_number(value):
    extra = next((k for k in range(8) if value < 1 << 7 * (k + 1)), 8)
    if extra == 8:
        return b"\xff" + struct.pack("<Q", value)
    return (value << extra + 1 | (1 << extra) - 1).to_bytes(extra + 1, "little")


def write(word, value):
    if word in FIXED:
        return struct.pack(FIXED[word], value)
    if word in VARIABLE:
        return write_number((value * 2 if value >= 0 else -value * 2 - 1) if word[0] == "s" else value)
    return write_number(len(value)) + value


class Frame:
    """Reads the values of a body."""

    def __init__(self, body):
        self.body = body

    def take(self, size):
        taken, self.body = self.body[:size], self.body[size:]
        return taken

    def number(self):
        first = self.take(1)[0]
        extra = next((k for k in range(8) if not first >> k & 1), 8)
        value = int.from_bytes(self.take(extra), "little")
        return value if extra == 8 else (value << 8 | first) >> extra + 1

    def value(self, word, most, is_count):
        if word in FIXED:
            return struct.unpack(FIXED[word], self.take(struct.calcsize(FIXED[word])))[0]
        number = self.number()
        if word in VARIABLE:
            return (number // 2 if number % 2 == 0 else -(number // 2) - 1) if word[0] == "s" else number
        return self.take(number)


class Maker:
    """Makes values up: large ones in the first frame, small or negative ones in the next, none in the last."""

    def __init__(self, message, turn):
        self.random, self.turn, self.texts = random.Random(message * 3 + turn), turn, 0

    def value(self, word, most, is_count):
        if is_count:
            return min(most or 2, 2 - self.turn)
        if word in ("text", "binary"):
            self.texts += 1
            return f"{self.random.choice(TEXTS)}{self.texts}".encode() if self.turn < 2 else b""
        if word == "guid":
            return self.random.randbytes(16) if self.turn < 2 else bytes(16)
        if self.turn == 2:
            return 0
        if word == "f32":
            return self.random.randrange(-4000, 4000) / 16
        signed = word[0] in "si"
        bits = VARIABLE.get(word) or 8 * struct.calcsize(FIXED[word])
        # Raw words stay below the sign bit: a signed member prints the same.
        limit = most or (1 << bits - (signed or word in ("u32", "u64"))) - 1
        if self.turn == 0:
            return self.random.randint(limit - limit // 4, limit)
        return -self.random.randint(1, 300) if signed and not most else self.random.randint(0, min(limit, 300))


def show(word, value):
    if word == "f32":
        return "%.9g" % value
    if word == "guid":
        return "{%08X-%04X-%04X-%s}" % (*struct.unpack("<IHH", value[:8]), value[8:].hex().upper())
    if word == "binary":
        return "x" + value.hex()
    if word == "text":
        text = re.sub(rb'([\\"])', rb"\\\1", value)
        return '"%s"' % re.sub(rb"[\0-\x1f\x7f]", lambda c: b"\\x%02x" % c[0][0], text).decode()
    return str(value)


def walk(fields, source):
    """The words and values of a message."""
    tokens = re.findall(r"\w+=|\w+\*|\w+(?::\d+)?|[()]", fields)
    counts, values = {}, []

    def item(at, there):
        """Goes through one field or group and returns where the next begins."""
        token = tokens[at]
        if token == "(":
            at += 1
            while tokens[at] != ")":
                at = item(at, there)
            return at + 1
        if token[-1] == "*":
            times = counts.get(token[:-1]) if not token[:-1].isdigit() else int(token[:-1])
            end = item(at + 1, False)
            for _ in range(times if there else 0):
                item(at + 1, True)
            return end
        name = token[:-1] if token[-1] == "=" else ""
        word, _, most = tokens[at + bool(name)].partition(":")
        if there:
            values.append((word, source.value(word, int(most or 0), bool(name))))
            counts[name] = values[-1][1]
        return at + 1 + bool(name)

    at = 0
    while at < len(tokens):
        at = item(at, True)
    return values


def frame_and_line(message, values):
    body = b"".join(write(*value) for value in values)
    return (struct.pack("<HH", message, len(body) + 4) + body).hex(), " ".join(
        [str(message)] + [show(*value) for value in values])


def check(message, fields):
    folder = pathlib.Path(__file__).parent
    lines = [(folder / name).read_text().split("\n") for name in ("frames.hex", "values.txt")]
    frames = [pair for pair in zip(*lines) if pair[1].split(" ")[0] == str(message)]
    for pair in frames:
        source = Frame(bytes.fromhex(pair[0])[4:])
        made = frame_and_line(message, walk(fields, source))
        if made != pair or source.body:
            sys.exit("%s\n%s\nis with these fields\n%s\n%s" % (*pair, *made))
    sys.exit(None if frames else "message %d has no frames" % message)


if __name__ == "__main__":
    if sys.argv[1:2] == ["--check"]:
        check(int(sys.argv[2]), sys.argv[3])
    if len(sys.argv) != 3:
        sys.exit(__doc__)
    made = [frame_and_line(int(sys.argv[1]), walk(sys.argv[2], Maker(int(sys.argv[1]), turn))) for turn in range(3)]
    print("\n".join(frame for frame, _ in made), "\n".join(line for _, line in made), sep="\n\n")
