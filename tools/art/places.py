"""The sample room, and the pieces of scenery that it shares with the dungeons and the town."""
import random

import numpy as np

from gltf import Node
from mesh import *
from palette import *
from wardrobe import GILT, WOOD, sword

SLATE = "#6c6a9c"
SANDSTONE = "#e2cdac"
TIMBER = "#6a432c"
IRON = "#3a3550"
LAMPLIGHT = "#ffe09a"


def grounded(colour):
    """Darker towards the ground, where less light gets."""
    return mix(colour, INDIGO, .35), colour


def weathered(colour, chance, amount=.12):
    return mix(colour, chance.choice((WHITE, INDIGO, DAWN[1])), chance.uniform(0, amount))


def at_bearing(mesh, degrees, distance):
    """Places something that faces the front so that it faces the middle."""
    return mesh.turned(y=180).moved(z=distance).turned(y=degrees)


def patch(corners, colour):
    """A level piece of ground; its four corners go clockwise, seen from above."""
    a, b, c, d = corners
    return surface([[a, d], [b, c]], colour, closed=False)


def ring(inner, outer, y, colour, sides=32):
    return lathe([(outer, y), (inner, y)], colour, sides)


def sun_inlay(radius, y, colour, rays=12):
    return sunburst(radius, colour, rays).turned(x=-90).scaled(1, .01, 1).moved(y=y)


def banner(colour, height=2):
    cloth = slab([(0, -height), (.45, .35 - height), (.45, 0), (-.45, 0), (-.45, .35 - height)], .04, colour)
    return cloth + box(1.15, .08, .1, GILT) + sunburst(.3, GILT).moved(0, -height * .42, .02)


def rock(size, colour, chance):
    return ball(size, grounded(colour), 5, 3).faceted().scaled(1, .7, .85).turned(y=chance.uniform(0, 360), z=12).moved(y=size * .25)


def crystal_cluster(ramp, chance):
    return join(crystal(.16 + .1 * size, 1.8 * size, (ramp[2], ramp[0])).turned(x=(1 - size) * 60, y=chance.uniform(0, 360)).moved(y=-.2)
                for size in (1, .75, .6, .5, .4))


def barrel():
    staves = lathe([(.3, 0), (.39, .3), (.39, .6), (.3, .9), (0, .88)], grounded("#a8703f")).faceted()
    return staves + drum(.385, .06, IRON).moved(y=.18) + drum(.385, .06, IRON).moved(y=.66)


def crate():
    return (box(.76, .78, .76, grounded("#c08c54")) + box(.12, .8, .12, WOOD).moved(.36, 0, .36).around(4)
            + (box(.8, .1, .1, WOOD) + box(.8, .1, .1, WOOD).moved(y=.71)).moved(z=.36).around(4))


def brazier():
    flames = crystal(.3, 1, (DAWN[2], GOLD[0])) + crystal(.18, .6, (DAWN[1], GOLD[0])).turned(x=18).moved(z=.16).around(3)
    return lathe([(.42, 0), (.16, .25), (.13, .75), (.5, 1.05), (.5, 1.15), (0, 1.05)], grounded(IRON), 6).faceted() + flames.moved(y=1)


def pillar(height):
    return (box(1.2, .4, 1.2, grounded(SLATE)) + drum(.46, height, grounded(mix(SLATE, WHITE, .25)))
            + drum(.52, .14, GILT).moved(y=height - .3) + box(1.15, .3, 1.15, SLATE).moved(y=height))


def masonry(length, courses, chance):
    """A wall along X, of blocks in running bond."""
    blocks = []
    for course in range(courses):
        joints = sorted({-length / 2, length / 2, *np.arange(course % 2 - length / 2, length / 2, 2)})
        for start, end in zip(joints, joints[1:]):
            colour = weathered(mix(INDIGO_LIGHT, SLATE, min(.45 + course / 5, 1)), chance)
            blocks.append(box(end - start - .05, .77, chance.uniform(.8, .95), colour).moved((start + end) / 2, .8 * course))
    return join(blocks) + box(length - .2, .8 * courses - .1, .6, NIGHT)


def lit_by(mesh, lights):
    """Paints pools of light, each (x, z, colour), into the vertex colours."""
    colours = mesh.vertices[:, COLOUR].copy()
    for x, z, colour in lights:
        distances = np.linalg.norm(mesh.vertices[:, POSITION] - (x, 1, z), axis=1)
        colours += np.outer(.38 * np.exp(-(distances / 2.8) ** 2), rgb(colour))
    return mesh.changed(COLOUR, colours.clip(0, 1))


def room():
    """A vault of 24 by 20 metres."""
    chance = random.Random(4)
    floor = join(patch([(x + .04, 0, z + .04), (x + 1.96, 0, z + .04), (x + 1.96, 0, z + 1.96), (x + .04, 0, z + 1.96)],
                       weathered(mix(SLATE, INDIGO_LIGHT, (x * x + z * z) / 300), chance, .1))
                 for x in range(-12, 12, 2) for z in range(-10, 10, 2))
    floor += ring(0, 3.6, .006, "#55528c") + ring(3.3, 3.45, .012, "#c9a460") + sun_inlay(2.6, .014, "#c9a460")
    floor += box(25, .1, 21, INDIGO).moved(y=-.12)

    gate = (slab([(-1.5, 0), (1.5, 0), (1.5, 2.4), (.9, 3.3), (0, 3.6), (-.9, 3.3), (-1.5, 2.4)], .2, "#2a1650")
            + tube([(-1.6, 0, 0), (-1.6, 2.4, 0), (-1, 3.4, 0), (0, 3.8, 0), (1, 3.4, 0), (1.6, 2.4, 0), (1.6, 0, 0)], .3, LAVENDER, 4).faceted()
            + sunburst(.8, PURPLE[1]).moved(0, 1.9, .1))
    scenery = [masonry(26, 5, chance).moved(z=10.5), masonry(26, 1, chance).moved(z=-10.5), at_bearing(gate, 0, 10),
               masonry(20, 3, chance).turned(y=90).moved(12.5).paired()]
    scenery += [pillar(4).moved(x, 0, 9.7).paired() for x in (3.6, 7.8, 11.7)]
    scenery += [pillar(2.6).moved(11.7, 0, z).paired() for z in (3.3, -3.3, -9.7)]
    scenery += [banner("#6a34b0", 2.4).turned(y=180).moved(x, 3.6, 9.95).paired() for x in (5.7, 9.7)]
    scenery += [barrel().moved(-10.8, 0, -6), barrel().moved(-10.2, 0, -6.7), crate().turned(y=20).moved(10.7, 0, -7), crate().moved(-10.9, 0, -7.6)]
    scenery += [rock(chance.uniform(.2, .5), SLATE, chance).moved(side * chance.uniform(10.6, 11.6), 0, chance.uniform(-9, 9))
                for side in (-1, 1) * 6]
    fires, crystals = [(x, z) for x in (-6, 6) for z in (-7.5, 7.5)], [(-10.4, 8.2), (10.4, 8), (11, -.5), (-11, .8)]
    scenery += [brazier().moved(x, 0, z) for x, z in fires] + [crystal_cluster(PURPLE, chance).moved(x, 0, z) for x, z in crystals]
    lights = [(*place, DAWN[1]) for place in fires] + [(*place, PURPLE[1]) for place in crystals]
    return [Node("plane", mesh=lit_by(floor, lights)), Node("other", mesh=lit_by(join(scenery), lights))]


def tree(leaves, chance):
    crown = join(ball(radius, grounded(weathered(leaves, chance)), 6, 4).faceted().turned(y=chance.uniform(0, 60)).moved(*place)
                 for radius, place in ((1.4, (0, 3.1, 0)), (.95, (.95, 2.5, .3)), (.9, (-.9, 2.6, -.3))))
    return (drum(.26, 2.2, grounded(WOOD), 5, .15) + crown).scaled(chance.uniform(.85, 1.2)).turned(y=chance.uniform(0, 360))


def fir(chance):
    green = grounded(weathered("#4c9468", chance, .2))
    return join(drum(2 - .5 * i, 2.6, green, 6, 0).moved(y=.4 + 1.5 * i) for i in range(3)).scaled(chance.uniform(.9, 1.6))


def flowering_bush(chance):
    blossom = chance.choice((ROSE[1], GOLD[0], WHITE, DAWN[1]))
    return rock(.7, weathered("#62ac54", chance), chance) + join(
        crystal(.1, .16, blossom, 3).moved(*bearing(72 * i, .38, chance.uniform(.42, .52))) for i in range(5))


def lamp():
    return (drum(.2, .4, IRON, 6, .08) + drum(.055, 2.5, IRON, 5) + drum(.14, .42, LAMPLIGHT, 4, .24).moved(y=2.5)
            + drum(.34, .28, IRON, 4, 0).moved(y=2.92))


def house(roof, storeys, chance):
    """Half-timbered, with its gable to the front."""
    width, depth, height, pitch = 4.6, 5, 2.3 * storeys + .4, 2.3
    plaster, front = weathered("#fbeed2", chance), depth / 2
    window = (box(.8, .95, .1, TIMBER) + box(.27, .75, .14, LAMPLIGHT).moved(.165, .1).paired()
              + box(.95, .16, .3, WOOD).moved(y=-.16) + box(.85, .12, .22, chance.choice((ROSE[1], RED[1], GREEN[1]))).moved(z=.04))
    parts = [box(width, height, depth, grounded(plaster)), box(width + .16, .6, depth + .16, grounded("#a8a0b0")),
             slab([(-width / 2, height), (width / 2, height), (0, height + pitch)], depth, plaster),
             (box(.24, height, .24, TIMBER).moved(width / 2 - .05, 0, front - .05)).paired(),
             slab([(-.55, 0), (.55, 0), (.55, 1.6), (.3, 1.95), (-.3, 1.95), (-.55, 1.6)], .26, WOOD).moved(z=front),
             ball(.06, GILT, 4, 3).moved(.35, .95, front + .15), window.scaled(.8).moved(0, height + .5, front),
             box(.6, 2.3, .6, grounded("#b0a0a4")).moved(1.2, height + .4, -1)]
    for storey in range(storeys):
        parts += [window.moved(1.4, 1.15 + 2.3 * storey, front).paired(), box(width + .1, .2, depth + .1, TIMBER).moved(y=2.5 + 2.3 * storey),
                  window.turned(y=90).moved(width / 2, 1.15 + 2.3 * storey).paired()]
    for row in range(4):
        tiles = box(1.08, .16, depth + .8, weathered(roof, chance)).turned(z=5).moved(.48 + .92 * row).turned(z=-45)
        parts.append(tiles.moved(y=height + pitch + .06).paired())
    return join(parts)


def stall(cloth, chance):
    awning = join(box(.4, .06, 1.9, CREAM if i % 2 else cloth).moved(.4 * i - 1.2) for i in range(7)).turned(x=16).moved(0, 2.25, .1)
    wares = join(ball(.16, chance.choice((RED, GOLD, GREEN, PURPLE))[1], 5, 3).moved(.33 * i - 1, .98, .3 + .2 * (i % 2)) for i in range(7))
    posts = box(.1, 2.1, .1, WOOD).moved(1.25, 0, .75) + box(.1, 2.45, .1, WOOD).moved(1.25, 0, -.6)
    return awning + wares + posts.paired() + box(2.5, .85, .9, grounded("#c08c54")).moved(z=.35) + barrel().moved(1.85, 0, .3)


def fountain():
    basin = lathe([(2.5, 0), (2.4, .5), (2.55, .5), (2.55, .68), (2.15, .68), (2.15, .3)], grounded(CREAM), 12).faceted()
    bowl = lathe([(.6, .3), (.3, 1.2), (1.05, 1.6), (1.05, 1.72), (.9, 1.72), (.9, 1.6)], grounded(CREAM)).faceted()
    water = ring(0, 2.2, .48, ("#4aa8e0", "#b4ecff"), 12) + ring(0, .92, 1.68, "#8fdcf8", 8)
    jets = tube([(0, 1.68, .9), (0, 1.6, 1.25), (0, 1.15, 1.5), (0, .45, 1.6)], (.05, .06, .05, .07), "#d4f4ff", 4).around(8)
    monument = sunburst(.85, (DAWN[1], GOLD[0]), 12).moved(0, 3.1, .2) + sword().turned(y=-65).turned(z=180).scaled(2).moved(0, 3.5, -.1)
    return basin + bowl + water + jets + monument


def tower(radius, height):
    windows = box(.4, .9, .2, LAMPLIGHT).moved(0, height - 2.2, radius * .93).around(4)
    return (drum(radius, height, grounded(CREAM)) + drum(radius, .7, SANDSTONE, 8, radius * 1.22).moved(y=height - .5) + windows
            + drum(radius * 1.35, radius * 2.4, grounded("#5a6ad0"), 8, 0).moved(y=height + .2)
            + crystal(.16, .9, GILT, 4).moved(y=height + radius * 2.3))


def castle():
    arch = [(-1.4, 0), (1.4, 0), (1.4, 2.6), (.8, 3.5), (0, 3.8), (-.8, 3.5), (-1.4, 2.6)]
    gate = slab(arch, .2, SANDSTONE).scaled(1.22, 1.1, 1) + slab(arch, .3, WOOD) + box(.06, 3.7, .34, TIMBER)
    return join([box(8, 5.6, 2, grounded(CREAM)), gate.moved(z=1), sunburst(.6, GILT).moved(0, 4.85, 1.05),
                 *(box(.6, .6, .5, CREAM).moved(x, 5.6, .75) for x in range(-3, 4)), tower(1.5, 7).moved(4.6, 0, .3).paired(),
                 banner("#3a6fd8", 2.6).moved(2.45, 5, 1.06).paired(), box(7, 8, 5, grounded(CREAM)).moved(z=-7),
                 tower(2.1, 12).moved(z=-7), tower(1.3, 9.5).moved(3.8, 0, -5).paired()])
