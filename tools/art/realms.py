"""The rune mines' stones, and the maps of the national wars with the templates that put the places on them."""
import math
import random

import chapters
from chapters import FEN, MEADOW, Chapter, Land
from palette import *
from svg import *

# The stones

STONE_SIZE = 240, 192
SHARDS = ((120, 0, 112, 24), (88, -24, 78, 18), (152, 22, 86, 19), (62, -48, 48, 13), (180, 46, 52, 14))  # x, turn, length, reach


def _shard(ramp, length, reach):
    tip, shoulder = (0, -length), -length + 1.3 * reach
    return (polygon([(-.7 * reach, 0), (-reach, shoulder), tip, (reach, shoulder), (.7 * reach, 0)], ramp[2], stroke=INK, stroke_width=2.5)
            + polygon([(-.7 * reach, 0), (-reach, shoulder), tip, (-.2 * reach, shoulder + 5), (-.15 * reach, 0)], ramp[0])
            + polygon([(-.15 * reach, 0), (-.2 * reach, shoulder + 5), tip, (.55 * reach, shoulder + 4), (.4 * reach, 0)], vertical(*ramp[:2])))


def stone(ramp, lit, mark=""):
    """Crystals that grow from a heap of rock. They only shine while they are worked."""
    ramp = ramp if lit else tuple(mix(colour, INDIGO, .35) for colour in ramp)
    body = ellipse(120, 170, 104, 16, INK, opacity=.45) + (circle(120, 96, 96, halo(ramp[0], .9)) if lit else "")
    body += "".join(placed(_shard(ramp, length, reach), x, 146, turn=turn) for x, turn, length, reach in reversed(SHARDS))
    for x, y, size in ((120, 152, 40), (68, 160, 32), (172, 160, 33), (36, 168, 17), (206, 168, 16), (104, 170, 20), (146, 172, 16)):
        corners = [(x + size * dx, y + size * dy) for dx, dy in ((-1, .3), (-.75, -.35), (-.1, -.6), (.7, -.4), (1, .3), (0, .42))]
        body += polygon(corners, vertical(*GREY), stroke=INK, stroke_width=2.5) + polygon([*corners[1:4], (x, y - .1 * size)], GREY[0])
    if lit:
        body += "".join(polygon(star_points(x, y, size, size / 4, 4), WHITE) for x, y, size in ((134, 44, 11), (66, 80, 7), (178, 78, 8)))
    return Picture(*STONE_SIZE, body + mark)


def _pick():
    return glyph("war-pick", 190, 122, 76, vertical(*SILVER), 2.5)


def _rivals_banner():
    return glyph("flying-flag", 196, 112, 84, vertical(*RED), 2.5)


def stones():
    """By number: the player's own mine at work and idle; then for runes, experience and coins another's, the player's and a free one."""
    yield 62, lambda: stone(PURPLE, True, _pick())
    yield 63, lambda: stone(PURPLE, False)
    for first, ramp in ((64, BLUE), (67, GREEN), (70, GOLD)):
        yield first, lambda ramp=ramp: stone(ramp, True, _rivals_banner())
        yield first + 1, lambda ramp=ramp: stone(ramp, True, _pick())
        yield first + 2, lambda ramp=ramp: stone(ramp, False)


# The areas

FOREST = Land(("#9cc868", "#5a9a4c", "#356e44"), ("#7cc050", "#2f7c44", "#17502f"), MEADOW.water, "#d8bc84", "#f4ffc0")
COAST = Land(("#f0f8ff", "#c0d8e8", "#8aa8c8"), ("#d8f0f0", "#5c9098", "#35586c"), ("#e0f8ff", "#58a0d8", "#2c5ca0"), "#a89888", "#ffffff")
WASTES = Land(("#f0cc88", "#d09858", "#a06440"), ("#b8a050", "#807038", "#504428"), ("#ffe090", "#f07830", "#b03820"), "#f4e0b8", "#ffd890")
TWILIGHT = Land(("#9a84c8", "#6a569c", "#463878"), ("#c890e0", "#7040a0", "#3c2468"), ("#d8c8ff", "#6868c8", "#383890"), "#c8b0d0", "#f0c8ff")

# The stops are the places, in their order.
AREAS = (
    Chapter(MEADOW, ((170, 290), (370, 130), (560, 340), (730, 170)), chapters.MEADOW_RIVER, ((290, 420, 42),),
            (("castle", 92, 130, 104), ("windmill", 590, 100, 62), ("village", 770, 390, 64)), 11),
    Chapter(FEN, ((150, 150), (340, 350), (560, 140), (740, 350)), chapters.FEN_RIVER, chapters.FEN_PONDS[:2],
            (("hut", 110, 400, 60), ("old-lantern", 370, 110, 48), ("stone-tower", 790, 110, 88)), 12),
    Chapter(FOREST, ((120, 330), (270, 140), (450, 340), (610, 130), (760, 320)), ((-20, 470), (300, 450), (600, 475), (900, 440)),
            ((440, 90, 44),), (("holy-oak", 90, 110, 96), ("wood-cabin", 800, 100, 60)), 13),
    Chapter(COAST, ((130, 170), (290, 330), (450, 140), (610, 320), (760, 150)), ((-20, 480), (250, 470), (560, 485), (900, 460)),
            ((110, 470, 150), (770, 470, 150)), (("lighthouse", 90, 340, 88), ("igloo", 610, 90, 56)), 14),
    Chapter(WASTES, ((110, 150), (240, 350), (380, 140), (520, 350), (650, 140), (780, 340)), ((440, -20), (460, 150), (420, 320), (380, 530)),
            (), (("volcano", 800, 80, 96), ("obelisk", 70, 380, 72)), 15),
    Chapter(TWILIGHT, ((120, 170), (280, 350), (440, 150), (590, 350), (750, 190)), ((-20, 60), (300, 40), (600, 60), (900, 30)),
            ((440, 440, 50),), (("evil-tower", 810, 390, 100), ("dead-wood", 90, 390, 64)), 16),
)


def area_template(number, area):
    at = lambda x, y: f"at={x - chapters.WIDTH / 2:.0f},{chapters.HEIGHT / 2 - y:.0f}"
    lines = ["# Made by tools/art/realms.py.", f"Area{number}", f"  + Picture texture=Textures/Wars/Area{number} size={chapters.WIDTH},{chapters.HEIGHT}"]
    lines += [f"  Place{n} from=UILocal/Prefabs/NationalWars/Marker {at(*stop)}" for n, stop in enumerate(area.stops, 1)]
    return "\n".join(lines) + "\n"


# The realm

WIDTH, HEIGHT = 864, 420
CENTRES = ((160, 116), (164, 306), (430, 310), (434, 114), (704, 112), (702, 308))


def flag_spots(centre, count):
    """In an arc below the area's name."""
    turns = (math.pi * (.08 + .84 * n / (count - 1)) for n in range(count))
    return [(centre[0] - 104 * math.cos(turn) - 6, centre[1] + 36 + 44 * math.sin(turn)) for turn in turns]


def _coast(centre, grow):
    chance = random.Random(centre[0])
    corners = []
    for step in range(14):
        turn, reach = step * math.tau / 14, chance.uniform(.94, 1.08)
        squared = lambda value: math.copysign(abs(value) ** .6, value)
        corners.append((centre[0] + (136 + grow) * reach * squared(math.cos(turn)), centre[1] + (94 + grow) * reach * squared(math.sin(turn))))
    return chapters.outline(chapters.joined(corners + corners[:1])) + "Z"


def _province(centre, area):
    chance, ground, coast = random.Random(area.seed), area.land.ground, _coast(centre, 0)
    patches = "".join(ellipse(centre[0] + chance.uniform(-150, 150), centre[1] + chance.uniform(-105, 105), chance.uniform(25, 60),
                              chance.uniform(12, 26), chance.choice(ground), opacity=.55) for _ in range(24))
    return clipped(path(coast, ground[1]) + patches, path(coast, WHITE)) + line(coast, mix(ground[2], INK, .5), 2.5)


def _scenery(centre, area):
    """Woods above the area's name, and its first landmark."""
    chance = random.Random(area.seed)
    spots = sorted((centre[1] + chance.uniform(-64, -26), centre[0] + chance.uniform(-60, 108)) for _ in range(26))
    woods = "".join(placed(chapters.tree(area.land, chance), x, y, chance.uniform(.45, .65)) for y, x in spots)
    return woods + glyph(area.landmarks[0][0], centre[0] - 94, centre[1] - 44, 48, vertical(*IVORY), 1.4)


def realm():
    sea = rect(0, 0, WIDTH, HEIGHT, vertical(BLUE[2], mix(BLUE[2], NIGHT, .5)))
    shallows = group("".join(path(_coast(centre, 9), BLUE[1]) for centre in CENTRES), filter=blur(5))
    shores = "".join(path(_coast(centre, 5), MEADOW.road) for centre in CENTRES)
    lands = "".join(_province(centre, area) for centre, area in zip(CENTRES, AREAS))
    scenery = "".join(_scenery(centre, area) for centre, area in zip(CENTRES, AREAS))
    return Picture(WIDTH, HEIGHT, sea + group(shallows + shores + lands, filter=brushed("0.025", 26, .3)) + scenery + rect(1, 1, WIDTH - 2, HEIGHT - 2, "none", stroke=INK, stroke_width=2))


def realm_template():
    at = lambda x, y: f"at={x - WIDTH / 2:.0f},{HEIGHT / 2 - y:.0f}"
    spots = [spot for centre, area in zip(CENTRES, AREAS) for spot in flag_spots(centre, len(area.stops))]
    part = lambda name, kind, places: [f"    {name}{n} from=UILocal/Prefabs/NationalWars/{kind} {place}" for n, place in enumerate(places, 1)]
    return "\n".join(["# Made by tools/art/realms.py.", "Realm", f"  + Picture texture=Textures/Wars/Realm size={WIDTH},{HEIGHT}",
                      "  flagSpriteArray", *part("Flag", "Flag", (at(*spot) for spot in spots)),
                      "  Provinces", *part("Province", "Province", (at(x, y - 8) for x, y in CENTRES)),
                      "  Kings", *part("King", "King", (at(x - 46, y - 50) + " scale=0.66" for x, y in CENTRES))]) + "\n"


def flag():
    """White, to be tinted. The foot of its pole is a quarter of its width from the left."""
    cloth = path("M18,8 Q30,2 40,9 T61,9 L54,22 L61,36 Q50,42 40,36 T18,35Z", horizontal(WHITE, SILVER[1], WHITE), stroke=INK, stroke_width=2.5)
    return Picture(64, 72, ellipse(16, 66, 12, 4, INK, opacity=.4) + cloth + rect(13, 4, 6, 62, GREY[0], 3, stroke=INK, stroke_width=2))


def outputs():
    for number, picture in stones():
        yield f"UILocal/Texture/ID_UI_p_s0{number}.png", lambda file, picture=picture: picture().save_sharp(file)
    yield "Textures/Wars/Flag.png", lambda file: flag().save_sharp(file)
    yield "Textures/Wars/Realm.jpg", lambda file: save_image(realm().render(1.5), file)
    yield "UILocal/Prefabs/NationalWars/Realm.tree", lambda file: file.write_text(realm_template())
    for number, area in enumerate(AREAS, 1):
        yield f"Textures/Wars/Area{number}.jpg", lambda file, area=area: save_image(chapters.painting(area).render(1.5), file)
        yield f"UILocal/Prefabs/NationalWars/Area{number}.tree", lambda file, text=area_template(number, area): file.write_text(text)
