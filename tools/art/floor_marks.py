"""What lies on the ground before a landmark: the ford below the mill, the carpet to the throne. It is flat, so that nobody
stumbles over it, and tells one first room from another even where the landmark is out of the picture. Nothing of it is red
or violet, the colours of warnings and monsters."""
import random
from dataclasses import dataclass

from gltf import Node
from mesh import *
from palette import *

START_DEPTH = 5  # how far from its door the party starts
MARK_Y, STEP_Y = -.0165, .0015  # above the paving, and below the figures' feet
STREAM_LENGTH, FOAM_PERIOD, RIPPLE_SECONDS = 56, 6, 3.6
WATER, FEN_WATER = ("#2c6c9c", "#5cb0d4"), ("#2c5c60", "#4c8c84")
PLANK, COBBLE = "#a8845c", "#9ca0a4"


@dataclass
class Site:
    """Places are given from where the party starts: so far ahead, and so far to the right."""
    layout: object

    def __post_init__(self):
        self.ahead = -self.layout.outward(self.layout.entry)
        self.right = np.array((self.ahead[1], -self.ahead[0]))
        self.start = np.add(self.layout.entry, self.ahead * START_DEPTH)

    def at(self, ahead, right=0):
        return self.start + self.ahead * ahead + self.right * right

    def yaw(self):
        return math.degrees(math.atan2(*self.ahead))


@dataclass
class Stream:
    middle: tuple
    along: tuple  # a unit vector
    half_width: float
    colours: tuple = WATER

    def distance(self, point):
        x, z = np.subtract(point, self.middle)
        return abs(x * self.along[1] - z * self.along[0]) - self.half_width


@dataclass
class Pool:
    middle: tuple
    radius: float
    colours: tuple = WATER

    def distance(self, point):
        return np.linalg.norm(np.subtract(point, self.middle)) - self.radius


def _level(mesh, layer):
    """Turned upwards, and laid onto that many others."""
    up = mesh if mesh.vertices[0, NORMAL][1] > 0 else Mesh(mesh.vertices[::-1])
    return up.changed(NORMAL, (0, 1, 0)).moved(y=MARK_Y + layer * STEP_Y)


def _strip(points, half_width, colour, layer=0, chance=None):
    """Along points. With a chance its edges are uneven."""
    points = np.array(points, float)
    across = unit(np.gradient(points, axis=0))[:, ::-1] * (1, -1)
    widths = [half_width * (chance.uniform(.88, 1.12) if chance else 1) for _ in points]
    rows = [[(x, 0, z) for side in (1, -1) for x, z in [point + direction * side * width]] for point, direction, width in zip(points, across, widths)]
    return _level(surface(rows, colour, closed=False), layer)


def _blot(middle, radius, colour, layer=0, chance=None, sides=14):
    rim = [bearing(360 * i / sides, radius * (chance.uniform(.86, 1.1) if chance else 1)) for i in range(sides)]
    return _level(surface([rim, [(0, 0, 0)] * sides], colour).moved(middle[0], 0, middle[1]), layer)


def _tile(middle, width, depth, colour, layer=0, yaw=0):
    x, z = width / 2, depth / 2
    return _level(surface([[(-x, 0, -z), (x, 0, -z)], [(-x, 0, z), (x, 0, z)]], colour, closed=False).turned(y=yaw).moved(middle[0], 0, middle[1]), layer)


def _strewn(middle, radius, colours, chance, count=70, size=.16, layer=2):
    bits = []
    for _ in range(count):
        x, _, z = bearing(chance.uniform(0, 360), radius * math.sqrt(chance.random()))
        bits.append(_blot((middle[0] + x, middle[1] + z), chance.uniform(.6, 1.3) * size, chance.choice(colours), layer, chance, 5))
    return join(bits)


def _rings(middle, colours, radius, layer=0, sides=28):
    """Discs on each other, from the outermost in."""
    return join(_blot(middle, radius * (1 - i / len(colours)), colour, layer + i, sides=sides) for i, colour in enumerate(colours))


def _star(middle, radius, points, colour, layer, inner=.5):
    rim = [bearing(180 * i / points, radius * (inner if i % 2 else 1)) for i in range(2 * points)]
    return _level(surface([rim, [(0, 0, 0)] * len(rim)], colour).moved(middle[0], 0, middle[1]), layer)


def _carpet(site, colour, edge, half_width=1.5):
    """From the door along the way."""
    points = site.layout.way(np.linspace(.04, .97, 24))
    lozenges = join(_star(point, .45, 2, edge, 2, .6) for point in points[1::2])
    return _strip(points, half_width, edge) + _strip(points, half_width - .22, colour, 1) + lozenges


def _around(site, count, radius, mark):
    """Copies of a mark about a place: it is given the place and its bearing."""
    return join(mark(site.at(1.5) + bearing(360 * i / count, radius)[::2], 360 * i / count) for i in range(count))


def _cobbles(site, chance):
    """Laid in arcs, as before a town's gate."""
    stones = [_tile(site.at(1) + bearing(360 * (i + .5 * (row % 2)) / count, .75 * row + .35)[::2], .62, .58, mix(COBBLE, chance.choice(("#c8b894", "#6c7078")), chance.uniform(0, .5)),
                    1, 360 * (i + .5 * (row % 2)) / count) for row in range(1, 6) for count in [round(2 * math.pi * (.75 * row + .35) / .72)] for i in range(count)]
    return _blot(site.at(1), 4.6, "#6c7468", 0, chance) + join(stones)


def _stubble(site, chance):
    """A mown field, with straw that the sheaves have lost."""
    field = _blot(site.at(2), 5.6, "#b8ac5c", 0, chance, 18)
    rows = join(_strip([site.at(2 + reach * end, side) for end in np.linspace(-1, 1, 7)], .17, "#d4bc68", 1, chance)
                for side in np.arange(-4.4, 4.8, .8) for reach in [math.sqrt(24 - side ** 2)])
    return field + rows + _strewn(site.at(2), 5.5, ("#f4dc88", "#c89c3c"), chance, 60, .14)


def _thorns(site, chance):
    def vine(start, side):
        points = [site.at(ahead, side + 1.1 * math.sin(ahead * .9 + start)) for ahead in np.linspace(-4, 9, 26)]
        spikes = join(_star(point + (chance.uniform(-.3, .3), chance.uniform(-.3, .3)), .34, 3, "#d8c8a0", 1, .25) for point in points[::2])
        return _strip(points, .16, "#4c6438", 0, chance) + spikes

    return join(vine(2 * i, side) for i, side in enumerate((-4.4, -2.6, 2.4, 4.2)))


def _boardwalk(site, chance, half_width=1.15):
    points = site.layout.way(np.linspace(.02, .98, 52))
    return join(_tile(point, 2 * half_width * chance.uniform(.92, 1.08), .48, mix(PLANK, chance.choice((WHITE, INK)), chance.uniform(0, .25)), 1, math.degrees(math.atan2(*step)))
                for point, step in zip(points, np.gradient(points, axis=0)))


def _rugs(site, chance):
    rugs = ((0, -2.6, BLUE), (3.3, -2.2, TEAL), (-.6, 2.4, GREEN), (2.8, 2.5, GOLD))
    return join(_tile(site.at(ahead, right), 2.2, 1.5, ramp[2], 0, yaw) + _tile(site.at(ahead, right), 1.9, 1.2, ramp[1], 1, yaw) + _star(site.at(ahead, right), .42, 4, CREAM, 2)
                for ahead, right, ramp in rugs for yaw in [site.yaw() + chance.uniform(-25, 25)])


def _chequer(site, dark, light, count=7, size=1.05):
    return join(_tile(site.at(1.5 + size * (row - count // 2), size * (column - count // 2)), size, size, (dark, light)[(row + column) % 2], 0, site.yaw())
                for row in range(count) for column in range(count))


def _clock_face(site, chance):
    face = _rings(site.at(1.5), (GOLD[2], CREAM), 3.4) + _blot(site.at(1.5), 3, CREAM, 2, sides=28)
    hours = _around(site, 12, 2.6, lambda place, turn: _tile(place, .16, .55, INK, 3, turn))
    return face + hours + _blot(site.at(1.5), .3, GOLD[1], 4)


def _tracks(site, chance):
    runners = join(_strip([site.at(ahead, side + .5 * math.sin(ahead * .5)) for ahead in np.linspace(-4, 12, 20)], .14, "#8ca4c4", 0, chance) for side in (-2.9, -1.8))
    feet = join(_blot(site.at(-3 + .75 * i, 2 + .25 * (-1) ** i + .04 * i * i), .17, "#90a8c8", 0, chance, 7) for i in range(16))
    return runners + feet


def _furs(site, chance):
    """They have fallen from a sledge."""
    return join(_star(site.at(*place), size * chance.uniform(.9, 1.1), 4, colour, layer, .62) for place in ((.4, -2.6), (3.3, -.9), (1.6, 2.6), (-1.5, 1.9))
                for size, colour, layer in ((1.5, "#6c5040", 1), (1.05, "#a8845c", 2)))


def _frozen_pond(site, chance):
    middle = site.at(2)
    cracks = join(_strip([middle + bearing(turn, .3)[::2], middle + bearing(turn + 14, 1.6)[::2], middle + bearing(turn - 5, 3.4)[::2]], .05, WHITE, 2) for turn in range(10, 360, 52))
    return _blot(middle, 4.3, "#e8f4ff", 0, chance) + _blot(middle, 3.9, ("#9cd0f0", "#6cacdc"), 1, chance) + cracks


def _stone_circle(site, chance, stone, light):
    return _around(site, 9, 3.3, lambda place, turn: _blot(place, .85, stone, 0, chance, 7) + _star(place, .5, 4, light, 1, .35))


def _jetty(site, chance):
    return join(_tile(site.at(ahead), .46, 2.4 * chance.uniform(.94, 1.06), mix(PLANK, chance.choice((WHITE, INK)), chance.uniform(0, .25)), 8, site.yaw() + 90)
                for ahead in np.arange(-1.5, 6.6, .52))


# By landmark. The same place has the same mark by day and by night.
MARKS = {
    "gate_tower": _cobbles,
    "barley_wagon": _stubble,
    "chapel_bell": lambda site, chance: _carpet(site, "#3c6c50", GOLD[1]),
    "larkspur": lambda site, chance: _strewn(site.at(2), 5.5, (BLUE[1], ROYAL[0], BLUE[0], "#6cac58"), chance, 230, .19, 1),
    "broken_tower": lambda site, chance: _blot(site.at(1.5), 3.6, "#8c8478", 0, chance) + _strewn(site.at(1.5), 4.4, ("#6c6860", "#e0d0b0", "#a89878"), chance, 80, .3, 1),
    "briars": _thorns,
    "trilithon": lambda site, chance: _stone_circle(site, chance, "#a0aca0", GOLD[0]),
    "waymark": _boardwalk,
    "market_stall": _rugs,
    "great_jar": lambda site, chance: _rings(site.at(1.5), ("#8c7048", "#e8d4a8", "#b89058", "#f0e0c0"), 3.4) + _star(site.at(1.5), 1.5, 8, "#8c7048", 4),
    "witch_lantern": lambda site, chance: _around(site, 11, 3, lambda place, turn: _blot(place, .34, GOLD[1], 0, chance, 8) + _blot(place, .2, GOLD[0], 1, None, 8)),
    "milestone": _tracks,
    "sledge": lambda site, chance: _furs(site, chance) + _tracks(site, chance),
    "frozen_fall": _frozen_pond,
    "wolf_totem": lambda site, chance: (_around(site, 16, 3.1, lambda place, turn: _tile(place, 1.25, .22, "#4c6084", 0, turn))
                                        + _around(site, 3, 1.6, lambda place, turn: _star(place, .8, 3, "#4c6084", 0, .3))),
    "pilgrim_shrine": lambda site, chance: _carpet(site, "#3c6cb0", SILVER[1], 1.2),
    "ice_orchard": lambda site, chance: _strewn(site.at(2), 5.5, (DAWN[1], DAWN[0], GOLD[0], GOLD[1]), chance, 90, .22, 1),
    "bell_wheel": lambda site, chance: (_rings(site.at(1.5), ("#5c6c8c", "#c4d0e0"), 3) + _blot(site.at(1.5), 2.6, "#c4d0e0", 2, sides=28)
                                        + _around(site, 8, 1.4, lambda place, turn: _tile(place, .2, 2.6, "#5c6c8c", 3, turn)) + _blot(site.at(1.5), .5, "#5c6c8c", 4)),
    "belfry": lambda site, chance: _blot(site.at(1.5), 3.5, "#48689c", 0, sides=8) + _star(site.at(1.5), 3.2, 8, "#dce8f8", 1) + _star(site.at(1.5), 1.6, 8, GOLD[1], 2),
    "sunset_gate": lambda site, chance: _carpet(site, TEAL[2], GOLD[1], 1.7),
    "rose_arch": lambda site, chance: _strewn(site.at(2), 5.5, (ROSE[0], WHITE, "#f4a0b8", CREAM), chance, 230, .17, 1),
    "harp": lambda site, chance: _blot(site.at(1.5), 3.5, "#b89c74", 0, sides=10) + _blot(site.at(1.5), 3.2, "#f4e8d0", 1, sides=10) + _star(site.at(1.5), 2.8, 5, "#a8b87c", 2),
    "mask": lambda site, chance: _chequer(site, "#5c5650", "#f0e4d4"),
    "clock": _clock_face,
    "banquet": lambda site, chance: _carpet(site, "#e0bc6c", "#8c5c3c", 1.8),
    "sun_cage": lambda site, chance: _blot(site.at(1.5), 3.3, "#e8d8b8", 0, sides=24) + _star(site.at(1.5), 3.1, 12, GOLD[1], 1) + _blot(site.at(1.5), 1.3, GOLD[0], 2, sides=16),
    "throne": lambda site, chance: _carpet(site, "#7c84a0", GOLD[1], 2),
    "ferry": _jetty,
}
WATERS = {
    "mill": lambda site: [Stream(site.at(3.4), site.right, 1.5)],
    "reed_hut": lambda site: [Pool(site.at(*place), radius, FEN_WATER) for place, radius in (((1.2, -2.6), 1.5), ((3.6, 1.8), 1.9), ((-1.4, 2.6), 1.1))],
    "sunken_arch": lambda site: [Stream(site.at(0, side), site.ahead, 1.8, FEN_WATER) for side in (-4.4, 4.4)],
    "heron_stones": lambda site: [Pool(site.at(2.2, -.4), 3, FEN_WATER)],
    "ferry": lambda site: [Stream(site.at(3.8), site.right, 2.9, FEN_WATER)],
}


def waters(landmark, layout):
    return WATERS[landmark](Site(layout)) if landmark in WATERS else []


def mark(landmark, layout):
    chance = random.Random(landmark or "")
    meshes = []
    for water in waters(landmark, layout):
        bed, (deep, shallow) = mix(water.colours[0], "#d8c8a0", .55), water.colours
        if isinstance(water, Stream):
            points = np.add(water.middle, np.outer(np.linspace(-.5, .5, 40) * STREAM_LENGTH, water.along))
            meshes += [_strip(points, water.half_width + .25, bed, 0, chance), _strip(points, water.half_width, shallow, 1, chance),
                       _strip(points, water.half_width * .6, mix(deep, shallow, .4), 2, chance)]
        else:
            meshes += [_blot(water.middle, water.radius + .25, bed, 0, chance), _blot(water.middle, water.radius, shallow, 1, chance),
                       _blot(water.middle, water.radius * .65, mix(deep, shallow, .4), 2, chance)]
    if landmark in MARKS:
        meshes.append(MARKS[landmark](Site(layout), chance))
    return join(meshes)


def _foam():
    """Streaks along Z that repeat, so that they may jump back by a period."""
    chance = random.Random(5)
    streaks = [(chance.uniform(-.85, .85), FOAM_PERIOD * (i + chance.random()) / 11, chance.uniform(.3, .8)) for i in range(11)]
    streak = _star((0, 0), 1, 2, "#84bcd8", 0, .045)
    return join(streak.scaled(1, 1, length).moved(x, 0, z + FOAM_PERIOD * i) for i in range(-4, 5) for x, z, length in streaks)


def _ripple():
    return _level(lathe([(1, 0), (.965, 0)], "#8cc4bc", 18), 0)


MODELS = {"Scene/Kit/foam": [Node("Foam", mesh=_foam())], "Scene/Kit/ripples": [Node(f"Ripple{i}", mesh=_ripple()) for i in range(2)]}
TEXTS = {
    "Scene/Kit/foam.tree": "foam from=Scene/Kit/foam\n  + ClipPlayer clips=Scene/Kit/foam_flows",
    "Scene/Kit/foam_flows.clip": f"foam_flows wrap=loop\n  Foam\n    + position 0=0,0,0 4.5=0,0,{FOAM_PERIOD}",
    "Scene/Kit/ripples.tree": "ripples from=Scene/Kit/ripples\n  + ClipPlayer clips=Scene/Kit/ripples_spread",
    # The second begins when the first is half way.
    "Scene/Kit/ripples_spread.clip": f"""ripples_spread wrap=loop
  Ripple0
    + scale 0=0.05,1,0.05 {RIPPLE_SECONDS}=1,1,1
  Ripple1
    + scale 0=0.5,1,0.5 {RIPPLE_SECONDS / 2}=1,1,1 {RIPPLE_SECONDS / 2 + .01}=0.05,1,0.05 {RIPPLE_SECONDS}=0.5,1,0.5""",
}
