"""Seamless music loops: a melody over a chord for each bar, played once by each lead instrument."""
from dataclasses import dataclass

from synth import *

PEAK = .7
DRUMS = {"O": thump(120, 58, .5), "o": thump(190, 110, .25) * .55, "x": burst(1700, .16) * .45, "'": burst(5200, .07) * .12}


def chord_tones(name):
    """Root, fifth, octave, tenth and twelfth of a chord such as "Bb" or "F#m"."""
    root = hertz(name.removesuffix("m") + "3")
    root /= 2 if root > hertz("F#3") else 1
    return [root * 2 ** (semitones / 12) for semitones in (0, 7, 12, 15 if name.endswith("m") else 16, 19)]


@dataclass
class Tune:
    beats_per_minute: int
    chords: str
    melody: str
    leads: tuple
    arpeggio: str  # a chord tone for each half beat of a bar, which also sets the bar's length
    drums: str = ""  # a stroke for each half beat

    def _bar(self, chord, beat):
        tones, seconds = chord_tones(chord), beat * len(self.arpeggio) / 2
        return layered(*(strings(tone, seconds) * .2 for tone in tones[1:4]), flute(tones[0] / 2, seconds) * .28,
                       *((i * beat / 2, harp(tones[int(tone)], beat / 2) * (.24 if i % 2 else .32)) for i, tone in enumerate(self.arpeggio)),
                       *((i * beat / 2, DRUMS[stroke] * .8) for i, stroke in enumerate(self.drums) if stroke != "."))

    def render(self):
        beat, chords = 60 / self.beats_per_minute, self.chords.split()
        bar_beats = len(self.arpeggio) / 2
        bars = [sum(float(word.partition(":")[2] or 1) for word in bar.split()) for bar in self.melody.split("|")]
        assert bars == [bar_beats] * len(chords), f"The melody's bars have {bars} beats."

        verse = len(chords) * bar_beats * beat
        backing = layered(*((i * bar_beats * beat, self._bar(chord, beat)) for i, chord in enumerate(chords)))
        whole = layered(*((i * verse, layered(backing, play(lead, self.melody, beat) * .5)) for i, lead in enumerate(self.leads)))
        return looped(reverberated(whole, 2.2, .4), verse * len(self.leads))

    def save(self, path):
        write(self.render(), path, PEAK)


TUNES = {
    "bgm/bgm_Login": Tune(
        74, "D G Bm A G D Em A",
        "A4 D5 E5:.5 F#5:1.5 | G5:1.5 F#5:.5 D5:2 | F#5 B5 A5:.5 F#5:1.5 | E5:3 -:1 | "
        "D5 G5 A5:.5 B5:1.5 | A5:1.5 F#5:.5 D5:2 | E5 G5 F#5:.5 E5:.5 D5 | E5:2 C#5 -",
        (bell, flute), "01234321"),
    "bgm/bgm_Lobby": Tune(
        112, "G D Em Bm G D Em A D A Bm G Em A D D",
        "B4 D5 G5 | F#5:1.5 E5:.5 D5 | E5 G5 B5 | F#5:2 D5 | B4:.5 C#5:.5 D5 G5 | A5:1.5 F#5:.5 D5 | G5 F#5 E5 | E5:2 - | "
        "F#5 A5 F#5 | E5:1.5 C#5:.5 A4 | D5 F#5 B5 | B5:1.5 A5:.5 G5 | G5:.5 F#5:.5 E5 B4 | C#5 E5 A5 | F#5:1.5 E5:.5 D5 | D5:2 -",
        (flute, bell), "023423", "..'.'."),
    "bgm/bgm_001": Tune(
        132, "Bm Bm G A Bm D Em F#",
        "B3:1.5 F#4:.5 F#4 E4:.5 F#4:.5 | B4:2 F#4:2 | G4:1.5 A4:.5 B4 D5 | C#5:1.5 B4:.5 A4:2 | "
        "B4:1.5 F#4:.5 B4 C#5 | D5:1.5 C#5:.5 A4:2 | G4 B4 E5 D5 | C#5:2 A#4 F#4",
        (horn, strings, horn), "02120312", "O'xoO'x'"),
    "bgm/bgm_002": Tune(
        120, "Em G D A Em G A Bm",
        "E5:1.5 B4:.5 E5 F#5 | G5:2 D5:2 | F#5:1.5 E5:.5 D5 A4 | C#5:3 - | E5:.5 F#5:.5 G5 B5:2 | B5 A5:.5 G5:.5 D5:2 | "
        "E5 A5 E5 C#5 | D5:1.5 C#5:.5 B4:2",
        (flute, bell), "01213121", "O.'oO.x'"),
    "bgm/bgm_003": Tune(
        144, "Dm Dm Bb C Dm F Gm A",
        "D4:.5 D4:.5 A4:2 G4:.5 F4:.5 | E4:.5 F4:.5 D4:3 | F4:.5 F4:.5 Bb4:2 D5 | C5:1.5 G4:.5 E4:2 | "
        "D5:1.5 A4:.5 F4 A4 | C5:1.5 A4:.5 F4:2 | G4 Bb4 D5 Bb4 | A4:2 C#5:2",
        (horn, strings), "00200312", "O'xOO'xo"),
    "bgm/bgm_Pyramid": Tune(
        104, "Em F Em Dm Am F Dm Em",
        "B4:2 E5 G5 | F5:3 C5 | E5 G5:.5 F5:.5 E5 B4 | D5:3 - | C5 E5 A5:2 | A5 G5:.5 F5:.5 C5:2 | D5 F5 A5 F5 | E5:3 -",
        (flute, harp), "01232121", "O.'o.'o'"),
    "bgm/bgm_PyramidBoss": Tune(
        150, "Em Em F F Am C F B",
        "E4:1.5 E4:.5 B4:2 | G4 F#4 E4:2 | F4:1.5 F4:.5 C5:2 | A4 G4 F4:2 | A4:1.5 C5:.5 E5:2 | E5 C5 G4:2 | A4 C5 F5 C5 | B4:2 D#5:2",
        (horn, strings), "00102013", "OoxoO'xx"),
    "UI/UI_GachaBackground": Tune(88, "D E G A", "F#5:2 A5:2 | G#5:2 B5:2 | B5:2 D6:2 | C#6:2 A5:2", (bell,), "12343432"),
    "UI/UI_CaveInstanceLevel_EXP_IN": Tune(72, "Bm G Em F#m", "F#5:3 D5 | B4:4 | G5:3 E5 | C#5:4", (bell,), "01213121"),
}


def outputs():
    for name, tune in TUNES.items():
        yield f"Sound/{name}.ogg", tune.save
