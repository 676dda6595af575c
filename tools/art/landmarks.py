"""What the first room of a stage is known by: the mill at the ford, the broken tower. Each stands on the floor, and a
passage is left beside it. They are pieces of scenery like the others, and a dungeon names them behind an @.

Each is built to be seen from -X and -Z, where the camera looks from. `meshes` mirrors them, as the game mirrors every model that it loads.
"""
import random

from mesh import *
from palette import *
from places import IRON, LAMPLIGHT, SANDSTONE, SLATE, TIMBER, banner, barrel, brazier, flowering_bush, grounded, house, ring, rock, weathered
from wardrobe import GILT, WOOD

ROOF, WATER = ("#b04a38", "#d8744c"), ("#2c6c9c", "#8cd4ec")
GLOAM = (PURPLE[0], PURPLE[1])


def _beam(start, end, radius, colour=WOOD):
    return tube([start, end], radius, grounded(colour), 4).faceted()


def _battlements(radius, count, colour):
    return box(.5, .5, .4, colour).moved(z=radius).around(count)


def _gate_tower():
    walls = drum(1.7, 4, grounded(SANDSTONE), 8, 1.5) + drum(1.75, .5, SANDSTONE, 8).moved(y=4)
    banners = join(banner("#3a6fd8", 2.2).moved(0, 3.7, 1.62).turned(y=angle) for angle in (135, 225, 315))
    return (
        walls
        + _battlements(1.5, 8, SANDSTONE).moved(y=4.5)
        + banners
        + drum(.06, 1.8, IRON, 4).moved(y=4.5)
        + sunburst(.45, GILT).turned(y=225).moved(y=6.3)
    )


def _wheel(radius):
    rims = join(hoop(radius, .1, WOOD, 12).turned(x=90).moved(z=z) for z in (-.3, .3))
    spoke = box(.12, radius, .1, WOOD) + box(.5, .1, .75, TIMBER).moved(y=radius - .05)
    return rims + join(spoke.turned(z=30 * i) for i in range(12)) + drum(.16, 1, IRON, 6).turned(x=90).moved(z=-.5)


def _mill():
    house = box(2.5, 1.1, 2.3, grounded("#a8a8a0")) + box(2.3, 1.9, 2.1, grounded(CREAM)).moved(y=1.1)
    frame = join(box(.16, 1.9, .16, TIMBER).moved(x, 1.1, z) for x in (-1.15, 1.15) for z in (-1.05, 1.05))
    roof = slab([(-1.7, 0), (1.7, 0), (0, 1.7)], 2.7, ROOF).moved(y=3)
    # The wheel turns on the side that the camera sees.
    return (
        house + frame + roof + _wheel(1.5).turned(y=90).moved(-1.6, 1.3) + ring(0, 1.3, .02, WATER[1], 8).scaled(.6, 1, 1.2).moved(-1.7)
    )


def _barley_wagon(chance):
    body = box(1.5, .16, 2.7, WOOD).moved(y=.75) + join(
        box(.1, .55, 2.7, TIMBER).turned(z=8 * side).moved(side * .78, .8) for side in (-1, 1)
    )
    wheels = join(
        (hoop(.55, .08, TIMBER, 10) + box(1, .07, .1, WOOD).moved(y=-.04).around(3)).turned(z=90).moved(side * .95, .6, z)
        for side in (-1, 1)
        for z in (-.85, .85)
    )
    sheaf = drum(.3, .95, ("#c89838", "#f4d878"), 6, .42) + drum(.24, .12, "#b06c38", 6).moved(y=.4)
    load = join(
        sheaf.turned(x=80, y=chance.uniform(-20, 20)).moved(x, 1.15 + .4 * (abs(x) < .2), z - .4)
        for x in (-.45, 0, .45)
        for z in (-.9, 0, .8)
    )
    scarecrow = (
        box(.12, 2.5, .12, WOOD)
        + box(1.7, .1, .1, WOOD).moved(y=1.75)
        + drum(.32, .9, ("#7c4c38", "#b46c48"), 6, .22).moved(y=1.05)
        + ball(.27, "#f0d898", 6, 4).faceted().moved(y=2.3)
        + drum(.52, .08, "#8c6434", 8).moved(y=2.45)
        + drum(.3, .42, "#8c6434", 6, .1).moved(y=2.5)
    )
    return body + wheels + load + scarecrow.turned(y=225).moved(1.3, 0, 1.4)


def _chapel_bell():
    bell = lathe([(.95, 0), (.82, .2), (.6, .9), (.48, 1.3), (0, 1.5)], BRONZE[::-1][:2], 10)
    frame = join(_beam((side * 1.35, 0, z), (side * 1.05, 3.5, 0), .13, "#584838") for side in (-1, 1) for z in (-.8, .8))
    steps = box(3.2, .22, 2.4, "#a89c84") + box(2.6, .22, 1.9, "#b8ac94").moved(y=.22)
    return (
        steps + frame + _beam((-1.4, 3.4, 0), (1.4, 3.4, 0), .16, "#584838") + (bell + drum(.1, .5, IRON, 5).moved(y=1.4)).moved(y=1.5)
    )


def _larkspur(chance):
    mound = lathe([(1.9, -.1), (1.5, .45), (.8, .85), (0, 1)], ("#4c8848", "#7cb458"), 9).faceted()

    def spike():
        bearing_, distance = chance.uniform(0, 360), 1.6 * math.sqrt(chance.random())
        colour = chance.choice((BLUE, ROYAL, PURPLE))
        tall = chance.uniform(.9, 1.6)
        flower = drum(.04, tall, "#4c8848", 3) + crystal(.2, tall * .75, (colour[1], colour[0]), 4).moved(y=tall * .4)
        return flower.turned(x=chance.uniform(-9, 9)).moved(*bearing(bearing_, distance, .95 - .28 * distance**2))

    return mound + join(spike() for _ in range(26))


def _broken_tower(chance):
    stone, blocks = SANDSTONE, []
    for course in range(9):
        for i in range(10):
            # The side towards the camera has fallen.
            if course < 3 + 5.5 * abs(math.sin(math.radians(18 * i + 20))) + chance.uniform(-.6, .6):
                blocks.append(
                    box(1.02, .56, .5, weathered(mix(stone, INDIGO, max(0, .24 - .05 * course)), chance))
                    .moved(0, .58 * course, 1.5)
                    .turned(y=36 * (i + .5 * (course % 2)) + 45)
                )
    rubble = join(
        box(.6, .4, .5, weathered(stone, chance))
        .turned(x=chance.uniform(-20, 20), y=chance.uniform(0, 90))
        .moved(*bearing(225 + 24 * i, 2))
        for i in range(-2, 3)
    )
    return join(blocks) + rubble + _beam((-.5, 2, -.5), (.9, 3.4, .9), .12)


def _briars(chance):
    def vine(start, lean):
        points = [
            (1.5 * math.cos(math.radians(a)), 3.1 * math.sin(math.radians(a)) ** .8, lean * math.sin(math.radians(2 * a)))
            for a in range(start, 181 - start, 15)
        ]
        thorns = join(
            crystal(.09, .5, (PURPLE[2], ROSE[0]), 3).turned(z=chance.uniform(0, 360), y=chance.uniform(0, 360)).moved(*point)
            for point in points[1:-1]
        )
        return tube(points, (*np.linspace(.26, .14, len(points)),), ("#4c3448", "#7c5468"), 5).faceted() + thorns

    roses = join(
        ball(.2, (RED[2], RED[1]), 5, 3)
        .faceted()
        .moved(*bearing(chance.uniform(0, 360), chance.uniform(.9, 1.5), chance.uniform(.3, 1.2)))
        for _ in range(9)
    )
    return (
        vine(0, .5)
        + vine(0, -.6).turned(y=28)
        + vine(0, .3).turned(y=-35)
        + flowering_bush(chance).scaled(1.1).moved(1.3)
        + flowering_bush(chance).moved(-1.3)
        + roses
    )


def _trilithon():
    stone = ("#68746c", "#b0b8a8")
    uprights = join(drum(.62, 3.1, stone, 5, .48).turned(z=-3 * side).moved(1.15 * side) for side in (-1, 1))
    rune = sunburst(.42, (DAWN[1], GOLD[0]), 6)
    return (
        uprights
        + box(3.5, .65, .95, stone[::-1]).turned(z=2).moved(y=3)
        + rune.moved(0, 3.35, .52)
        + rune.turned(y=180).moved(0, 3.35, -.52)
        + drum(1, .25, stone, 7)
    )


def _boat(colour):
    hull = [
        (x, y, z)
        for x, y, z in (
            (0, .95, 2),
            (.55, .75, 1.2),
            (.72, .62, 0),
            (.55, .72, -1.2),
            (0, .9, -1.8),
            (-.55, .72, -1.2),
            (-.72, .62, 0),
            (-.55, .75, 1.2),
        )
    ]
    keel = [(x * .45, .05, z * .8) for x, _, z in hull]
    inside = [(x * .84, y - .1, z * .9) for x, y, z in hull]
    floor = [(x * .4, .2, z * .75) for x, _, z in hull]
    return (
        surface([keel, hull, hull, inside, floor], colour).two_sided().faceted()
        + box(1.1, .07, .3, WOOD).moved(0, .55, .4)
        + box(1.1, .07, .3, WOOD).moved(0, .55, -.7)
    )


def _lantern(colour, size=1):
    return (
        drum(.3, .08, IRON, 6) + drum(.24, .6, (colour[1], LAMPLIGHT), 6).moved(y=.08) + drum(.34, .3, IRON, 6, .05).moved(y=.68)
    ).scaled(size)


def _waymark(chance):
    post = box(.2, 3, .2, grounded("#7c6450"))
    boards = join(
        slab([(0, -.2), (1.1, -.2), (1.4, 0), (1.1, .2), (0, .2)], .08, "#c8a878").turned(z=tilt, y=turn).moved(0, y)
        for y, tilt, turn in ((2.6, 4, 20), (2.1, -6, 160), (1.6, 3, -50))
    )
    return post + boards + _boat("#6c5844").turned(z=62, y=30).moved(.9, .35, -.3) + rock(.5, "#5f8c58", chance).moved(-.7, 0, .5)


def _reed_hut(chance):
    stilts = join(_beam((x, 0, z), (x * .85, 1.3, z * .85), .11, "#5c5248") for x in (-1.1, 1.1) for z in (-1.1, 1.1))
    wall = lathe([(1.15, 1.3), (1.25, 2.3)], ("#8c7844", "#c8b068"), 8).faceted() + drum(1.45, .15, "#6c5844", 8).moved(y=1.2)
    roof = lathe([(1.75, 2.1), (1.2, 2.9), (0, 4.1)], ("#9c8448", "#e0c878"), 9).faceted()
    door = slab([(-.35, 0), (.35, 0), (.35, .8), (-.35, .8)], .1, "#382c28").moved(0, 1.35, 1.22).turned(y=225)
    ladder = join(box(.6, .07, .08, WOOD).moved(0, .2 + .28 * i, 1.75 - .12 * i) for i in range(4)).turned(y=225)
    return stilts + wall + roof + door + ladder + _lantern(DAWN, .8).moved(*bearing(190, 1.4, 1.5))


def _sunken_arch(chance):
    stone = "#88948c"
    blocks = [box(.7, .8, 1.5, weathered(stone, chance)).moved(y=1.9).turned(z=angle) for angle in range(-80, 45, 17)]
    arch = join(blocks).moved(y=.15)
    fallen = join(
        box(.7, .6, 1.2, weathered(stone, chance))
        .turned(x=chance.uniform(-15, 15), z=chance.uniform(-20, 20), y=25 * i)
        .moved(-1.1 - .3 * i, 0, i - .8)
        for i in range(3)
    )
    return (
        arch
        + fallen
        + box(1, 2.2, 1.7, grounded(stone)).moved(1.95)
        + ring(0, 1.7, .02, "#3c7c84", 9)
        + lathe([(.3, 2.6), (0, 3.1)], "#7cac68", 5).moved(1.9)
    )


def _market_stall():
    posts = join(box(.12, 2.5, .12, WOOD).moved(x, 0, z) for x in (-1.3, 1.3) for z in (-.8, .8))
    cloth = join(
        slab([(-.26, 0), (.26, 0), (.26, 2), (-.26, 2)], .06, colour).turned(x=-72).moved(-1.3 + .52 * i, 2.9, .95)
        for i, colour in enumerate((PURPLE[1], CREAM, PURPLE[1], CREAM, PURPLE[1], CREAM))
    )
    counter = box(2.7, .9, .7, grounded("#8c6848")).moved(z=.55) + box(2.9, .1, .9, "#b08c5c").moved(0, .9, .55)
    wares = join(
        (ball(.17, (colour[1], colour[0]), 6, 4)).moved(-1 + .4 * i, 1.15, .55)
        for i, colour in enumerate((RED, TEAL, GOLD, PURPLE, TEAL, DAWN))
    )
    lights = join(_lantern(colour, .75).moved(x, 1.95, 1) for x, colour in ((-1, TEAL), (0, DAWN), (1, TEAL)))
    return (posts + cloth + counter + wares + lights).turned(y=225)


def _heron():
    body = ball(.42, ("#8c98a0", "#dce4e8"), 7, 5).faceted().scaled(.7, .75, 1.25).turned(x=-18).moved(y=1.5)
    neck = tube([(0, 1.7, .4), (0, 2.1, .6), (0, 2.5, .35), (0, 2.75, .5)], (.14, .09, .08, .1), "#dce4e8", 5).faceted()
    beak = drum(.08, .6, GOLD[1], 4, 0).turned(x=96).moved(0, 2.75, .55)
    return (
        body
        + neck
        + beak
        + _beam((.08, 0, 0), (.08, 1.3, 0), .05, "#9c8c60")
        + _beam((-.08, .6, .3), (-.08, 1.3, 0), .05, "#9c8c60")
    )


def _heron_stones(chance):
    stones = join(
        drum(.6, tall, (mix("#5f8c58", INK, .2), "#b0b8a8"), 5, .4).turned(z=lean, y=turn).moved(*bearing(turn, 1.25))
        for tall, lean, turn in ((2.2, 5, 30), (1.5, -6, 150), (1.1, 4, 270))
    )
    return stones + _heron().scaled(.95).turned(y=200).moved(*bearing(30, 1.15, 2.1)) + ring(.2, 1.6, .02, "#7ca488", 9)


def _ferry():
    boat = _boat("#2c2838").scaled(1.35, 1.5, 1.25)
    mast = _beam((0, .5, -1.6), (0, 3.6, -1.9), .09, "#3c3448") + _beam((0, 3.4, -1.9), (0, 3.3, -.9), .06, "#3c3448")
    ferryman = drum(.42, 1.5, (INK, "#4c4468"), 6, .2).moved(0, .7, .9) + ball(.26, "#4c4468", 6, 4).faceted().moved(0, 2.3, .9)
    return (boat + mast + _lantern(TEAL, 1.1).moved(0, 2.3, -.9) + ferryman + _beam((.5, 0, 1.2), (.4, 3, .8), .05, "#5c5248")).turned(
        y=120
    ) + ring(0, 1.9, .02, "#24485c", 9)


def _great_jar(chance):
    profile = [(.6, 0), (1.35, 1.1), (1.3, 1.9), (.65, 2.7), (.6, 2.95), (.85, 3.2), (.5, 3.15)]
    bands = join(hoop(radius, .07, GILT, 10).moved(y=y) for radius, y in ((1.39, 1.2), (1.22, 2.05)))
    small = join(
        lathe([(.2, 0), (.42, .45), (.18, .85), (.26, 1), (0, .95)], grounded(weathered("#c87c48", chance, .25)), 6)
        .faceted()
        .moved(*bearing(a, 1.75))
        for a in (185, 220, 262)
    )
    return (
        lathe(profile, ("#7c4030", "#d88850"), 10).faceted()
        + bands
        + join(sunburst(.5, GILT).moved(0, 1.55, 1.35).turned(y=a) for a in (135, 225, 315))
        + small
    )


def _witch_lantern():
    bark = grounded("#5c5060")
    trunk = tube(
        [(.9, -.1, .5), (1, 1.4, .4), (.6, 2.9, .2), (-.1, 3.9, 0), (-.8, 4.1, -.1), (-1.1, 3.7, -.1)],
        (.5, .33, .26, .2, .14, .05),
        bark,
        6,
    ).faceted()
    twigs = join(
        tube([start, end], (.11, 0), bark, 4).faceted()
        for start, end in (((.6, 2.9, .2), (1.7, 4, .4)), ((0, 3.8, 0), (.3, 5, .3)), ((.95, 1.5, .4), (1.9, 2.3, 0)))
    )
    return (
        trunk
        + twigs
        + _lantern((PURPLE[0], PURPLE[1]), 1.9).moved(-1.05, 1.6, -.1)
        + drum(.03, .7, IRON, 3).moved(-1.05, 3.3, -.1)
        + _lantern(DAWN, .6).moved(1.9, 1.75, 0)
    )


def _dew_spring(chance):
    stone = "#4f6c7c"
    basin = join(rock(.65, weathered(stone, chance), chance).moved(*bearing(a, 1.5)) for a in range(0, 360, 40))
    back = rock(1.5, stone, chance).scaled(1, 1.9, 1).moved(.9, 0, .9)
    falls = join(
        tube([(.2, 2.2, .2), (0, 1.6, 0), (-.1, .2, -.1)], (.12, .16, .25), ("#dcf8ff", "#8cd4ec"), 5).moved(.25 * i, 0, -.25 * i)
        for i in (-1, 0, 1)
    )
    drops = join(crystal(.12, .34, (BLUE[1], WHITE), 5).moved(*bearing(50 * i, 1.2, .5 + .25 * (i % 3))) for i in range(7))
    return basin + back + falls + drops + ring(0, 1.5, .3, "#6cc4e4", 10)


def _great_crystal(chance):
    def shard(radius, tall, lean, turn):
        return crystal(radius, tall, (TEAL[2], chance.choice((TEAL[0], BLUE[0], ROSE[0]))), 6).turned(x=lean, y=turn).moved(y=-.3)

    return (
        shard(.75, 5, 4, 0)
        + join(shard(chance.uniform(.3, .55), chance.uniform(2, 3.6), chance.uniform(20, 42), 51 * i) for i in range(7))
        + rock(1, "#4f6c7c", chance)
    )


def _gold_heap(chance):
    heap = lathe([(1.9, -.1), (1.45, .5), (.7, 1.15), (0, 1.45)], (GOLD[2], GOLD[1]), 11).faceted()
    coins = join(
        drum(.16, .05, GOLD[0], 6)
        .turned(x=chance.uniform(0, 50), y=chance.uniform(0, 360))
        .moved(*bearing(turn, distance, 1.5 - .42 * distance**1.6))
        for turn, distance in ((chance.uniform(0, 360), 1.75 * math.sqrt(chance.random())) for _ in range(55))
    )
    gems = join(
        crystal(.17, .4, (ramp[1], ramp[0]), 5).turned(x=30, y=70 * i).moved(*bearing(70 * i, 1.1, .8))
        for i, ramp in enumerate((RED, BLUE, GREEN, PURPLE, TEAL))
    )
    crown = (drum(.34, .22, GILT, 8) + crystal(.1, .3, GILT, 4).moved(0, .15, .32).around(6)).turned(x=12).moved(y=1.4)
    return heap + coins + gems + crown + barrel().turned(z=75).moved(-1.5, .4, .9)


def _camp():
    tent = slab([(-1.3, 0), (1.3, 0), (0, 2.1)], 2.2, ("#b08c5c", CREAM)).turned(y=45).moved(.6, 0, .6) + slab(
        [(-.45, 0), (.45, 0), (0, 1.3)], .1, INK
    ).moved(z=-1.12).turned(y=45).moved(.6, 0, .6)
    return (
        tent
        + brazier().scaled(.8).moved(-1.3, 0, -.3)
        + banner("#3a6fd8", 1.6).turned(y=225).moved(-.6, 3, 1.5)
        + _beam((-.6, 0, 1.55), (-.6, 3.3, 1.55), .07)
    )


def _war_machine():
    wheels = join(
        (hoop(.55, .12, TIMBER, 10) + box(1, .08, .14, WOOD).moved(y=-.04).around(3)).turned(z=90).moved(side * 1, .6, z)
        for side in (-1, 1)
        for z in (-.9, .9)
    )
    frame = box(1.6, .25, 2.8, grounded(WOOD)).moved(y=.6) + join(
        _beam((side * .7, .8, -.6), (side * .7, 2.3, .1), .12) + _beam((side * .7, .8, .8), (side * .7, 2.3, .1), .12)
        for side in (-1, 1)
    )
    arm = (
        _beam((0, 1, -1.5), (0, 3.6, 1.3), .13, TIMBER)
        + lathe([(.1, 0), (.5, .35)], IRON, 7).two_sided().moved(0, 3.6, 1.3)
        + ball(.4, (DAWN[2], DAWN[0]), 6, 4).faceted().moved(0, 4, 1.3)
    )
    return wheels + frame + _beam((-.9, 2.25, .1), (.9, 2.25, .1), .12, IRON) + arm + box(.8, .7, .7, SLATE).moved(0, .6, -1.5)


def _obelisk():
    runes = join(
        sunburst(.26, GLOAM, 4).moved(0, 1.3 + .85 * i, .68 - .1 * i).turned(y=45 + 90 * side) for i in range(3) for side in range(4)
    )
    return (
        box(2.6, .35, 2.6, grounded(SLATE))
        + box(2, .35, 2, SLATE).moved(y=.35)
        + drum(1, 3.8, (INDIGO, SLATE), 4, .6).turned(y=0).moved(y=.7)
        + drum(.6, .8, GOLD[1], 4, 0).moved(y=4.5)
        + runes.turned(y=45)
    )


def _oath_statues():
    def knight(colour):
        return (
            drum(.42, 1.4, ("#9c947c", colour), 6, .3)
            + ball(.28, colour, 6, 4).faceted().moved(y=1.7)
            + drum(.36, .5, colour, 6, .5).moved(y=1)
            + box(.09, 1.7, .05, SILVER[1]).moved(.45, .2, .35)
        )

    return (
        box(3, .45, 1.7, grounded(SANDSTONE))
        + knight("#d8ccac").turned(y=20).moved(-.75, .45)
        + knight("#c8bca4").turned(y=-20).moved(.75, .45)
        + sunburst(.55, GILT).moved(0, 2.9, 0)
        + _beam((0, .45, -.2), (0, 2.7, -.1), .06, GILT)
    ).turned(y=225)


def _hunters_butts():
    def target(lean):
        rings = join(
            drum(radius, .06, colour, 12).moved(y=.1 + .02 * i)
            for i, (radius, colour) in enumerate(((.75, CREAM), (.5, RED[1]), (.25, GOLD[1])))
        )
        face = (drum(.85, .12, "#c8a058", 12) + rings).turned(x=80).moved(y=1.5)
        arrows = join(
            (drum(.025, .7, WOOD, 3) + crystal(.09, .2, GREEN[1], 3).moved(y=.6))
            .turned(x=75, z=8 * i)
            .moved(.14 * i, 1.5 + .1 * i, .2)
            for i in (-2, 0, 1)
        )
        return (face + arrows + join(_beam((x, 0, z), (0, 2.2, -.15), .07) for x, z in ((-.6, .1), (.6, .1), (0, -.9)))).turned(
            y=225 + lean
        )

    return target(12).moved(-.9, 0, .7) + target(-14).scaled(.85).moved(1, 0, -.7) + barrel().scaled(.8).moved(1.1, 0, 1.2)


SNOW, ICE = "#f4f8ff", ("#78b8e8", WHITE)


def _milestone(chance):
    sun = sunburst(.4, DAWN[1]).moved(0, 1.9, .5).turned(y=225)
    return (drum(.75, 2.6, grounded("#8ca0b8"), 6, .5) + ball(.55, SNOW, 7, 3).faceted().scaled(1, .45, 1).moved(y=2.6) + sun
            + join(rock(.5, "#8ca0b8", chance).moved(*bearing(70 * i, 1.1)) for i in range(5)))


def _sledge():
    runners = join(tube([(x, .12, -1.7), (x, .08, 1.2), (x, .5, 1.9)], .07, WOOD, 4).faceted() for x in (-.6, .6))
    deck = box(1.4, .1, 2.8, grounded("#a8703f")).moved(0, .4, -.1) + join(box(.08, .4, .08, WOOD).moved(x, .08, z) for x in (-.6, .6) for z in (-1.2, 0, 1))
    load = box(1, .8, .9, "#8c5c3c").moved(0, .5, -.9) + barrel().scaled(.85).moved(.1, .5, .2) + box(1.06, .12, .96, SNOW).moved(0, 1.3, -.9)
    fire = brazier().scaled(.7).moved(1.5, 0, -.6)
    return (runners + deck + load).turned(y=100) + fire + _beam((-1.2, 0, -1.1), (-1.2, 2.6, -1.1), .06) + banner("#c4303a", 1.3).turned(y=225).moved(-1.2, 2.5, -1.1)


def _frozen_fall(chance):
    cliff = rock(1.7, "#7c90a8", chance).scaled(1, 2.2, 1).moved(.8, 0, .8)
    falls = join(tube([(.5, 3.4, .5), (-.1, 2.6, -.1), (-.35, 1.2, -.35), (-.5, 0, -.5)], (.2, .28, .3, .4), ICE, 5).faceted().moved(.42 * i, 0, -.42 * i)
                 for i in (-1.3, -.4, .5, 1.4))
    return cliff + falls + join(crystal(.16, 1.1, ICE, 4).moved(*bearing(225 + 24 * i, 1.7, 0)) for i in range(-3, 4))


def _wolf_totem():
    def head(y, size, colour):
        jaw = ball(.5, colour, 6, 4).faceted().scaled(1, .9, 1) + box(.42, .3, .6, colour).moved(0, -.2, .45)
        ears = (drum(.16, .5, colour, 3, 0).turned(z=-14).moved(.28, .3)).paired()
        eyes = ball(.08, GOLD[0], 4, 3).moved(.2, .08, .44).paired()
        return (jaw + ears + eyes + box(.5, .05, .5, WHITE).moved(0, -.25, .5)).scaled(size).moved(y=y)

    return (drum(.42, 3.2, grounded("#6c4c3c"), 6, .34) + head(1.1, 1.05, "#9ca8b8") + head(2.2, .95, "#5c6478") + head(3.2, .85, "#dce4ec")).turned(y=225) + drum(
        .9, .2, SNOW, 8, .6)


def _pilgrim_shrine():
    roof = slab([(-1.35, 0), (1.35, 0), (0, 1.1)], 1.7, ("#5c6c8c", SNOW)).moved(y=2.3)
    posts = join(box(.18, 2.3, .18, "#7c4c38").moved(x, 0, z) for x in (-1, 1) for z in (-.6, .6))
    candles = join(drum(.07, .3 + .1 * (i % 3), CREAM, 5).moved(-.7 + .23 * i, .9, .35) + crystal(.06, .2, (DAWN[1], GOLD[0]), 4).moved(-.7 + .23 * i, 1.2 + .1 * (i % 3), .35)
                   for i in range(7))
    return (box(2.6, .3, 1.9, "#8ca0b8") + box(1.9, .6, 1, "#a8b4c4").moved(y=.3) + posts + roof + candles + sunburst(.45, GILT).moved(0, 1.8, .1)).turned(y=225)


def _ice_orchard(chance):
    bark = grounded("#8c9cb8")
    trunk = tube([(0, -.1, 0), (.1, 1.2, 0), (-.1, 2.2, .1), (0, 3, 0)], (.4, .26, .18, 0), bark, 6).faceted()
    boughs = [(bearing(72 * i, 1.5, 2.4 + .3 * (i % 2)), 1.2 + .2 * i) for i in range(5)]
    limbs = join(tube([(0, low, 0), end * (.6, .9, .6), end], (.14, .1, .03), bark, 4).faceted() for end, low in boughs)
    fruit = join((ball(.24, (ramp[1], ramp[0]), 6, 4).faceted() + ball(.29, ("#a8d8f8", WHITE), 5, 3).faceted().scaled(1, .5, 1).moved(y=.12)).moved(*(end * share - (0, .35, 0)))
                 for (end, _), ramp in zip(boughs, (DAWN, GOLD, ROSE, DAWN, GOLD)) for share in (.62, 1))
    return trunk + limbs + fruit + lathe([(1.5, 0), (.8, .2), (0, .25)], SNOW, 8).faceted()


def _bell_wheel():
    wheel = hoop(1.4, .1, TIMBER, 12).turned(x=90) + join(box(.1, 1.4, .1, WOOD).turned(z=45 * i) for i in range(8))
    frame = join(_beam((x, 0, z), (0, 2, z), .12, "#5c5c74") for x in (-1.1, 1.1) for z in (-.45, .45))
    rope = tube([(1.4, 2, 0), (1.5, 1, 0), (1.7, .1, .2)], .05, "#d8c090", 4)
    return (frame + wheel.moved(y=2) + drum(.12, 1.2, IRON, 6).turned(x=90).moved(0, 2, -.6) + rope + box(2.8, .15, 1.6, SNOW)).turned(y=205)


def _belfry():
    legs = join(box(.4, 3, .4, grounded("#8c9cb8")).moved(x, 0, z) for x in (-.95, .95) for z in (-.95, .95))
    bell = lathe([(.85, 0), (.72, .2), (.5, .8), (.4, 1.1), (0, 1.25)], ("#3c6c9c", "#c4e4f8"), 9).faceted()
    return (box(2.6, .3, 2.6, "#a8b4c4") + legs + bell.moved(y=1.6) + box(2.4, .25, 2.4, "#8c9cb8").moved(y=3) + drum(1.75, 1.8, ("#5c6c8c", SNOW), 4, 0).moved(y=3.25)
            + join(crystal(.1, .8, ICE, 4).turned(x=180).moved(x, 3, z) for x in (-.6, 0, .6) for z in (-1.1, 1.1))).turned(y=12)


def _sunset_gate():
    pillars = join(drum(.45, 3.2, grounded("#e4ccb0"), 7, .38).moved(x) + ball(.45, GILT, 6, 4).faceted().moved(x, 3.5) for x in (-1.35, 1.35))
    sun = join(sunburst(radius, colour, 9).moved(0, 1.5, -.1 + .08 * i) for i, (radius, colour) in enumerate(((1.25, RED[1]), (1, DAWN[1]), (.7, GOLD[0]))))
    return (pillars + sun + box(3.4, .2, 1, "#d8c0a4") + box(2.4, .16, .2, GILT).moved(y=.2)).turned(y=225)


def _rose_arch(chance):
    arch = [(1.4 * math.cos(math.radians(a)), 3 * math.sin(math.radians(a)) ** .7, 0) for a in range(0, 181, 15)]
    hedge = tube(arch, .38, ("#3c5c34", "#6c9c4c"), 6).faceted()
    roses = join(ball(.19, (ramp[2], ramp[1]), 5, 3).faceted().moved(*np.add(chance.choice(arch), [chance.uniform(-.4, .4) for _ in range(3)]))
                 for ramp in (RED, ROSE, ROSE, RED) * 7)
    return (hedge + roses + flowering_bush(chance).moved(1.4, 0, .5) + flowering_bush(chance).moved(-1.4, 0, .5)).turned(y=225)


def _harp():
    frame = tube([(-1, .3, 0), (-1.1, 3.1, 0), (-.5, 3.5, 0), (.4, 3, 0), (1.2, 3.1, 0), (1.1, 2.4, 0), (-.6, .3, 0), (-1, .3, 0)], .16, grounded(GILT), 5).faceted()
    strings = join(tube([(-.85 + .3 * i, .55 + .38 * i, 0), (-.85 + .3 * i, 3.1, 0)], .025, WHITE, 3) for i in range(6))
    stools = join(drum(.32, .5, ("#6c2440", RED[1]), 7).moved(*bearing(a, 1.5)) for a in (0, 60, -60))
    return (frame + strings + box(1.4, .3, .9, "#6c3c30") + stools).turned(y=225)


def _mask():
    faces = slab([(-1.1, 1.2), (-.6, .35), (0, 0), (.6, .35), (1.1, 1.2), (1.2, 2.4), (0, 2.9), (-1.2, 2.4)], .5, (CREAM, WHITE))
    eyes = (slab([(.2, 1.7), (.75, 1.6), (.85, 2), (.3, 1.95)], .6, INK) + drum(.07, .5, GILT, 4, 0).turned(x=90).moved(.5, 1.3, .2)).paired()
    mouth = slab([(-.45, .85), (0, .62), (.45, .85), (0, .75)], .6, RED[2])
    plumes = join(crystal(.2, 1.5, (ramp[2], ramp[0]), 4).turned(z=18 * i).moved(0, 2.6) for i, ramp in zip(range(-3, 4), (ROSE, PURPLE, GOLD, ROSE, GOLD, PURPLE, ROSE)))
    return (box(1.6, .7, 1, grounded("#e4ccb0")) + (faces + eyes + mouth + plumes).moved(y=.6)).turned(y=225)


def _clock():
    face = drum(1.05, .3, (CREAM, WHITE), 14).turned(x=90) + hoop(1.1, .14, GILT, 14).turned(x=90).moved(z=.2)
    hours = join(box(.08, .22, .06, INK).moved(0, .72, .32).turned(z=30 * i) for i in range(12))
    case = box(1.9, 4, .9, grounded("#6c3c30")) + box(2.2, .3, 1.2, GILT).moved(y=4) + drum(1.3, .7, "#6c3c30", 4, .3).moved(y=4.3)
    pendulum = box(.06, 1, .06, GILT).moved(.2, .7, .5) + drum(.25, .1, GOLD[0], 10).turned(x=90).moved(.25, .7, .5)
    return (case + (face + hours).moved(0, 2.9, .35) + pendulum).turned(y=225)


def _banquet():
    table = box(1.5, .12, 3.3, CREAM).moved(y=.95) + box(1.54, .5, 3.34, ("#8c1c3c", RED[1])).moved(y=.5) + join(box(.16, .5, .16, WOOD).moved(x, 0, z) for x in (-.5, .5) for z in (-1.4, 1.4))
    dishes = join(drum(.22, .05, GILT, 8).moved(x, 1.07, z) + ball(.14, (ramp[1], ramp[0]), 5, 3).faceted().moved(x, 1.2, z)
                  for x in (-.45, .45) for z, ramp in ((-1.2, RED), (-.4, GREEN), (.4, GOLD), (1.2, ROSE)))
    candles = join(drum(.05, .5, CREAM, 4).moved(0, 1.07, z) + crystal(.07, .2, (DAWN[1], GOLD[0]), 4).moved(0, 1.57, z) for z in (-.8, 0, .8))
    chairs = join((box(.5, .1, .5, WOOD).moved(y=.5) + box(.1, 1.3, .5, ("#6c2440", ROSE[1])).moved(.25) + box(.45, .5, .45, WOOD)).moved(1.2, 0, z).turned(y=turn)
                  for z in (-.9, .3) for turn in (0, 180))
    return (table + dishes + candles + chairs).turned(y=40)


def _sun_cage():
    bars = join(tube([(1.1, .4, 0), (1.25, 1.6, 0), (.9, 2.7, 0), (0, 3.3, 0)], .05, GILT, 4).turned(y=30 * i) for i in range(12))
    sun = ball(.6, (DAWN[1], GOLD[0]), 9, 6).moved(y=1.7) + join(crystal(.12, .6, GOLD[0], 4).moved(y=.6).turned(z=45 * i).moved(y=1.7) for i in range(8)).turned(y=225)
    return drum(1.45, .4, grounded("#e4ccb0"), 12) + bars + hoop(1.2, .08, GILT, 12).moved(y=1.6) + sun + hoop(.2, .05, GILT, 8).turned(x=90).moved(y=3.5)


def _throne():
    seat = box(1.5, .8, 1.2, grounded("#4a1c68")) + box(1.3, .15, 1, ROSE[2]).moved(y=.8)
    back = slab([(-.8, 0), (.8, 0), (.9, 2.2), (0, 3.4), (-.9, 2.2)], .3, ("#2e2648", "#6a34b0")).moved(0, .8, -.5) + sunburst(.6, GILT).moved(0, 3, -.32)
    arms = (box(.25, .6, 1.1, GILT).moved(.75, .8) + ball(.2, GOLD[0], 6, 4).faceted().moved(.75, 1.5, .5)).paired()
    steps = box(3.2, .25, 2.6, "#d8c0a4") + box(2.4, .25, 2, "#e4ccb0").moved(y=.25)
    return (steps + (seat + back + arms).moved(y=.5)).turned(y=225)


def _inn(chance):
    """Its door stands open."""
    arch = [(-.5, 0), (.5, 0), (.5, 1.6), (.3, 1.9), (-.3, 1.9), (-.5, 1.6)]
    door = slab(arch, .3, LAMPLIGHT).moved(z=2.55) + slab(arch, .1, WOOD).moved(.5).turned(y=-115).moved(.55, 0, 2.75)
    sign = _beam((-1.8, 2.9, 2.5), (-1.8, 2.9, 3.4), .07) + box(.1, .7, .7, grounded(WOOD)).moved(-1.8, 2.05, 3) + box(.16, .36, .3, GILT).moved(-1.8, 2.2, 3)
    return (house("#f4f8ff", 1, chance) + door + sign).scaled(.64).turned(y=225)


def meshes():
    chance = random.Random(23)
    built = {
        "gate_tower": _gate_tower(), "barley_wagon": _barley_wagon(chance), "chapel_bell": _chapel_bell(), "mill": _mill(),
        "larkspur": _larkspur(chance), "broken_tower": _broken_tower(chance), "briars": _briars(chance), "trilithon": _trilithon(),
        "waymark": _waymark(chance), "reed_hut": _reed_hut(chance), "sunken_arch": _sunken_arch(chance), "market_stall": _market_stall(),
        "heron_stones": _heron_stones(chance), "ferry": _ferry(), "great_jar": _great_jar(chance), "witch_lantern": _witch_lantern(),
        "dew_spring": _dew_spring(chance), "great_crystal": _great_crystal(chance), "gold_heap": _gold_heap(chance), "camp": _camp(),
        "war_machine": _war_machine(), "obelisk": _obelisk(), "oath_statues": _oath_statues(), "hunters_butts": _hunters_butts(),
        "milestone": _milestone(chance), "sledge": _sledge(), "frozen_fall": _frozen_fall(chance), "wolf_totem": _wolf_totem(),
        "pilgrim_shrine": _pilgrim_shrine(), "ice_orchard": _ice_orchard(chance), "bell_wheel": _bell_wheel(), "belfry": _belfry(),
        "sunset_gate": _sunset_gate(), "rose_arch": _rose_arch(chance), "harp": _harp(), "mask": _mask(), "clock": _clock(),
        "banquet": _banquet(), "sun_cage": _sun_cage(), "throne": _throne(), "inn": _inn(chance),
    }
    return {name: mesh.mirrored() for name, mesh in built.items()}
