"""What dungeon rooms look like: the pieces of scenery, the themes that choose among them, and the moods of the light."""
import random
from dataclasses import dataclass, replace
from functools import cached_property

import landmarks
from mesh import *
from palette import *
from places import (IRON, LAMPLIGHT, SANDSTONE, TIMBER, banner, brazier, crystal_cluster, flowering_bush, grounded, lamp, rock, tree,
                    weathered)
from wardrobe import GILT, WOOD

BORDER_LENGTH = 2
STRAW, MOSS, BOG_WOOD = "#e8c460", "#5f8c58", "#5c5248"
CRYPT_STONE, CAVE_STONE, FIELD_STONE = "#8a8478", "#4f6c7c", "#a8a8a0"
SNOW, ICE_STONE, MARBLE = "#f4f8ff", "#8ca0b8", "#e4ccb0"


@dataclass
class Piece:
    mesh: Mesh
    radius: float = .6  # of what it blocks when it stands on the floor
    flame_height: float = 0  # 0 when it doesn't burn

    @cached_property
    def height(self):
        return self.mesh.vertices[:, 1].max()

    @cached_property
    def spread(self):
        return np.abs(self.mesh.vertices[:, (0, 2)]).max()


def _wall(courses, stone, chance, cap=None):
    """A length of border: blocks in running bond, of which the top ones may be moss or another stone."""
    blocks = []
    for course in range(courses):
        joints = (-1, -.5, .5, 1) if course % 2 else (-1, 0, 1)
        colour = cap if cap and course == courses - 1 else mix(stone, INDIGO, max(0, .24 - .08 * course))
        blocks += [box(end - start - .04, .57, chance.uniform(.74, .88), weathered(colour, chance)).moved((start + end) / 2, .6 * course)
                   for start, end in zip(joints, joints[1:])]
    return join(blocks) + box(2, .6 * courses - .1, .5, mix(stone, INK, .6))


def _fence():
    rails = box(2.1, .13, .07, "#b98a58").moved(y=.32).turned(z=2) + box(2.1, .13, .07, "#c89a64").moved(y=.7).turned(z=-2)
    return box(.2, 1, .2, grounded(WOOD)).moved(-1) + rails


def _stakes(chance):
    posts = join(drum(.13, chance.uniform(.6, 1), grounded(weathered(BOG_WOOD, chance)), 5).turned(z=chance.uniform(-9, 9)).moved(x)
                 for x in (-.7, 0, .65))
    return posts + box(2.05, .08, .3, "#a89468").moved(y=.42)


def _rock_row(stone, height, chance):
    return join(rock(.75, weathered(stone, chance), chance).scaled(1, height * chance.uniform(.8, 1.2), 1).moved(x) for x in (-.5, .5))


def _stalks(count, spread, height, stem, head, chance):
    """Barley or reeds."""
    def stalk():
        tall = height * chance.uniform(.8, 1.15)
        plant = lathe([(.07, 0), (0, tall)], stem, 3) + crystal(.1, .45, head, 3).moved(y=tall - .35)
        return plant.turned(x=chance.uniform(0, 14), y=chance.uniform(0, 360)).moved(chance.uniform(-spread, spread), 0, chance.uniform(-spread, spread))

    return join(stalk() for _ in range(count))


def _haystack():
    return lathe([(1, 0), (1.05, .6), (.7, 1.3), (0, 1.8)], ("#b8903c", "#f8dc80"), 7).faceted() + drum(.05, 2.1, WOOD, 4)


def _willow(chance):
    trunk = tube([(0, -.1, 0), (.15, 1.2, 0), (-.1, 2.4, .1), (0, 3.2, 0)], (.45, .26, .2, .1), grounded(BOG_WOOD), 5).faceted()
    crown = lathe([(1.3, 2.3), (1.55, 2.8), (1, 3.6), (0, 3.9)], ("#2f6454", "#7cac68"), 7).faceted()
    fronds = join(crystal(.24, chance.uniform(1.1, 1.7), ("#5c9460", "#2f6454"), 3).turned(x=180).moved(*bearing(52 * i, 1.35, 2.8)) for i in range(7))
    return trunk + crown + fronds


def _dead_tree():
    bark = grounded("#7c7064")
    return (tube([(0, -.1, 0), (.1, 1.2, 0), (-.15, 2.2, .1), (.1, 3.2, 0)], (.4, .22, .15, 0), bark, 5)
            + tube([(.1, 1.3, 0), (.8, 1.9, .2), (1, 2.7, .1)], (.14, .1, 0), bark, 4)
            + tube([(-.1, 1.9, 0), (-.7, 2.3, -.3), (-1.1, 2.9, -.2)], (.12, .08, 0), bark, 4)).faceted()


def _lily_pads(chance):
    pads = join(lathe([(chance.uniform(.3, .5), 0), (0, 0)], weathered("#6cb868", chance), 6).moved(*bearing(130 * i, .7, .02)) for i in range(3))
    return pads + crystal(.16, .22, (ROSE[1], WHITE), 5).moved(z=.7)


def _wisp_lantern():
    pole = tube([(0, 0, 0), (0, 1.7, 0), (.2, 2.1, 0), (.55, 2.1, 0)], (.1, .07, .06, .04), BOG_WOOD, 4).faceted()
    return pole + crystal(.22, .6, (DAWN[0], LAMPLIGHT), 4).moved(.55, 1.45)


def _mushrooms(cap, chance):
    def one(size):
        return (drum(.12, .6, CREAM, 5) + lathe([(0, .55), (.5, .5), (.34, .8), (0, .9)], cap[::-1][1:], 6).faceted()).scaled(size)

    return join(one(size).turned(z=chance.uniform(-12, 12)).moved(*bearing(130 * i, .45)) for i, size in enumerate((1.2, .8, .55)))


def _column(stone, height, whole=True):
    shaft = box(1.2, .35, 1.2, grounded(stone)) + drum(.46, height, grounded(mix(stone, WHITE, .2)))
    if whole:
        return shaft + drum(.51, .14, GILT).moved(y=height - .3) + box(1.1, .28, 1.1, stone).moved(y=height)
    return shaft + drum(.44, .4, mix(stone, WHITE, .2), 5, .12).turned(z=14).moved(y=height - .12)


def _tomb():
    return (box(1.1, .7, 1.7, grounded(CRYPT_STONE)) + drum(math.sqrt(.5), .28, "#b4ac9c", 4, .58).scaled(1.25, 1, 1.85).moved(y=.7)
            + sunburst(.38, GILT).turned(x=-90).moved(y=.98))


def _jars(chance):
    def jar(size):
        profile = [(.2, 0), (.42, .45), (.18, .85), (.26, 1), (0, .95)]
        return lathe(profile, grounded(weathered("#c87c48", chance, .25)), 6).faceted().scaled(size)

    return join(jar(size).moved(*bearing(125 * i, .45)) for i, size in enumerate((1.2, .9, .7)))


def _cypress():
    return drum(.16, .8, WOOD, 4) + lathe([(0, .4), (.75, 1.2), (.6, 2.6), (0, 4.4)], ("#2f6c48", "#7cb060"), 6).faceted()


def _stalagmites(chance):
    return join(drum(.25 + .5 * size, 3.2 * size, (mix(CAVE_STONE, INK, .3), mix(CAVE_STONE, TEAL[0], .35)), 5, .05)
                .turned(y=chance.uniform(0, 70)).moved(*bearing(140 * i, .55 * bool(i))) for i, size in enumerate((1, .55, .35)))


def _timber_post(wood):
    return (box(.7, .5, .7, grounded(FIELD_STONE)) + box(.42, 2.7, .42, grounded(wood)) + drum(.2, .36, LAMPLIGHT, 4, .28).moved(y=2.7)
            + drum(.42, .3, IRON, 4, 0).moved(y=3.06))


def _stone_post(stone, finial):
    return _column(stone, 2.6).scaled(.85, 1, .85) + crystal(.26, .7, finial, 4).moved(y=2.85)


def _snowed_fence():
    return _fence() + join(box(.34, .1, .3, SNOW).moved(x, .98) for x in (-1, 0, 1)) + box(2.05, .06, .16, SNOW).moved(y=.82)


def _fir():
    tiers = join(lathe([(0, y - .1), (reach, y), (reach * .62, y + .45), (0, y + 1.5)], ("#3c6c6c", SNOW), 7).faceted()
                 for y, reach in ((.7, 1.25), (1.6, .95), (2.5, .62)))
    return drum(.17, .9, WOOD, 4) + tiers


def _cairn(chance):
    stones = join(rock(size, weathered(ICE_STONE, chance), chance).moved(chance.uniform(-.1, .1), y) for size, y in ((.95, 0), (.7, .62), (.46, 1.1)))
    return stones + ball(.42, SNOW, 6, 3).faceted().scaled(1, .45, 1).moved(y=1.62)


def _icicles(chance):
    return join(crystal(.2 + .3 * size, 2.6 * size, ("#78b8e8", WHITE), 5).turned(x=8 * i, y=chance.uniform(0, 360)).moved(*bearing(120 * i, .5 * bool(i)))
                for i, size in enumerate((1, .6, .45)))


def _ice_lantern():
    return (drum(.5, .5, grounded(ICE_STONE), 6, .34) + drum(.26, .5, (DAWN[1], LAMPLIGHT), 6).moved(y=.5) + drum(.3, .12, "#a8d4f4", 6).moved(y=1)
            + drum(.4, .35, SNOW, 6, 0).moved(y=1.12))


def _balustrade():
    post = lathe([(.12, 0), (.2, .25), (.09, .5), (.14, .62)], MARBLE, 6).faceted()
    return box(2.05, .14, .4, MARBLE) + join(post.moved(x, .12) for x in (-.8, -.4, 0, .4, .8)) + box(2.05, .14, .42, mix(MARBLE, WHITE, .4)).moved(y=.72)


def _arcade(window):
    """A length of palace wall with a tall window, which is lit or hung with the court's colours."""
    wall = box(2.05, 3, .6, grounded(MARBLE)) + box(2.1, .24, .8, GILT).moved(y=3) + box(2.08, .3, .8, mix(MARBLE, INDIGO, .25))
    return wall + slab([(-.45, .8), (.45, .8), (.45, 2), (0, 2.6), (-.45, 2)], .7, window) + box(.1, 1.6, .74, GILT).moved(y=.8)


def _topiary():
    tiers = join(ball(radius, ("#3c5c40", "#7c9c54"), 7, 5).faceted().moved(y=y) for radius, y in ((.72, 1.25), (.5, 2.2), (.3, 2.85)))
    return drum(.42, .6, grounded("#b4684c"), 6, .52) + drum(.1, 2.2, WOOD, 4).moved(y=.5) + tiers


def _candelabrum():
    stand = lathe([(.4, 0), (.12, .2), (.08, 1.5), (.2, 1.6), (0, 1.65)], grounded(GILT), 6).faceted()
    arms = (tube([(0, 1.2, 0), (0, 1.25, .35), (0, 1.55, .5)], .05, GILT, 4) + drum(.07, .3, CREAM, 5).moved(0, 1.55, .5)
            + crystal(.08, .26, (DAWN[1], GOLD[0]), 4).moved(0, 1.85, .5)).around(4)
    return stand + arms


def _court_statue():
    """A courtier in stone, who bows for ever."""
    robe = drum(.5, 1.3, ("#9c8478", "#d8c0ac"), 7, .24).turned(x=12)
    return box(1.1, .5, 1.1, grounded(MARBLE)) + (robe + ball(.22, "#d8c0ac", 6, 4).faceted().moved(0, 1.45, .42) + box(.9, .12, .14, "#d8c0ac").moved(0, 1, .3)).moved(y=.5)


def _pieces():
    chance = random.Random(11)
    return {
        "fence": Piece(_fence()),
        "oak": Piece(tree("#6cb858", chance)),
        "maple": Piece(tree("#f0a040", chance)),
        "bush": Piece(flowering_bush(chance).scaled(1.2)),
        "barley": Piece(_stalks(16, 1.3, 1.15, ("#b09440", STRAW), ("#e0b048", "#fff0a8"), chance)),
        "haystack": Piece(_haystack(), 1),
        "boulder": Piece(rock(1.15, FIELD_STONE, chance) + rock(.5, MOSS, chance).moved(.7, 0, -.5), 1),
        "street_lamp": Piece(lamp().scaled(.85)),
        "stakes": Piece(_stakes(chance)),
        "reeds": Piece(_stalks(10, .8, 1.4, ("#38684c", "#98b868"), "#7c5434", chance)),
        "willow": Piece(_willow(chance)),
        "dead_tree": Piece(_dead_tree(), .5),
        "lily_pads": Piece(_lily_pads(chance)),
        "standing_stone": Piece(drum(.75, 2.5, (MOSS, "#b0b8a8"), 5, .42).turned(z=4).moved(y=-.1) + rock(.5, MOSS, chance).moved(.5), .8),
        "wisp_lantern": Piece(_wisp_lantern()),
        "crypt_kerb": Piece(_wall(1, CRYPT_STONE, chance)),
        "crypt_wall": Piece(_wall(5, CRYPT_STONE, chance)),
        "crypt_wall_banner": Piece(_wall(5, CRYPT_STONE, chance) + banner("#b03838", 2).moved(0, 2.7, .47)),
        "crypt_pillar": Piece(_column(CRYPT_STONE, 3.2), .7),
        "tomb": Piece(_tomb(), 1),
        "jars": Piece(_jars(chance), .8),
        "brazier": Piece(brazier(), flame_height=1.35),
        "ruin_kerb": Piece(_wall(1, SANDSTONE, chance)),
        "ruin_wall": Piece(_wall(3, SANDSTONE, chance)),
        "ruin_wall_mossy": Piece(_wall(2, SANDSTONE, chance, cap="#a8b878")),
        "ruin_column": Piece(_column(SANDSTONE, 3.4), .7),
        "ruin_stump": Piece(_column(SANDSTONE, 1.2, whole=False), .7),
        "cypress": Piece(_cypress()),
        "cave_rubble": Piece(_rock_row(CAVE_STONE, 1, chance)),
        "cave_cliff": Piece(_rock_row(CAVE_STONE, 3.4, chance).scaled(1.15, 1, 1.1)),
        "cave_boulder": Piece(rock(1.5, mix(CAVE_STONE, INK, .2), chance), 1.3),
        "stalagmites": Piece(_stalagmites(chance), .9),
        "crystals": Piece(crystal_cluster(TEAL, chance).scaled(1.3), .7),
        "mushrooms": Piece(_mushrooms(DAWN, chance), .7),
        "meadow_post": Piece(_timber_post(TIMBER)),
        "fen_post": Piece(_timber_post(BOG_WOOD)),
        "crypt_post": Piece(_stone_post(CRYPT_STONE, (DAWN[1], GOLD[0]))),
        "ruin_post": Piece(_stone_post(SANDSTONE, GILT)),
        "snow_fence": Piece(_snowed_fence()),
        "snow_wall": Piece(_wall(3, ICE_STONE, chance, cap=SNOW)),
        "snow_kerb": Piece(_wall(1, ICE_STONE, chance, cap=SNOW)),
        "fir": Piece(_fir()),
        "cairn": Piece(_cairn(chance), 1),
        "icicles": Piece(_icicles(chance), .8),
        "snow_boulder": Piece(rock(1.2, ICE_STONE, chance) + ball(.95, SNOW, 7, 3).faceted().scaled(1, .35, .85).moved(y=.88), 1),
        "ice_lantern": Piece(_ice_lantern()),
        "snow_post": Piece(_timber_post("#5c5c74") + drum(.46, .16, SNOW, 4, .3).moved(y=3.2)),
        "balustrade": Piece(_balustrade()),
        "court_wall": Piece(_arcade((DAWN[1], GOLD[0]))),
        "court_wall_banner": Piece(_arcade("#6c2440") + banner("#8c1c58", 2.1).moved(0, 2.8, .4)),
        "topiary": Piece(_topiary(), .7),
        "court_statue": Piece(_court_statue(), .8),
        "court_column": Piece(_column(MARBLE, 3.4), .7),
        "candelabrum": Piece(_candelabrum(), .5),
        "court_post": Piece(_stone_post(MARBLE, (ROSE[1], GOLD[0]))),
        "cave_post": Piece(_stone_post(CAVE_STONE, (TEAL[1], TEAL[0]))),
    }


def _landmark(mesh):
    piece = Piece(mesh)
    return replace(piece, radius=.75 * piece.spread)


PIECES = _pieces() | {name: _landmark(mesh) for name, mesh in landmarks.meshes().items()}


@dataclass
class Mood:
    """The air of a dungeon. The sky's horizon has the fog's colour, so that the ground seems to have no end."""
    ambient: str
    fog: str
    fog_start: float
    fog_end: float
    zenith: str
    sunlight: str = WHITE  # what gets through of the sun, or of the moon


MOODS = {
    "Day": Mood("#8488a0", "#d8e4dc", 20, 75, "#5c94e0"),
    "Dusk": Mood("#886878", "#d89078", 15, 65, "#3d4a9c"),
    "Mist": Mood("#688088", "#7ca4a0", 13, 52, "#4c7484"),
    "Night": Mood("#4c64a4", "#182858", 9, 46, "#080c24", "#8494b8"),
    "Storm": Mood("#506088", "#38445c", 12, 50, "#181c30"),
    "Snow": Mood("#7c8aa4", "#d4e0ec", 15, 62, "#7ca4d4"),
    "Blizzard": Mood("#74849c", "#b4c4d4", 9, 38, "#6c8098"),
    "Sunset": Mood("#8c7484", "#f4a870", 17, 66, "#6c4088"),
    "Deep": Mood("#7c788c", "#10141f", 14, 40, "#080a12"),
}


@dataclass
class Theme:
    """Floors are light and warm or green, because the monsters are violet. Pieces are given by name, and a name that is
    repeated is chosen more often."""
    mood: str
    floor: tuple  # two colours, which blend in patches
    outside: tuple
    near_border: tuple  # on the camera's side: low enough to see over
    far_border: tuple
    obstacles: tuple
    backdrop: tuple
    lamp: str
    lamplight: str
    gate_post: str
    stone: str  # of stairs and inlays
    specks: tuple  # colours of what is strewn over the floor
    road: str = None
    paved_share: float = 0  # how much of the floor has flagstones
    tuft: str = None  # the colour of the grass that grows on the floor
    indoors: bool = False
    life: str = None  # a template of small animals, which scurry about a heap of barrels


THEMES = {
    "meadow": Theme("Day", ("#6ca050", "#94b05c"), ("#447c48", "#709448"), ("fence",), ("fence",), ("haystack", "oak", "boulder"),
                    ("barley",) * 5 + ("oak", "oak", "maple", "bush", "bush"), "street_lamp", GOLD[2], "meadow_post", FIELD_STONE,
                    ("#fff4dc", "#ffd860", "#f4a0b8", "#68a048", "#68a048"), road="#c8ac7c", tuft="#5c9848"),
    "fen": Theme("Mist", ("#84a068", "#a4ac74"), ("#24586c", "#38807c"), ("stakes",), ("stakes",), ("standing_stone", "dead_tree", "mushrooms"),
                 ("reeds",) * 4 + ("lily_pads",) * 3 + ("willow", "willow", "dead_tree"), "wisp_lantern", DAWN[1], "fen_post",
                 "#a8b098", ("#5c8858", "#5c8858", "#c8d098"), road="#b8a478", tuft="#5c8858"),
    "crypt": Theme("Deep", ("#a89c84", "#94907c"), ("#24242c", "#34323a"), ("crypt_kerb",), ("crypt_wall",) * 3 + ("crypt_wall_banner",),
                   ("crypt_pillar", "tomb", "crypt_pillar", "jars"), ("tomb", "crypt_pillar", "jars", None, None, None), "brazier", DAWN[1],
                   "crypt_post", "#b8ac94", ("#6c6858",), paved_share=1, indoors=True, life="rats"),
    "ruin": Theme("Day", ("#ccbc9c", "#bca888"), ("#6c9c50", "#a0b060"), ("ruin_kerb",), ("ruin_wall", "ruin_wall_mossy", "ruin_wall"),
                  ("ruin_column", "ruin_stump"), ("cypress", "cypress", "bush", "bush", "ruin_stump", "ruin_column", "boulder", None),
                  "brazier", DAWN[2], "ruin_post", "#d4c8ac", ("#88a858", "#a89070"), paved_share=.86),
    "cave": Theme("Deep", ("#a89c7c", "#84a098"), ("#182c3c", "#244450"), ("cave_rubble",), ("cave_cliff",), ("stalagmites", "crystals", "mushrooms"),
                  ("cave_boulder", "cave_boulder", "stalagmites", "stalagmites", "crystals", None), "crystals", TEAL[1],
                  "cave_post", "#98a8a4", ("#6c7c78", "#6c7c78", TEAL[0]), indoors=True),
    "snow": Theme("Snow", ("#d0dce8", "#b8c8d8"), ("#94acc4", "#b8cadc"), ("snow_fence",), ("snow_fence", "snow_fence", "snow_wall"),
                  ("cairn", "fir", "icicles"), ("fir",) * 6 + ("snow_boulder", "snow_boulder", "icicles", None), "ice_lantern", DAWN[1], "snow_post",
                  "#b4c0cc", ("#ffffff", "#ffffff", "#a8c4dc"), road="#b8b4b0", tuft="#94a894"),
    "abbey": Theme("Snow", ("#b4bcc8", "#9ca8b8"), ("#9cb4cc", "#c4d4e4"), ("snow_kerb",), ("snow_wall",), ("cairn", "court_statue"),
                   ("fir", "fir", "fir", "snow_boulder", None), "brazier", DAWN[1], "snow_post", "#c4ccd4", ("#ffffff", "#ffffff"), paved_share=.8),
    "court": Theme("Sunset", ("#d8ccb4", "#bcb09c"), ("#6c7c48", "#8c8c50"), ("balustrade",), ("court_wall", "court_wall", "court_wall_banner"),
                   ("court_statue", "topiary", "court_column"), ("topiary", "topiary", "cypress", "bush", "court_statue", None), "candelabrum",
                   DAWN[2], "court_post", "#ecd8bc", ("#c87c7c", "#c89870"), paved_share=1),
    "garden": Theme("Sunset", ("#94a458", "#a8ac64"), ("#586c3c", "#788444"), ("balustrade",), ("balustrade",), ("topiary", "court_statue", "topiary"),
                    ("topiary", "topiary", "cypress", "cypress", "bush", "bush", "maple"), "candelabrum", DAWN[2], "court_post", "#ecd8bc",
                    ("#f4a0b8", "#dd4447", "#fff4dc"), road="#dcc4a0", tuft="#7c9048"),
}
