"""The pictures that effects are drawn with.

They are grey, and the material doubles them: mid grey takes the particle's colour, lighter grey runs hot, and the dark
rim gives a shade of that colour. So one draw has a bright core for dark floors and an outline for light ones.
"""
import math

import numpy as np
from PIL import Image, ImageFilter

from svg import circle, diamond, ellipse, group, line, path, polygon, star_points, Picture

W = "#fff"
OVERSIZE = 3


def inked(body, size=64, rim=2.0, core=3.0, wash="", fade=None):
    """`body` is drawn on 100 by 100. `rim` and `core` are the outline's width and the depth at which it glows; `wash` is
    a translucent fill; `fade(x, y)` gives the opacity, with x to the right and y upwards from -1 to 1."""
    def make():
        large = size * OVERSIZE
        unit = large / 100

        def mask(shapes):
            return Picture(large, large, group(shapes, transform=f"scale({unit})")).render().getchannel("A")

        def soft(image, radius):
            return np.asarray(image.filter(ImageFilter.GaussianBlur(radius * unit)), float) / 255

        drawn = mask(body)
        solid = np.asarray(drawn, float) / 255
        outline = np.clip((soft(drawn, rim * .7) - .05) * 6, 0, 1) * .8
        washed = np.asarray(mask(wash), float) / 255
        heat = np.clip((soft(drawn, core) - .55) / .4, 0, 1)
        grey = solid * (.5 + .5 * heat) + (1 - solid) * np.where(washed > outline, .46, .2)
        alpha = np.maximum.reduce([solid, outline, washed])
        if fade:
            x, y = np.meshgrid(np.linspace(-1, 1, large), np.linspace(1, -1, large))
            alpha = alpha * np.clip(fade(x, y), 0, 1)
        channels = [Image.fromarray((part * 255).round().astype(np.uint8)).resize((size, size), Image.BOX) for part in (grey, alpha)]
        return Image.merge("LA", channels).convert("RGBA")
    return make


def polar(degrees, radius):
    """Clockwise from the top, around the middle."""
    return 50 + radius * math.sin(math.radians(degrees)), 50 - radius * math.cos(math.radians(degrees))


def around(count, shape):
    return "".join(group(shape, transform=f"rotate({360 * i / count} 50 50)") for i in range(count))


def hoop(radius, width, **attributes):
    return circle(50, 50, radius, "none", stroke=W, stroke_width=width, **attributes)


def crescent(first, last, radius, width, peak=.72):
    """Thickest at the share `peak` of its way, and pointed at both ends."""
    shares = np.linspace(0, 1, 48)
    thickness = width * np.sin(np.pi * shares ** (math.log(.5) / math.log(peak)))
    angles = first + (last - first) * shares
    return polygon([polar(a, radius) for a in angles] + [polar(a, radius - t) for a, t in zip(angles, thickness)][::-1], W)


def sector(degrees, radius):
    return [(50, 50)] + [polar(a, radius) for a in np.linspace(-degrees / 2, degrees / 2, 32)]


def bearing(x, y):
    return np.degrees(np.arctan2(x, y))


def sunk(x, y):
    """What stands on the ground comes out of it softly."""
    return y * 9


def upper_half(shape):
    """What stands on the ground has its foot in the picture's middle, so that it grows from there."""
    return group(shape, transform="translate(0 1) scale(1 .5)")


CRACK = polygon([(50, 50), (46, 38), (51, 31), (46, 20), (50, 5), (49.5, 19), (55, 31), (51, 39)], W) + polygon([(52, 33), (64, 21), (54, 35)], W)
THORN = path("M45,98 Q30,52 58,4 Q54,52 55,98Z", W) + polygon([(42, 66), (22, 44), (44, 52)], W) + polygon([(54, 80), (78, 56), (54, 66)], W)
RUNES = around(12, diamond(50, 9.5, 1.3, 2.4, W))

PICTURES = {
    # Seen from the side, or anyhow
    "Star": inked(polygon(star_points(50, 50, 45, 11, 4), W), core=4, rim=3),
    "Impact": inked(polygon([polar(i * 22.5, (46, 15, 33, 14)[i % 4]) for i in range(16)], W), 128, core=5),
    "Orb": inked(circle(50, 50, 27, W), core=12, rim=3, wash=circle(50, 50, 38, W, opacity=.3) + circle(50, 50, 47, W, opacity=.15)),
    "Puff": inked("".join(circle(*polar(a, 19), r, W) for a, r in ((0, 22), (70, 19), (140, 23), (215, 20), (290, 23))) + circle(50, 50, 20, W),
                  core=30, rim=1),
    "Fire": inked(path("M58,4 Q48,28 64,48 Q72,42 74,28 Q96,88 50,95 Q6,88 22,38 Q27,52 35,54 Q28,22 58,4Z", W), core=11, rim=3),
    "Crystal": inked(diamond(50, 50, 20, 44, W), core=8, rim=3),
    "Snow": inked(around(6, line("M50,50 V8 M38,16 L50,27 L62,16", W, 7)), core=3, rim=3),
    "Rock": inked(polygon([(18, 34), (48, 12), (82, 28), (88, 64), (56, 88), (20, 72)], W), 32, core=40, rim=5),
    "Leaf": inked(path("M50,6 Q94,50 50,94 Q14,54 50,6Z", W), 32, core=16, rim=4),
    "Feather": inked(path("M52,4 Q76,34 58,70 L66,68 L52,82 L50,96 L47,80 Q26,46 52,4Z", W), core=7, rim=3),
    "Drop": inked(path("M50,6 Q84,56 74,76 Q50,106 26,76 Q16,56 50,6Z", W), 32, core=16, rim=4),
    "Flower": inked(around(5, ellipse(50, 27, 15, 20, W)) + circle(50, 50, 12, W), core=10, rim=3),
    "Plus": inked(line("M50,16 V84 M16,50 H84", W, 20), 32, core=7, rim=4),
    "Chevron": inked(polygon([(50, 14), (90, 56), (90, 82), (50, 44), (10, 82), (10, 56)], W), core=6, rim=3),
    "Shield": inked(path("M50,8 Q68,20 86,20 Q88,72 50,93 Q12,72 14,20 Q32,20 50,8Z", W), core=20, rim=3),
    "Note": inked(ellipse(38, 74, 19, 15, W) + line("M53,72 V14 Q60,32 76,38", W, 9), core=6, rim=3),
    "Cut": inked(path("M4,50 L56,43.5 L96,50 L56,56.5Z", W), 128, core=2.4, rim=1.5),
    # In flight, with the right side leading
    "Dart": inked(path("M4,50 L76,32 Q96,50 76,68Z", W), core=6, rim=3),
    "Arrow": inked(line("M12,50 H78", W, 5) + polygon([(96, 50), (72, 39), (77, 50), (72, 61)], W) + polygon([(5, 40), (22, 42), (28, 50), (22, 58), (5, 60), (11, 50)], W),
                   core=2.5),
    "Sword": inked(polygon([(97, 50), (84, 43), (26, 44), (26, 56), (84, 57)], W) + line("M26,35 V65 M6,50 H26", W, 5), 128, core=3, rim=1.4),
    "Comet": inked(path("M2,50 L42,44 L22,38 L54,38 L44,32 L79,33 A17,17 0 0 1 79,67 L36,67 L52,61 L16,60 L40,55Z", W), 128, core=7, rim=1.6, fade=lambda x, y: (x + 1) * 1.5),
    # A blade's ribbon: the top is the tip
    "Trail": inked(path("M-20,6 H120 V120 H-20Z", W), 32, core=9, rim=3, fade=lambda x, y: (y + 1) * .7),
    # Standing
    "Spike": inked(upper_half(polygon([(37, 98), (41, 46), (52, 4), (62, 52), (63, 98)], W) + polygon([(26, 98), (21, 52), (42, 84)], W)
                              + polygon([(58, 88), (78, 58), (73, 98)], W)), 128, core=7, rim=1.2, fade=sunk),
    "Thorn": inked(upper_half(THORN), 128, core=7, rim=1.2, fade=sunk),
    "Pillar": inked(path("M22,0 H78 V50 H22Z", W), 64, core=12, rim=0.1, fade=lambda x, y: np.minimum(1.6 * (1 - y), 6 * y) * np.clip(1 - (x / .56) ** 2, 0, 1)),
    "Bolt": inked(polygon([(44, 0), (66, 0), (50, 14), (66, 17), (46, 32), (58, 35), (50, 52), (45, 38), (28, 33), (46, 20), (30, 17)], W), 256, core=2, rim=.8,
                  fade=lambda x, y: (1 - y) * 5),
    # Lying on the ground; the top is the front
    "Sweep": inked(crescent(-85, 75, 47, 15) + crescent(-70, 40, 29, 2.5), 256, core=3.5, rim=.8, fade=lambda x, y: (bearing(x, y) + 85) / 55),
    "Whirl": inked(crescent(-170, 150, 47, 11, .8) + crescent(-100, 90, 32, 2.5), 256, core=3, rim=.8, fade=lambda x, y: (bearing(x, y) + 170) / 150),
    "Ring": inked(hoop(45, 2.6), 256, core=1, rim=.6, wash="".join(hoop(44 - w / 2, w, opacity=.04) for w in range(1, 11))),
    "Sigil": inked(hoop(46.5, 1.5) + hoop(35, .8) + RUNES + "".join(polygon([polar(a + 90 * i, 35) for i in range(4)], "none", stroke=W, stroke_width=.8) for a in (0, 45)),
                   256, core=.5, rim=.5, wash=circle(50, 50, 46, W, opacity=.16)),
    "Sun": inked(hoop(46.5, 1.5) + hoop(15, 2) + around(8, polygon([(46, 31), (50, 7), (54, 31)], W)) + group(around(8, polygon([(48, 30), (50, 17), (52, 30)], W)), transform="rotate(22.5 50 50)"),
                 256, core=1.3, rim=.6, wash=circle(50, 50, 46, W, opacity=.16)),
    "Cracks": inked(around(7, CRACK) + circle(50, 50, 7, W), 256, core=1.4, rim=1.3),
    "Disc": inked("", 64, wash="".join(circle(50, 50, r, W, opacity=.3) for r in (47, 45, 43, 40, 36))),
    "Marker": inked(hoop(31, 3.5) + polygon([(50, 3), (61, 17), (50, 14), (39, 17)], W), 128, core=3, rim=1.2, wash=circle(50, 50, 30, W, opacity=.14)),
    "Target": inked(hoop(38, 2.5, stroke_dasharray="44 15.7", stroke_dashoffset=-8) + around(4, polygon([(43, 4), (57, 4), (50, 19)], W)), 128, core=3, rim=1),
    "WarnCircle": inked(hoop(48, 1.3), 256, core=4, rim=.5, wash=circle(50, 50, 48, W, opacity=.28)),
    "WarnFan": inked(polygon(sector(120, 48), "none", stroke=W, stroke_width=1.3), 256, core=4, rim=.5, wash=polygon(sector(120, 48), W, opacity=.28)),
    "WarnLane": inked(path("M3,1.5 H97 V98.5 H3Z", "none", stroke=W, stroke_width=2) + "".join(line(f"M30,{y + 7} L50,{y} L70,{y + 7}", W, 2.5) for y in (20, 46, 72)),
                      128, core=6, rim=.6, wash=path("M3,1.5 H97 V98.5 H3Z", W, opacity=.28)),
}
