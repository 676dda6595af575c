"""Wings and chests, and the clips that move chests and doors."""
import numpy as np

from gltf import Clip, Node, rotation_track
from mesh import *
from motions import FRAMES_PER_SECOND
from places import IRON, grounded
from wardrobe import GILT

LID_OPEN_DEGREES = -110
BARS_SUNK = -3.1


def wings(ramp, feather_width):
    """They grow from the origin, which belongs between the shoulder blades."""
    def feather(length, colours):
        return plate([(0, 0), (feather_width, length * .65), (0, length), (-feather_width, length * .65)], .02, colours)

    fan = join(feather(length, colours).turned(z=-48 - 19 * i).moved(.36 - .07 * i, .26 - .055 * i, depth)
               for i in range(6) for length, colours, depth in ((.95 - .09 * i, (ramp[1], ramp[0]), 0), (.5 - .04 * i, ramp[1:], -.025)))
    arm = tube([(0, 0, 0), (.2, .2, 0), (.42, .32, 0)], (.04, .05, 0), ramp[2], 5)
    return [Node("Wings", mesh=(fan + arm).turned(y=24).paired())]


def chest(colour, trim, size):
    def vault(radius, length, paint):
        return slab([(radius * np.cos(a), radius * np.sin(a) * .8) for a in np.linspace(0, np.pi, 6)], length, paint).turned(y=90)

    base = (box(1, .45, .64, grounded(colour)) + box(.12, .46, .68, trim).moved(.36).paired() + box(.58, .47, .5, GILT).moved(y=.005)
            + sunburst(.12, trim).moved(0, .34, .33))
    lid = (vault(.32, 1, colour) + vault(.345, .12, trim).moved(.36).paired()).moved(z=.32)
    return [Node("Chest", mesh=base.scaled(size), children=[Node("Lid", (0, .45 * size, -.32 * size), mesh=lid.scaled(size))])]


def _eased(seconds, first, last):
    times = np.linspace(0, seconds, round(seconds * FRAMES_PER_SECOND) + 1)
    shares = times / seconds
    return times, first + (last - first) * shares * shares * (3 - 2 * shares)


def _chest_clip(name, seconds, first_degrees, last_degrees):
    times, angles = _eased(seconds, first_degrees, last_degrees)
    tracks = {("Lid", "rotation"): rotation_track([rotation(x=angle) for angle in angles])}
    return [Node("Chest", children=[Node("Lid")])], Clip(name, times, tracks)


def _chest_arrival():
    """It falls from the sky, and bounces once."""
    times = np.linspace(0, 1.1, round(1.1 * FRAMES_PER_SECOND) + 1)
    heights = np.where(times < .7, 9 * (1 - (times / .7) ** 2), 10 * (times - .7) * (1.1 - times))
    return [Node("Chest")], Clip("chest_arrives", times, {("Chest", "translation"): np.outer(heights, (0, 1, 0))})


def _door_clip(name, seconds, first_height, last_height):
    times, heights = _eased(seconds, first_height, last_height)
    return [Node("door")], Clip(name, times, {("door", "translation"): np.outer(heights, (0, 1, 0))})


def _portal_clip(name, seconds, first_size, last_size, still_seconds=0):
    times, sizes = _eased(seconds, first_size, last_size)
    times, sizes = np.append(times, seconds + still_seconds + .01), np.append(sizes, last_size)
    return [Node("Light")], Clip(name, times, {("Light", "scale"): np.outer(sizes, (1, 1, 1))})


# Each is (the nodes that it moves, the clip).
CLIPS = [
    _chest_clip("chest_closed", .5, 0, 0),
    _chest_clip("chest_opening", .8, 0, LID_OPEN_DEGREES),
    _chest_clip("chest_open", .5, LID_OPEN_DEGREES, LID_OPEN_DEGREES),
    _chest_arrival(),
    _door_clip("door_closed", .5, 0, 0),
    _door_clip("door_opening", 1, 0, BARS_SUNK),
    _door_clip("door_open", .5, BARS_SUNK, BARS_SUNK),
    _door_clip("door_closing", .5, BARS_SUNK, 0),
    _portal_clip("portal_closed", .5, .01, .01),
    _portal_clip("portal_opening", .9, .01, 1, still_seconds=1),  # a way is free a second before its clip ends
    _portal_clip("portal_open", .5, 1, 1),
    _portal_clip("portal_closing", .3, 1, .01),
]

# Each is (colour, trim, size).
CHESTS = {
    "Model/treasure_chest/ID_treasure_chest01": ("#c03c3c", GILT, 1.4),
    "Model/treasure_chest/ID_treasure_chest01_small": ("#f0b63a", "#fff4cc", .9),
    "Model/treasure_chest/ID_treasure_chest02_small": ("#b4c0d4", "#f4f8ff", .9),
    "Model/treasure_chest/ID_treasure_chest03_small": ("#e4683c", "#ffd8c0", .9),
    "Model/treasure_chest/ID_treasure_chest04_small": ("#8c6038", IRON, .9),
}

MODELS = {
    "Model/Wing_Dawn": wings(("#ffffff", "#fff0c8", GILT), .1),
    "Model/Wing_Ember": wings(("#ffe070", "#f56a2c", "#b8281c"), .09),
    "Model/Wing_Frost": wings(("#f0fcff", "#7cc8f8", "#3c78d0"), .06),
    **{name: chest(*look) for name, look in CHESTS.items()},
}
