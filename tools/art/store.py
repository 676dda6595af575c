"""The icons of the gem store."""
from kit import *
from shops import sparkle

SIZE = 160


def glints(count):
    return "".join(sparkle(*spot) for spot in ((132, 34, 12), (24, 62, 9), (84, 14, 8), (146, 92, 7))[:count])


def heap(rows, size, floor=140):
    """Gems in a pyramid; `rows` counts them from the bottom up."""
    return "".join(placed(gem(BLUE, size).body, SIZE / 2 + size * (.74 * (i - (count - 1) / 2) - .5), floor - size * (1 + .52 * row))
                   for row, count in reversed(list(enumerate(rows))) for i in range(count))


def bowl():
    return (path("M14,96 H146 Q142,132 100,138 L108,152 H52 L60,138 Q18,132 14,96Z", vertical(*GOLD), stroke=INK, stroke_width=3)
            + diamond(80, 117, 10, 11, vertical(*ROSE), stroke=INK))


def coffer():
    bands = "".join(rect(x, 92, 14, 60, vertical(*GOLD), 2, stroke=INK, stroke_width=2) for x in (22, 124))
    return (rect(10, 92, 140, 60, vertical(ROYAL[1], ROYAL[2]), 6, stroke=INK, stroke_width=3) + bands
            + rect(6, 88, 148, 13, vertical(*GOLD), 4, stroke=INK, stroke_width=2) + placed(coin(GOLD, "sun", 36).body, 62, 106))


def card():
    face = (rect(-68, -44, 136, 88, vertical(ROYAL[1], ROYAL[2]), 10, stroke=INK, stroke_width=4)
            + rect(-62, -38, 124, 76, "none", 6, stroke=GOLD[1], stroke_width=2.5) + glyph("sun", -26, 0, 56, vertical(*GOLD), 1.5)
            + "".join(rect(12 + 14 * column, -20 + 14 * row, 10, 10, CREAM, 2, opacity=.85) for row in range(3) for column in range(3)))
    return placed(face, 80, 76, turn=-10) + placed(gem(BLUE, 52).body, 98, 98)


def fund():
    steps = "".join(rect(16 + 44 * i, 112 - 26 * i, 40, 36 + 26 * i, vertical(*GOLD), 4, stroke=INK, stroke_width=3)
                    + placed(gem(BLUE, 34 + 6 * i).body, 19 + 41 * i, 76 - 32 * i) for i in range(3))
    return steps + sparkle(28, 40, 11)


ICONS = {
    "store_gems1": heap([1], 92, 128) + glints(1),
    "store_gems2": heap([2, 1], 72) + glints(2),
    "store_gems3": heap([4, 3, 2, 1], 46, 146) + glints(3),
    "store_gems4": heap([4, 3, 2], 40, 112) + bowl() + glints(3),
    "store_gems5": heap([5, 4, 3, 2], 36, 104) + coffer() + glints(4),
    "store_card": card() + glints(1),
    "store_fund": fund(),
    "store_pack": glyph("present", 80, 84, 136, vertical(*ROSE), 3) + glints(2),
}


def outputs():
    for name, body in ICONS.items():
        yield f"Texture/Icon/{name}.png", Picture(SIZE, SIZE, body).save
