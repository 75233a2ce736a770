"""Makes the sounds: plucked tunes from tunes.txt, and the noise of a fight from blows.txt."""
import math
import random
import struct
import wave
from itertools import groupby

RATE = 22050
PITCHES = {note: pitch * octave for notes, octave in (("ABCDE", 0.5), ("12356", 1), ("abcde", 2))
           for note, pitch in zip(notes, (262, 294, 330, 392, 440))}


def pluck(frequency, seconds):
    """A plucked string: noise that runs round a loop and softens, until a finger stops it."""
    loop = [math.sin(i * i * 12.9898) for i in range(int(RATE / frequency))]
    samples, length = [], int(RATE * seconds)
    for i in range(length):
        place = i % len(loop)
        samples.append(loop[place] * min(1, (length - i) / RATE / 0.04))
        loop[place] = 0.497 * (loop[place] + loop[(place + 1) % len(loop)])
    return samples


def layer(kind, seconds, start, end):
    """A pitch, or noise around it, that glides and fades."""
    samples, phase, low, lower, dice = [], 0, 0, 0, random.Random(1)
    for i in range(int(RATE * seconds)):
        moment = i / RATE / seconds
        pitch = start * (end / start) ** moment
        fade = (1 - moment) ** 2 * min(1, i / RATE / 0.006)
        phase += 2 * math.pi * pitch / RATE
        share = 1 - math.exp(-2 * math.pi * pitch / RATE)
        low += share * (dice.uniform(-1, 1) - low)
        lower += share / 3 * (low - lower)
        tone = (math.sin(phase) + 0.3 * math.sin(2 * phase) + 0.2 * math.sin(3 * phase)) / 1.2
        samples.append(fade * (tone if kind == "tone" else 2 * (low - lower)))
    return samples


def mixed(parts):
    """Each part is its samples and the seconds after which they start."""
    parts = [(samples, int(RATE * float(after))) for samples, after in parts]
    whole = [0.0] * max(start + len(samples) for samples, start in parts)
    for samples, start in parts:
        for i, sample in enumerate(samples):
            whole[start + i] += sample
    return whole


def tune(beat, ring, notes):
    return mixed(([0.6 * sample for sample in pluck(PITCHES[note], float(ring))] if note != "." else [],
                  place * float(beat)) for place, note in enumerate(notes))


def blow(layers):
    whole = mixed(([float(loudness) * sample for sample in layer(kind, float(seconds), float(low), float(high))], after)
                  for _, kind, seconds, low, high, loudness, after in layers)
    loudest = max(1, *map(abs, whole))
    return [sample / loudest for sample in whole]


def save(samples, target):
    target.parent.mkdir(parents=True, exist_ok=True)
    with wave.open(str(target), "wb") as out:
        out.setparams((1, 2, RATE, 0, "NONE", ""))
        out.writeframes(b"".join(struct.pack("<h", int(max(-1, min(1, s)) * 20000)) for s in samples))


def sounds(tunes, blows):
    """The name of each sound, and what makes its samples."""
    for name, *notes in tunes:
        yield name, lambda notes=notes: tune(*notes)
    for name, layers in groupby(blows, lambda row: row[0]):
        yield name, lambda layers=list(layers): blow(layers)
