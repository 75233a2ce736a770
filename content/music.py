"""Makes the music from the scores in music/: a tracker's songs, which hold each instrument once, and the notes."""
import math
import struct
from functools import cache

from sounds import RATE, layer, mixed, pluck

SEMITONES = {note: semitone + octave for notes, octave in (("ABCDE", -12), ("12356", 0), ("abcde", 12))
             for note, semitone in zip(notes, (0, 2, 4, 7, 9))}
STEPS = 64  # of a part
TICKS = 6  # of a step
LOUDNESS = 40  # of 127; blows are to be heard over a fight's music
MIDDLE = 261  # the pitch of a 1


def flute(seconds):
    tone = []
    for i in range(int(RATE * seconds)):
        moment = i / RATE
        phase = 2 * math.pi * MIDDLE * moment + 0.12 * math.sin(32 * moment)
        loudness = min(1, moment / 0.05, (seconds - moment) / 0.6)
        tone.append(loudness * (0.6 * math.sin(phase) + 0.16 * math.sin(2 * phase) + 0.06 * math.sin(3 * phase)))
    return mixed([(tone, 0), ([0.2 * sample for sample in layer("air", 0.2, 1800, 900)], 0)])


def string(octave, seconds):
    ring = pluck(MIDDLE * octave, seconds)
    return [sample * (1 - i / len(ring)) for i, sample in enumerate(ring)]


# How loud each is, of 64; its place from left to right, of 15; and what it sounds like.
INSTRUMENTS = {
    "lute": (56, 5, lambda: string(1, 1.8)),
    "bass": (50, 8, lambda: string(0.5, 1.6)),
    "flute": (25, 10, lambda: flute(1.5)),
    "bell": (22, 11, lambda: mixed([(layer("tone", 1.6, MIDDLE * 2, MIDDLE * 2), 0),
                                    ([0.4 * s for s in layer("tone", 0.9, 1427, 1427)], 0)])),
    "drum": (52, 8, lambda: mixed([(layer("tone", 0.4, 120, 48), 0), (layer("air", 0.08, 900, 200), 0)])),
    "block": (26, 4, lambda: layer("tone", 0.08, 900, 820)),
}


@cache
def recorded(voice):
    samples = INSTRUMENTS[voice][2]()
    loudest = max(map(abs, samples))
    return b"".join(struct.pack("<h", int(32000 * sample / loudest)) for sample in samples)


def pattern(lines, voices, key):
    """The notes that begin at each step. A voice has two channels, so that a note rings on into the next."""
    steps = [b""] * STEPS
    for voice, *bars in lines:
        notes, number, turn = "".join(bars), voices.index(voice), 0
        for step in range(STEPS):
            note = notes[step % len(notes)]
            if note != ".":
                octave, semitone = divmod(48 + key + SEMITONES[note], 12)
                steps[step] += bytes((32 | 2 * number + turn, 16 * octave + semitone, number + 1))
                turn = 1 - turn
    packed = b"".join(step + b"\0" for step in steps)
    return struct.pack("<H", len(packed) + 2) + packed


def padded(block):
    return block + b"\0" * (-len(block) % 16)


def song(score):
    """The score's first line is the seconds of a step, the key, and the order of the parts; the others are voices."""
    (seconds, key, order), *lines = score
    voices, parts = sorted({line[1] for line in lines}), sorted(set(order))
    orders = bytes(map(parts.index, order)) + b"\xff" * (2 - len(order) % 2)
    patterns = [padded(pattern([line[1:] for line in lines if line[0] == part], voices, int(key))) for part in parts]

    # Behind the head lie the instruments, 80 bytes each, the patterns and the recordings. All are found by their
    # place, in units of 16 bytes.
    heads = -(-(96 + len(orders) + 2 * (len(voices) + len(parts)) + 32) // 16)
    places = [heads + 5 * i for i in range(len(voices) + 1)]
    for block in patterns + [padded(recorded(voice)) for voice in voices]:
        places.append(places[-1] + len(block) // 16)
    recordings = places[len(voices) + len(parts):]

    tempo = round(2.5 * TICKS / float(seconds))
    head = struct.pack("<28xBBHHHHHHH4s6B10x", 26, 16, 0, len(orders), len(voices), len(parts), 0, 0x1320, 1,
                       b"SCRM", 64, TICKS, tempo, 128 | LOUDNESS, 0, 252)
    head += bytes(range(2 * len(voices))).ljust(32, b"\xff") + orders
    head += struct.pack(f"<{len(voices) + len(parts)}H", *places[:len(voices) + len(parts)])
    head += bytes(32 | INSTRUMENTS[voice][1] for voice in voices for _ in range(2)).ljust(32, b"\0")
    instruments = b"".join(
        struct.pack("<B12xBHIIIBBBBI12x28s4s", 1, place >> 16, place & 0xffff, len(recorded(voice)) // 2, 0, 0,
                    INSTRUMENTS[voice][0], 0, 0, 4, RATE, voice.encode(), b"SCRS")
        for voice, place in zip(voices, recordings))
    return padded(head) + instruments + b"".join(patterns) + b"".join(padded(recorded(voice)) for voice in voices)
