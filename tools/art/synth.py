"""A small synthesiser. A sound is an array of samples; an instrument makes one from a frequency and a length in seconds."""
import re
import subprocess

import numpy as np

RATE = 32000
SEMITONES = dict(C=0, D=2, E=4, F=5, G=7, A=9, B=11)


def hertz(note):
    """Of a note such as "F#5" or "Bb3"."""
    letter, accidental, octave = re.fullmatch(r"([A-G])([#b]?)(\d)", note).groups()
    return 440 * 2 ** ((SEMITONES[letter] + {"#": 1, "b": -1, "": 0}[accidental] + 12 * int(octave) - 57) / 12)


def _times(seconds):
    return np.arange(round(seconds * RATE)) / RATE


def _envelope(times, attack, release):
    return np.sin(np.pi / 2 * np.minimum(np.minimum(times / attack, (times[-1] - times) / release), 1)) ** 2


def _struck(frequency, seconds, partials):
    """Each partial is (multiple of the frequency, level, how much faster than the sound it dies)."""
    times = _times(seconds)
    tone = sum(level * np.sin(2 * np.pi * frequency * ratio * times) * np.exp(-5 * damping * times / seconds)
               for ratio, level, damping in partials if frequency * ratio < RATE * .4)
    return tone * _envelope(times, .003, seconds / 5)


def _sustained(frequency, seconds, levels, attack, release, vibrato=.003):
    """Higher harmonics speak later and die sooner, as in a pipe or a bowed string."""
    times = _times(seconds + release)
    phase = 2 * np.pi * frequency * np.cumsum(1 + vibrato * np.minimum(times / .4, 1) * np.sin(2 * np.pi * 5.1 * times)) / RATE
    envelope = _envelope(times, attack, release)
    return sum(level * np.sin(harmonic * phase) * envelope ** (.7 + .3 * harmonic) for harmonic, level in enumerate(levels, 1))


def bell(frequency, seconds):
    return _struck(frequency, seconds + .7, ((1, 1, 1), (2, .25, 1.8), (3, .08, 3), (4.2, .05, 6)))


def wood(frequency, seconds):
    return _struck(frequency, min(seconds + .08, .3), ((1, 1, 1), (3.9, .16, 4)))


def metal(frequency, seconds):
    return _struck(frequency, seconds + .2, ((1, 1, 1), (1.51, .4, 1.6), (2.76, .35, 2), (4.1, .12, 4)))


def harp(frequency, seconds):
    return _struck(frequency, seconds + 1.2, [(n, n ** -1.7, .5 + .5 * n) for n in range(1, 8)])


def flute(frequency, seconds):
    return _sustained(frequency, seconds, (.8, .2, .08, .02), .05, .12, .005)


def horn(frequency, seconds):
    return _sustained(frequency, seconds, (.65, .42, .24, .12, .06, .03), .045, .14)


def strings(frequency, seconds):
    return sum(_sustained(frequency * detune, seconds, [.35 * n ** -1.5 for n in range(1, 8)], min(.45, seconds / 4), min(.6, seconds / 2))
               for detune in (.997, 1, 1.0034))


def thump(start_hertz, end_hertz, seconds):
    """A drum whose pitch drops."""
    times = _times(seconds)
    phase = 2 * np.pi * np.cumsum(end_hertz + (start_hertz - end_hertz) * np.exp(-times / .035)) / RATE
    return (np.sin(phase) + .2 * np.sin(2.3 * phase)) * np.exp(-5 * times / seconds) * _envelope(times, .002, seconds / 5)


def noise(centre_hertz, seconds, octaves=.7):
    """A band of noise that loops without a seam."""
    white = np.random.default_rng(round(centre_hertz)).normal(size=round(seconds * RATE))
    frequencies = np.fft.rfftfreq(len(white), 1 / RATE) + 1
    band = np.fft.irfft(np.fft.rfft(white) * np.exp(-(np.log2(frequencies / centre_hertz) / octaves) ** 2), len(white))
    return band / np.abs(band).max()


def burst(centre_hertz, seconds):
    times = _times(seconds)
    return noise(centre_hertz, seconds, 1.1) * np.exp(-5 * times / seconds) * _envelope(times, .003, seconds / 4)


def whoosh(start_hertz, end_hertz, seconds):
    share = _times(seconds) / seconds
    return (noise(start_hertz, seconds) * (1 - share) + noise(end_hertz, seconds) * share) * np.sin(np.pi * share) ** 2


def driven(sound, drive=4):
    """Louder at the same peak, as on a tape that is recorded too hot."""
    return np.tanh(drive * sound / np.abs(sound).max())


def call(pitches, seconds, formants):
    """A sung vowel that glides through the pitches."""
    times = _times(seconds)
    pitch = np.interp(times, np.linspace(0, seconds, len(pitches)), pitches)
    phase = 2 * np.pi * np.cumsum(pitch) / RATE
    voice = sum(np.sin(n * phase) / n * (.15 + sum(np.exp(-((n * pitch - formant) / 170) ** 2) for formant in formants))
                for n in range(1, 14))
    return voice * _envelope(times, .03, seconds / 2)


def layered(*parts):
    """Mixes sounds, each alone or as (start in seconds, sound)."""
    placed = [(round(part[0] * RATE), part[1]) if isinstance(part, tuple) else (0, part) for part in parts]
    result = np.zeros(max(start + len(sound) for start, sound in placed))
    for start, sound in placed:
        result[start:start + len(sound)] += sound
    return result


def play(instrument, score, beat=.08):
    """A score is notes with an optional length in beats, "D5 F#5:2"; "-" rests and "+" joins a chord."""
    parts, time = [], 0
    for word in score.replace("|", " ").split():
        notes, _, beats = word.partition(":")
        seconds = float(beats or 1) * beat
        parts += [(time, instrument(hertz(note), seconds)) for note in notes.split("+") if note != "-"]
        time += seconds
    return layered(*parts)


def reverberated(sound, seconds=.7, amount=.2):
    echoes = noise(1100, seconds, 2.2) * np.exp(-6.5 * _times(seconds) / seconds)
    response = amount * echoes / np.linalg.norm(echoes)
    response[0] = 1
    length = len(sound) + len(response)
    padded = 1 << length.bit_length()
    return np.fft.irfft(np.fft.rfft(sound, padded) * np.fft.rfft(response, padded))[:length]


def looped(sound, seconds):
    """Folds what rings on past the end back onto the beginning."""
    length = round(seconds * RATE)
    return np.pad(sound, (0, -len(sound) % length)).reshape(-1, length).sum(axis=0)


def write(sound, path, peak):
    samples = (sound / np.abs(sound).max() * peak * 32767).astype("<i2")
    subprocess.run(["oggenc", "--quiet", "--raw", "--raw-chan=1", f"--raw-rate={RATE}", "--quality=2", "--serial=1", "-o", path, "-"],
                   input=samples.tobytes(), check=True)
