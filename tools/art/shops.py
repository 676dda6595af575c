"""The pictures of the gacha and the gold hands."""
import random

from kit import *

CARD_WIDTH, CARD_HEIGHT = 232, 392
STONE = ("#b9b4dc", "#7a74ac", "#45407a")


def sparkle(x, y, size, colour=CREAM, **attributes):
    return polygon(star_points(x, y, size, size * .22, 4), colour, **attributes)


def night_stars(width, height, count, seed):
    chance = random.Random(seed)
    return "".join(sparkle(chance.uniform(0, width), chance.uniform(0, height), chance.uniform(2, 6), opacity=chance.uniform(.3, .9))
                   for _ in range(count))


def half_cover(ramp):
    """The left half of a gacha's card; the window mirrors it."""
    arch = "M22,258 V150 Q22,74 116,58 Q210,74 210,150 V258Z"
    body = (rect(1, 1, CARD_WIDTH - 2, CARD_HEIGHT - 2, INK, 18)
            + rect(4, 4, CARD_WIDTH - 8, CARD_HEIGHT - 8, vertical(mix(ramp[2], INDIGO, .35), INDIGO, NIGHT), 15, stroke=TRIM, stroke_width=3)
            + path(arch, radial(mix(ramp[1], INDIGO, .25), mix(ramp[2], INK, .6), cy=.6, r=.7), stroke=INK, stroke_width=6)
            + clipped(night_stars(116, 250, 22, ramp[1]), path(arch, WHITE)) + line(arch, GOLD[1], 2.5)
            + diamond(18, 18, 7, 7, TRIM, stroke=INK) + diamond(18, CARD_HEIGHT - 18, 7, 7, TRIM, stroke=INK)
            + diamond(116, 58, 8, 8, vertical(*ramp), stroke=INK))
    return Picture(CARD_WIDTH // 2, CARD_HEIGHT, body)


def basin(water):
    """The wishing well, 360 wide about the middle of its water."""
    def course(y):
        return line(f"M-150,{y} A150,44 0 0 0 150,{y}", INK, 2.5, opacity=.55)

    def joint(x, top):
        y = top + 44 * (1 - (x / 150) ** 2) ** .5
        return line(f"M{x},{y:.1f} v34", INK, 2.5, opacity=.55)

    wall = path("M-150,0 V102 A150,44 0 0 0 150,102 V0Z", horizontal(STONE[2], STONE[1], STONE[0], STONE[1], STONE[2]), stroke=INK, stroke_width=5)
    joints = "".join(joint(x, 34 * row) for row in range(3) for x in range(-125 + 28 * (row % 2), 140, 56))
    return (ellipse(0, 118, 178, 44, BLACK, opacity=.35) + wall + course(34) + course(68) + joints
            + ellipse(0, 6, 166, 52, GOLD[2], stroke=INK, stroke_width=5) + ellipse(0, -2, 166, 50, TRIM, stroke=INK, stroke_width=3)
            + ellipse(0, -2, 136, 36, radial(WHITE, water[0], water[1], water[2]), stroke=INK, stroke_width=4)
            + ellipse(0, -2, 84, 20, "none", stroke=WHITE, stroke_width=2, opacity=.6)
            + placed(coin(GOLD, "sun", 56).body, -28, 66))


def emblem(offering, water):
    """The well, with what is thrown into it."""
    body = (polygon(star_points(100, 76, 98, 30, 12), halo(water[0], .9)) + placed(basin(water), 100, 136, .42)
            + placed(enlarged(offering, 88).body, 56, 24) + sparkle(38, 58, 10) + sparkle(164, 38, 13) + sparkle(158, 98, 7))
    return Picture(200, 210, body)


def card_back():
    body = (rect(1, 1, 114, 142, INK, 11) + rect(4, 4, 108, 136, radial(ROYAL[1], NIGHT, r=.75), 8, stroke=TRIM, stroke_width=3)
            + diamond(58, 72, 46, 60, "none", stroke=GOLD[1], stroke_width=1.5) + glyph("sun", 58, 72, 58, TRIM, 1.5))
    return Picture(116, 144, body)


def banner(sky, with_well):
    width, height = 880, 116
    body = (rect(0, 0, width, height, horizontal(*sky)) + night_stars(width, height, 90, 3)
            + polygon(star_points(740, 76, 330, 50, 16), halo(CREAM, .8)))
    if with_well:
        treasures = ((coin(GOLD, "sun"), 650, 30, -15), (gem(BLUE), 720, 10, 0), (star(GOLD, 40), 796, 22, 15))
        body += placed(basin(BLUE), 740, 78, .5) + "".join(placed(each.body, x, y, turn=turn) for each, x, y, turn in treasures)
    return Picture(width, height, body)


def golden_touch():
    heap = "".join(placed(coin(GOLD, "sun", 44).body, 88 + 36 * (i - (5 - row - 1) / 2), 204 - 24 * row)
                   for row in (2, 1, 0) for i in range(5 - row))
    return Picture(220, 252, glyph("magic-palm", 110, 76, 146, vertical(*GOLD), 3) + heap
                   + sparkle(24, 150, 12) + sparkle(198, 132, 15) + sparkle(190, 20, 9))


PICTURES = {
    "ID_UI_t9": half_cover(BRONZE),
    "ID_UI_t9_2": emblem(coin(GOLD, "sun"), GOLD),
    "ID_UI_t10": half_cover(BLUE),
    "ID_UI_t10_2": emblem(gem(BLUE), BLUE),
    "ID_UI_t11": half_cover(PURPLE),
    "ID_UI_t11_2": emblem(symbol("crown"), PURPLE),
    "2D_light": banner((NIGHT, INDIGO, ROYAL[1]), with_well=False),
    "WishingWell": Picture(370, 224, placed(basin(SILVER), 185, 58)),
    "CardBack": card_back(),
    "GoldenTouch": golden_touch(),
}


def outputs():
    for name, picture in PICTURES.items():
        yield f"UILocal/Texture/{name}.png", picture.save_sharp
    # The server hands this one out, and it is decoded whenever the window opens: it stays small.
    yield "Textures/WishBanner.jpg", banner((NIGHT, PURPLE[2], ROSE[2], DAWN[1]), with_well=True).save
