"""The shapes of the interface kit. sprites.py lists what is made of them."""
from palette import *
from svg import *

TRIM = vertical(*GOLD)


def _inset(width, height, inset, fill, radius, **attributes):
    return rect(inset, inset, width - 2 * inset, height - 2 * inset, fill, max(radius - inset, 0), **attributes)


def _corners(content, width, height):
    """Repeats an ornament of the top left corner in all four."""
    return "".join(group(content, transform=f"translate({x * width} {y * height}) scale({1 - 2 * x} {1 - 2 * y})")
                   for x in (0, 1) for y in (0, 1))


def flat(colour, size=8, radius=0):
    return Picture(size, size, rect(0, 0, size, size, colour, radius), (max(radius, 2),) * 4)


def disc(colour, size):
    return Picture(size, size, circle(size / 2, size / 2, size / 2 - 1, colour))


def panel(top, bottom, edge, opacity=1, edge_width=1.5, radius=9, size=48):
    body = (_inset(size, size, 1, vertical(top, bottom), radius, opacity=opacity)
            + _inset(size, size, 1, "none", radius, stroke=edge, stroke_width=edge_width))
    return Picture(size, size, body, (radius + 3,) * 4)


def window():
    size = 160
    ornament = (line("M9,42 V20 Q9,9 20,9 H42", INK, 7) + line("M9,42 V20 Q9,9 20,9 H42", GOLD[1], 4)
                + line("M17,36 Q17,17 36,17", GOLD[1], 1.2, opacity=.7)
                + diamond(13, 13, 9, 9, TRIM, stroke=INK, stroke_width=1.5) + diamond(13, 13, 4.5, 4.5, vertical(*DAWN)))
    body = (_inset(size, size, 6, BLACK, 20, opacity=.55, filter=blur(2.5))
            + _inset(size, size, 7, INK, 20)
            + _inset(size, size, 9, vertical("#322d72", INDIGO, "#1b1843"), 20, stroke=TRIM, stroke_width=2)
            + _inset(size, size, 14, "none", 20, stroke=LAVENDER, stroke_opacity=.16)
            + _corners(ornament, size, size))
    return Picture(size, size, body, (48,) * 4)


def ribbon(ramp, studs=True):
    tail = (polygon([(3, 14), (48, 14), (48, 52), (3, 52), (15, 33)], vertical(ramp[2], mix(ramp[2], INK, .4)),
                    stroke=GOLD[2], stroke_width=1.5)
            + polygon([(32, 45), (48, 45), (48, 52)], INK))
    body = (tail + group(tail, transform="translate(240 0) scale(-1 1)")
            + rect(31, 3, 178, 43, INK, 4) + rect(33, 5, 174, 39, vertical(ramp[1], ramp[2]), 3, stroke=TRIM, stroke_width=2)
            + rect(35, 7, 170, 15, WHITE, 2, opacity=.1)
            + (diamond(46, 24.5, 4, 6, TRIM) + diamond(194, 24.5, 4, 6, TRIM) if studs else ""))
    return Picture(240, 56, body, (56, 0, 56, 0))


def button(ramp, state="normal"):
    width, height, radius = 96, 56, 13
    ramp = GREY if state == "disabled" else ramp
    face = vertical(ramp[2], ramp[1]) if state == "pressed" else vertical((0, ramp[0]), (.4, ramp[1]), (1, ramp[2]))
    gloss = rect(7, 6, width - 14, 19, vertical((0, WHITE, .3), (1, WHITE, .03)), 7)
    body = (rect(1, 3, width - 2, height - 3, BLACK, radius, opacity=.35)
            + rect(1, 1, width - 2, height - 4, INK, radius - 1)
            + rect(2, 2, width - 4, height - 6, vertical(*GREY) if state == "disabled" else TRIM, radius - 2)
            + rect(4, 4, width - 8, height - 10, face, radius - 4, stroke=INK, stroke_opacity=.45)
            + (gloss if state == "normal" else ""))
    return Picture(width, height, body, (16, 14, 16, 16))


MARKS = {
    "close": "M-8,-8 L8,8 M8,-8 L-8,8",
    "back": "M-1,-10 L-11,0 L-1,10 M-10,0 H11",
    "plus": "M0,-10 V10 M-10,0 H10",
    "minus": "M-10,0 H10",
    "check": "M-10,1 L-3,8 L11,-8",
    "chevron": "M-4,-10 L6,0 L-4,10",
    "help": "M-6,-5 Q-6,-11 0,-11 Q7,-11 6,-4 Q5,-1 0,1 V4 M0,11 V11.1",
    "info": "M0,-2 V10 M0,-10 V-10.1",
    "list": "M-10,-8 H10 M-10,0 H10 M-10,8 H10",
    "skip": "M-10,-9 L-1,0 L-10,9 M2,-9 L11,0 L2,9",
}


def _mark(name, x, y, scale, colour, turn=0):
    return placed(line(MARKS[name], INK, 8, opacity=.65) + line(MARKS[name], colour, 4.5), x, y, scale, turn)


def mark(name, colour=CREAM, size=32, turn=0):
    return Picture(size, size, _mark(name, size / 2, size / 2, size / 32, colour, turn))


def _medallion(size, ramp, rim=GOLD):
    middle = size / 2
    return (circle(middle, middle + 1, middle - 1, BLACK, opacity=.35) + circle(middle, middle, middle - 1.5, INK)
            + circle(middle, middle, middle - 2.5, vertical(*rim))
            + circle(middle, middle, middle * .9 - 2.5, radial(*ramp, cy=.2, r=.85), stroke=INK, stroke_opacity=.5))


def round_button(ramp, name=None, size=52):
    return Picture(size, size, _medallion(size, ramp) + (_mark(name, size / 2, size / 2, size / 54, CREAM) if name else ""))


def badge(name, ramp, size=48, rim=GOLD):
    """A glyph on a round, rimmed plate."""
    return Picture(size, size, _medallion(size, ramp, rim) + glyph(name, size / 2, size / 2, size * .58, vertical(*IVORY), 1))


def symbol(name, ramp=GOLD, size=64):
    """A free-standing glyph with a dark outline."""
    return Picture(size, size, glyph(name, size / 2, size / 2, size * .86, vertical(ramp[0], ramp[1], mix(*ramp[1:], .5)),
                                     max(size / 28, 1.5)))


def tab(ramp, edge):
    outline = "M2,49 V14 Q2,2 14,2 H82 Q94,2 94,14 V49"
    body = (path(outline, vertical(mix(*ramp[:2], .5), ramp[1], ramp[2]), stroke=INK, stroke_width=4) + line(outline, edge, 2)
            + rect(7, 6, 82, 15, vertical((0, WHITE, .2), (1, WHITE, 0)), 7))
    return Picture(96, 48, body, (16, 16, 16, 4))


def socket(radius, size=36):
    body = _inset(size, size, 1, INK, radius) + _inset(size, size, 3, vertical(INK, INDIGO), radius, stroke=TRIM, stroke_width=2)
    return Picture(size, size, body)


def bead(ramp, size, rim=CREAM):
    middle = size / 2
    return Picture(size, size, circle(middle, middle, middle - .5, INK, opacity=.6)
                   + circle(middle, middle, middle - 2, radial(*ramp, cx=.4, cy=.3, r=.8), stroke=rim, stroke_width=1.5))


def trough(height, edge):
    radius = height // 2
    return Picture(48, height, _inset(48, height, 1, vertical(INK, NIGHT), radius, stroke=edge, stroke_width=1.5),
                   (radius + 1, 0, radius + 1, 0))


def bar(ramp, height=16):
    radius = height // 2
    body = rect(0, 0, 48, height, vertical(*ramp), radius) + rect(4, 2, 40, height * .3, WHITE, 3, opacity=.3)
    return Picture(48, height, body, (radius, 0, radius, 0))


def upright_bar(fill, opacity=1):
    return Picture(10, 32, rect(1, 0, 8, 32, fill, 4, opacity=opacity), (0, 6, 0, 6))


def divider():
    body = (rect(0, 5, 256, 2, horizontal((0, GOLD[1], 0), (.3, GOLD[1]), (.7, GOLD[1]), (1, GOLD[1], 0)))
            + diamond(128, 6, 7, 5.5, TRIM, stroke=INK))
    return Picture(256, 12, body)


def fade(paint, width=128, height=32):
    return Picture(width, height, rect(0, 0, width, height, paint))


def strip(top, bottom):
    """A bar across the screen with a gold lower edge."""
    return Picture(32, 56, rect(0, 0, 32, 52, vertical(top, bottom), opacity=.92) + rect(0, 51, 32, 2, GOLD[1])
                   + rect(0, 53, 32, 3, vertical((0, BLACK, .4), (1, BLACK, 0))), (4, 4, 4, 8))


def glow(size=128):
    return Picture(size, size, circle(size / 2, size / 2, size / 2, halo(WHITE)))


def rays(size=192):
    middle = size / 2
    body = polygon(star_points(middle, middle, middle, middle * .3, 14), radial((0, WHITE), (1, WHITE, 0)), filter=blur(1.2))
    return Picture(size, size, body)


def selection(colour):
    frame = _inset(64, 64, 7, "none", 17, stroke=colour, stroke_width=5, filter=blur(2.5))
    return Picture(64, 64, frame + _inset(64, 64, 7, "none", 17, stroke=CREAM, stroke_width=2), (22,) * 4)


def spinner():
    return Picture(64, 64, "".join(
        placed(diamond(0, -22, 2.5 + i / 6, 5 + i / 4, mix(DAWN[1], GOLD[0], i / 11), opacity=(i + 1) / 12), 32, 32, turn=30 * i)
        for i in range(12)))


def arrow(ramp, turn=0):
    outline = [(0, -14), (13, 1), (6, 1), (6, 13), (-6, 13), (-6, 1), (-13, 1)]
    return Picture(32, 32, placed(polygon(outline, vertical(*ramp), stroke=INK, stroke_width=2), 16, 16, turn=turn))


def star(ramp, size=50):
    middle = (size / 2, size * .54)
    points = star_points(*middle, size * .47, size * .24)
    facets = "".join(polygon([middle, points[i], points[i + 1]], ramp[2], opacity=.35) for i in range(0, 10, 2))
    return Picture(size, size, polygon(points, INK, stroke=INK, stroke_width=size / 14)
                   + polygon(points, vertical(*ramp[:2])) + facets)


def coin(ramp, name, size=40):
    middle = size / 2
    body = (circle(middle, middle, middle - 2, vertical(*ramp), stroke=INK, stroke_width=1.5)
            + circle(middle, middle, middle * .7, vertical(mix(*ramp[1:], .6), ramp[1]), stroke=ramp[0], stroke_opacity=.7)
            + glyph(name, middle, middle, size * .54, ramp[0]))
    return Picture(size, size, body)


def gem(ramp, size=40):
    outline = [(11, 7), (29, 7), (38, 17), (20, 37), (2, 17)]
    body = (polygon(outline, ramp[1], stroke=INK, stroke_width=2.5) + polygon(outline, ramp[1])
            + polygon([(11, 7), (13, 17), (2, 17)], ramp[0]) + polygon([(20, 7), (27, 17), (13, 17)], WHITE, opacity=.85)
            + polygon([(29, 7), (38, 17), (27, 17)], ramp[0], opacity=.6)
            + polygon([(13, 17), (27, 17), (20, 37)], ramp[0], opacity=.55) + polygon([(27, 17), (38, 17), (20, 37)], ramp[2]))
    return Picture(size, size, placed(body, 0, 0, size / 40))


def bolt(ramp, size=40):
    shape = polygon([(24, 2), (7, 23), (18, 23), (15, 38), (33, 16), (22, 16)], vertical(*ramp), stroke=INK, stroke_width=1.8)
    return Picture(size, size, placed(shape, 0, 0, size / 40))


def grade_frame(ramp, step=1):
    """The frame laid over an icon. Steps above the first show as studs on its lower edge."""
    size = 88
    studs = "".join(diamond(size / 2 + 13 * (i - (step - 2) / 2), size - 7, 5.5, 6, vertical(WHITE, ramp[1]), stroke=INK)
                    for i in range(step - 1))
    body = (_inset(size, size, 4, "none", 13, stroke=INK, stroke_width=7)
            + _inset(size, size, 4, "none", 13, stroke=vertical(*ramp), stroke_width=4)
            + _corners(path("M5,18 V11 Q5,5 11,5 H18Z", ramp[0], stroke=ramp[2]), size, size) + studs)
    return Picture(size, size, body, (20,) * 4)


def grade_backdrop(ramp):
    return Picture(80, 80, rect(0, 0, 80, 80, radial(mix(ramp[1], INDIGO, .3), mix(ramp[2], NIGHT, .65), r=.7), 8), (10,) * 4)


def corner(ramp):
    return Picture(32, 32, path("M2,2 H23 Q30,2 30,9 V30Z", vertical(*ramp), stroke=INK, stroke_width=1.5))


def lettering(words, ramp, height=36, width=None):
    width = width or round(height * .72 * len(words))
    return Picture(width, height, text(words, width / 2, height * .83, height * .94, vertical(*ramp), height / 18))


def medal(ramp, words):
    return Picture(56, 56, glyph("laurels", 28, 30, 52, vertical(*ramp), 1.5) + text(words, 28, 38, 30, vertical(*ramp[:2]), 2))


def plaque(words, ramp, width=56):
    """A small plate, with a word that is the same in every language or none."""
    return Picture(width, 28, _inset(width, 28, 1.5, vertical(*ramp[1:]), 8, stroke=TRIM, stroke_width=1.5)
                   + text(words, width / 2, 20, 16, CREAM, 1))


def tile(ramp, size, content="", brightness=.55):
    """The rounded, sunlit square behind a portrait, an item or a skill."""
    middle = size / 2
    ground = radial(mix(INDIGO, ramp[1], brightness), mix(NIGHT, ramp[2], brightness * .7), cy=.42, r=.7)
    shafts = polygon(star_points(middle, middle, size, size * .16, 12), halo(ramp[0], .55 * brightness))
    outline = rect(0, 0, size, size, ground, size / 10)
    return Picture(size, size, outline + clipped(shafts + content, outline))


def item(name, ramp, size=96):
    middle = size / 2
    return tile(ramp, size, glyph(name, middle, middle, size * .72, vertical(mix(ramp[0], WHITE, .3), ramp[0], ramp[1]), 2.5), .42)


def skill(name, ramp, size=96):
    middle = size / 2
    aura = group(glyph(name, middle, middle, size * .8, ramp[0]), filter=blur(4))
    return tile(ramp, size, aura + glyph(name, middle, middle, size * .76, vertical(WHITE, ramp[0]), 1.8, mix(ramp[2], INK, .5)), .95)


def enlarged(picture, size):
    return Picture(size, size, placed(picture.body, 0, 0, size / picture.width))
