"""The campaign's maps: for each chapter a painting seen from above, and the template that lays its path over it."""
import math
import random
from dataclasses import dataclass

from palette import *
from svg import *

WIDTH, HEIGHT = 884, 504
DOT_GAP, NODE_RADIUS = 21, 44
ITEM, ITEM_REACH = (38, -26), 26  # the item beside each node, and how far from its middle dots begin
CHESTS_RIGHT, CHESTS_TOP = 441, 410  # of the bar with the chests for stars, in the lower left corner
STARS_REACH = 53  # how far below its middle a node's stars reach


@dataclass(frozen=True)
class Land:
    ground: tuple  # a ramp, as are the next two
    leaves: tuple
    water: tuple
    road: str
    lamp: str


MEADOW = Land(("#c9dd7a", "#8fbf5a", "#5c9a52"), ("#a5d860", "#4f9c48", "#2a6440"), ("#c8f0ff", "#5ab4e8", "#3a7cc0"), "#ecd49c", "#fff6d0")
FEN = Land(("#86a878", "#527c68", "#34565a"), ("#6fa880", "#336c5c", "#1c4048"), ("#a8dcd0", "#3f8c98", "#245868"), "#b8a078", "#ffd070")

SNOW = Land(("#f4f8ff", "#d4e0f0", "#a8bcd8"), ("#dcecf4", "#5c8c8c", "#2c5464"), ("#f0faff", "#a8d4f0", "#6c9cc8"), "#b8b0b8", "#ffe0a0")
COURT = Land(("#d8b878", "#a89858", "#6c7448"), ("#a8b058", "#5c7c44", "#304c38"), ("#ffd8b0", "#e09878", "#a05c70"), "#f0d8b4", "#ffc870")


def by_night(land):
    dim = lambda colour: mix(colour, "#241458", .58)
    return Land(*(tuple(map(dim, ramp)) for ramp in (land.ground, land.leaves, land.water)), mix(land.road, "#3a2878", .45), "#e0a0ff")


@dataclass(frozen=True)
class Chapter:
    land: Land
    stops: tuple  # the levels' places on the painting, in their order
    river: tuple
    ponds: tuple  # x, y, radius
    landmarks: tuple  # glyph, x, y, size
    seed: int
    small: tuple = ()  # which of the stops are small ones: a level that is played once


MEADOW_RIVER = ((470, -20), (500, 90), (450, 200), (480, 310), (440, 420), (470, 530))
MEADOW_MARKS = (("castle", 92, 150, 104), ("windmill", 318, 222, 62), ("village", 585, 415, 58), ("dolmen", 800, 300, 56))
FEN_RIVER = ((-20, 250), (150, 275), (330, 240), (520, 275), (700, 250), (900, 290))
FEN_PONDS = ((330, 250, 70), (700, 255, 60), (470, 60, 48), (560, 455, 55), (60, 290, 44))
FEN_MARKS = (("hut", 92, 118, 60), ("old-lantern", 470, 205, 44), ("dead-wood", 250, 420, 62), ("stone-tower", 812, 340, 92))
SNOW_RIVER = ((-20, 120), (150, 95), (300, 175), (420, 250), (610, 235), (760, 330), (900, 420))
SNOW_MARKS = (("mountains", 92, 205, 92), ("pine-tree", 470, 60, 62), ("campfire", 250, 455, 50), ("church", 812, 70, 84))
COURT_RIVER = ((190, -20), (215, 110), (180, 235), (235, 360), (205, 530))
COURT_MARKS = (("rose", 92, 110, 62), ("fountain", 465, 240, 62), ("hourglass", 640, 60, 54), ("crown", 812, 300, 84))

CHAPTERS = {
    1001: Chapter(MEADOW, ((128, 300), (215, 165), (385, 130), (370, 335), (550, 310), (590, 150), (690, 345), (770, 170)),
                  MEADOW_RIVER, ((250, 400, 42),), MEADOW_MARKS, 3),
    1002: Chapter(FEN, ((135, 345), (200, 170), (360, 135), (400, 345), (555, 345), (560, 150), (700, 350), (760, 165)),
                  FEN_RIVER, FEN_PONDS, FEN_MARKS, 5),
    1003: Chapter(SNOW, ((110, 350), (215, 285), (330, 90), (375, 350), (485, 400), (590, 330), (590, 120), (705, 185), (780, 270)),
                  SNOW_RIVER, ((300, 440, 40),), SNOW_MARKS, 8, small=(4,)),
    1004: Chapter(COURT, ((100, 210), (125, 345), (300, 350), (330, 225), (345, 105), (470, 85), (590, 155), (600, 345), (750, 180)),
                  COURT_RIVER, ((465, 270, 48), (730, 430, 44)), COURT_MARKS, 13, small=(4,)),
    1101: Chapter(by_night(MEADOW), ((170, 310), (385, 140), (570, 305), (745, 165)), MEADOW_RIVER, ((250, 400, 42),), MEADOW_MARKS, 3),
    1102: Chapter(by_night(FEN), ((190, 160), (400, 350), (580, 150), (705, 355)), FEN_RIVER, FEN_PONDS, FEN_MARKS, 5),
    1103: Chapter(by_night(SNOW), ((150, 340), (330, 90), (545, 340), (740, 220)), SNOW_RIVER, ((470, 455, 40),), SNOW_MARKS, 8),
    1104: Chapter(by_night(COURT), ((120, 280), (320, 355), (530, 130), (745, 200)), COURT_RIVER, ((465, 270, 48), (730, 430, 44)), COURT_MARKS, 13),
}


def curve(points, steps=40):
    """A smooth line through the points, as a list of points for each stretch between two of them."""
    padded = [points[0], *points, points[-1]]
    blend = lambda a, b, c, d, t: b + .5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)))
    return [[tuple(blend(*axis, step / steps) for axis in zip(*padded[i:i + 4])) for step in range(steps + 1)]
            for i in range(len(points) - 1)]


def joined(points):
    return [point for stretch in curve(points) for point in stretch]


def outline(points):
    return "M" + " ".join(f"{x:.1f},{y:.1f}" for x, y in points)


def _ground(land, chance):
    patches = "".join(ellipse(chance.uniform(0, WIDTH), chance.uniform(0, HEIGHT), chance.uniform(50, 150), chance.uniform(20, 60),
                              chance.choice(land.ground), opacity=.55) for _ in range(70))
    tufts = "".join(placed(line("M-3,0 L-4,-4 M0,0 L0,-6 M3,0 L4,-4", chance.choice(land.ground[::2]), 1.1, opacity=.7),
                           chance.uniform(0, WIDTH), chance.uniform(0, HEIGHT)) for _ in range(420))
    flowers = "".join(circle(chance.uniform(0, WIDTH), chance.uniform(0, HEIGHT), 1.4, land.lamp, opacity=.8) for _ in range(150))
    return rect(0, 0, WIDTH, HEIGHT, land.ground[1]) + group(patches, filter=brushed("0.03", 40, 2)) + tufts + flowers


def _water(chapter):
    land, river = chapter.land, outline(joined(chapter.river))
    layer = lambda colour, grow: line(river, colour, 30 + 2 * grow) + "".join(
        ellipse(x, y, radius + grow, .6 * radius + grow, colour) for x, y, radius in chapter.ponds)
    body = layer(mix(land.road, land.ground[2], .5), 6) + layer(land.water[0], 2) + layer(land.water[1], 0)
    body += group(layer(land.water[2], -9), opacity=.55) + line(river, land.water[0], 1.5, stroke_dasharray="10 34", opacity=.7)
    return group(rect(0, 0, WIDTH, HEIGHT, "none") + body, filter=brushed("0.035", 16, .4))


def _road(chapter):
    land, points = chapter.land, joined(chapter.stops)
    road, river = outline(points), joined(chapter.river)
    layer = lambda colour, grow: line(road, colour, 20 + 2 * grow) + "".join(
        ellipse(x, y + 14, 46 + grow, 32 + grow, colour) for x, y in chapter.stops)
    body = group(layer(mix(land.road, land.ground[2], .65), 3) + layer(land.road, 0), filter=brushed("0.08", 7, .3))
    for (x, y), (next_x, next_y) in zip(points, points[1:]):
        if (x, y) != (next_x, next_y) and min(math.dist((x, y), wet) for wet in river) < 26:
            plank = rect(-2.6, -15, 5.2, 30, mix(land.road, BRONZE[2], .55), 1, stroke=mix(BRONZE[2], INK, .4), stroke_width=.8)
            body += placed(plank, x, y, turn=math.degrees(math.atan2(next_y - y, next_x - x)))
    return body


def tree(land, chance):
    light, middle, dark = land.leaves
    body = ellipse(3, 1, 14, 5, INK, opacity=.25) + rect(-2, -9, 4, 10, mix(BRONZE[2], dark, .4))
    if chance.random() < .4:
        for y, reach in ((-6, 13), (-15, 10.5), (-23, 7.5)):
            body += polygon([(-reach, y), (0, y - 16), (reach, y)], dark) + polygon([(-reach, y), (0, y - 16), (1, y - 1)], middle)
        return body
    return (body + circle(-7, -14, 9, dark) + circle(7, -14, 9, dark) + circle(0, -22, 11, dark) + circle(-6, -16, 7, middle)
            + circle(-1, -23, 9, middle) + circle(-4, -26, 4.5, light, opacity=.8))


def _hill(land):
    return (path("M-52,0 Q-22,-46 0,-42 Q24,-40 54,0 Q0,9 -52,0Z", vertical(land.ground[0], (1, land.ground[1], 0)))
            + line("M-44,-10 Q-22,-46 0,-42 Q24,-40 46,-10", land.ground[2], 1.6, opacity=.8))


def _scenery(chapter, chance):
    """Woods, hills and landmarks, which keep clear of the road and the water, drawn from the back to the front."""
    land = chapter.land
    taken = [(x, y, 30) for x, y in joined(chapter.stops)[::3] + joined(chapter.river)[::3]]
    taken += [(x, y + 10, 66) for x, y in chapter.stops] + [(x, y, radius + 8) for x, y, radius in chapter.ponds]
    taken += [(x, y + 12, .7 * size) for _, x, y, size in chapter.landmarks]
    room = lambda x, y: min(math.dist((x, y - 10), (cx, cy)) - radius for cx, cy, radius in taken)
    stone = vertical(*(mix(colour, land.road, .45) for colour in IVORY))
    things = [(y + size / 2, circle(x, y, size, halo(land.lamp, .55)) + ellipse(x, y + .45 * size, .55 * size, .13 * size, INK, opacity=.3)
               + glyph(name, x, y, size, stone, 1.6)) for name, x, y, size in chapter.landmarks]
    for _ in range(900):
        x, y = chance.uniform(-10, WIDTH + 10), chance.uniform(0, HEIGHT + 25)
        wooded = math.sin(x / 70 + chapter.seed) * math.cos(y / 55) + 1.6 * max(abs(x / WIDTH - .5), abs(y / HEIGHT - .5)) > .62
        if wooded and room(x, y) > 0:
            things.append((y, placed(tree(land, chance), x, y, chance.uniform(.75, 1.2))))
        elif room(x, y) > 26 and chance.random() < .2:
            things.append((y - 40, placed(_hill(land), x, y, chance.uniform(.6, 1))))
    return "".join(shape for _, shape in sorted(things))


def painting(chapter):
    chance = random.Random(chapter.seed)
    body = _ground(chapter.land, chance) + _water(chapter) + _road(chapter) + _scenery(chapter, chance)
    body += "".join(circle(chance.uniform(0, WIDTH), chance.uniform(0, HEIGHT), chance.uniform(5, 11), halo(chapter.land.lamp))
                    for _ in range(40))
    # The Gloam hangs over the end of the road.
    body += ellipse(*chapter.stops[-1], 230, 190, halo(PURPLE[2], .75))
    return Picture(WIDTH, HEIGHT, body + rect(0, 0, WIDTH, HEIGHT, radial((.6, NIGHT, 0), (1, NIGHT, .6), r=.72)))


def template(stage, chapter):
    assert all(x - NODE_RADIUS >= CHESTS_RIGHT or y + STARS_REACH <= CHESTS_TOP for x, y in chapter.stops), f"Chests cover a stop of {stage}."
    at = lambda x, y: f"at={x - WIDTH / 2:.0f},{HEIGHT / 2 - y:.0f}"
    lines = ["# Made by tools/art/chapters.py.", f"Chapter{stage} from=UILocal/Prefabs/StageMap/Chapter",
             f"  + UIBattleStageInfo StageID={stage}", "  Painting", f"    + Picture texture=Textures/Maps/Chapter{stage}",
             "  Region/Label", f"    + Label key=Stage{stage}Name", "  LevelList"]
    for place, (stop, stretch) in enumerate(zip(chapter.stops, curve(chapter.stops, 200) + [[]])):
        number = place + 1 - sum(small < place for small in chapter.small)
        if place in chapter.small:
            lines.append(f"    Point{number} from=UILocal/Prefabs/StageMap/ChapterPoint {at(*stop)}")
        else:
            lines.append(f"    Level{number} from=UILocal/Prefabs/StageMap/Level {at(*stop)}")
        dots = []
        for point in stretch:
            is_clear = all(math.dist(point, (x, y + 8)) > NODE_RADIUS + 6
                           and max(abs(point[0] - x - ITEM[0]), abs(point[1] - y - ITEM[1])) > ITEM_REACH for x, y in chapter.stops)
            if is_clear and (not dots or math.dist(point, dots[-1]) >= DOT_GAP):
                dots.append(point)
        lines += [f"    Dot{place + 1}_{n} from=UILocal/Prefabs/StageMap/Dot {at(*dot)}" for n, dot in enumerate(dots, 1)]
    return "\n".join(lines) + "\n"


def outputs():
    for stage, chapter in CHAPTERS.items():
        yield f"Textures/Maps/Chapter{stage}.jpg", lambda file, chapter=chapter: save_image(painting(chapter).render(1.5), file)
        yield f"UILocal/Prefabs/StageMap/{stage}.tree", lambda file, text=template(stage, chapter): file.write_text(text)
