"""What lies and stands about in a battle's rooms: drops, buff items, things to break, traps, towers and the chests' templates."""
from functools import partial

import numpy as np

import gltf
from effect_parts import lines_of, quad, settings, steady, within
from effects import aura
from gltf import Node
from mesh import *
from palette import BLUE, DAWN, GOLD, GRADES, GREEN, PURPLE, RED, SILVER, TEAL
from places import IRON, SANDSTONE, SLATE, TIMBER, barrel, crate, grounded
from props import CHESTS
from wardrobe import GILT

QUALITIES = ("white", "green", "blue", "purple", "gold", "red")
LEATHER = "#a8703f"
STEEL = (SILVER[2], SILVER[0])
# Of each side: its stone, and its light.
SIDES = {"Dawn": (SANDSTONE, DAWN, "PcCamp"), "Gloam": (SLATE, PURPLE, "EnemyCamp")}
# Keep it equal to the towers' AtkRange in ObjectTable.
TOWER_RANGE = 7
FRAGMENT = "+ RigidBody isKinematic drag=0.3 angularDrag=1.5"


def template(path, *lines, source=None):
    head = f"{path.rpartition('/')[2]} from={source or path}"
    return f"{path}.tree", "\n".join(["# Made by tools/art/furnishings.py.", head, *("  " + line for line in lines)]) + "\n"


# Drops. The part "Arc" is what their clip throws up.

def coin(tilt=0):
    return drum(.17, .05, (GOLD[2], "#f0b428")).turned(x=tilt)


DROP_SHAPES = {
    "bag": (lathe([(0, 0), (.24, .03), (.32, .22), (.24, .42), (.09, .52), (.18, .66), (0, .6)], grounded("#c89458"))
            + hoop(.1, .04, RED[1], 6).moved(y=.52)),
    "head": (lathe([(.27, 0), (.28, .25), (.2, .45), (0, .54)], STEEL) + hoop(.28, .035, GILT, 8).moved(y=.22)
             + box(.3, .07, .1, IRON).moved(0, .1, .24) + plate([(0, 0), (.2, .12), (.05, .3), (-.25, .1)], .05, RED[1]).turned(y=90).moved(y=.48)),
    "armor": (lathe([(.2, 0), (.19, .18), (.3, .46), (.12, .6), (0, .55)], STEEL).scaled(1, 1, .7) + ball(.14, GILT, 6, 3).moved(.32, .48).paired()
              + drum(.215, .07, LEATHER).scaled(1, 1, .75).moved(y=.1)),
    "shoe": (drum(.11, .44, grounded(LEATHER), 6) + box(.2, .15, .36, grounded(LEATHER)).moved(z=.1)
             + drum(.14, .1, GILT, 6).moved(y=.4)).moved(.15).paired(),
    "hand": hoop(.22, .06, "#f0b428").turned(x=90).moved(y=.28) + crystal(.13, .24, (TEAL[1], TEAL[0])).moved(y=.48),
    "sword01": (plate([(0, 0), (.08, .14), (.08, .66), (-.08, .66), (-.08, .14)], .035, STEEL) + box(.38, .07, .09, GILT).moved(y=.65)
                + drum(.04, .2, LEATHER, 5).moved(y=.7) + ball(.06, GILT, 5, 3).moved(y=.93)).turned(z=16),
    "gold03": join([coin().moved(0, .05 * i, -.08) for i in range(5)] + [coin().moved(.27, .05 * i, .1) for i in range(3)]
                   + [coin().moved(-.27, 0, .06), coin(40).moved(-.05, .1, .2)]),
    "gold05": crystal(.16, .52, (RED[1], RED[0])) + crystal(.11, .34, (RED[2], RED[0])).turned(x=35).moved(z=.1).around(3),
}


def toss_clip(name, landing, bounce):
    """A parabola that ends after `landing` seconds, with a somersault; and then a small one."""
    def arc(start, seconds, height, steps):
        return [f"{start + seconds * i / steps:.3g}=0,{4 * height * i / steps * (1 - i / steps):.3g},0" for i in range(1, steps + 1)]

    keys = ["0=0,0,0", *arc(0, landing, 2.2, 10), *(arc(landing, bounce, .25, 4) if bounce else ())]
    return f"Model/drop/{name}.clip", f"{name} wrap=once\n  + position {' '.join(keys)}\n  Shape\n    + angles 0=0,0,0 {landing}=360,0,0\n"


def halo(colour, glitter=0):
    return lines_of(quad("Ring", colour, 1.25, (0, -.04, 0)) + (aura("Star", colour, glitter, .2, speed=1.6, on_top=False) if glitter else []))


def drops():
    yield toss_clip("Toss", .7, .3)
    yield toss_clip("TossPile", .7, 0)
    for shape, mesh in DROP_SHAPES.items():
        path, is_pile = f"Model/drop/ID_drop_{shape}", shape.startswith("gold")
        yield f"{path}.glb", [Node("Arc", children=[Node("Shape", (0, .3, 0), mesh=mesh.scaled(1.25).moved(y=-.4))]), Node("drop_name", (0, 1, 0))]
        yield template(path, "Arc", f"  + ClipPlayer clips=Model/drop/Toss{'Pile' * is_pile}")
        if is_pile:
            yield template(f"{path}_gold", source=path)
            continue
        for grade, (quality, colours) in enumerate(zip(QUALITIES, GRADES)):
            yield template(f"{path}_{quality}", *halo(colours[1], 2 * grade * (grade > 1)), source=path)
    # Gold that is found again in a room.
    yield template("Model/drop/ID_drop_gold03_gold_loop", source="Model/drop/ID_drop_gold03_gold")

    chevron = slab([(0, 0), (.14, 0), (.4, .3), (.26, .3)], .1, TEAL[1:None:-1])
    arrows = join((chevron + chevron.scaled(1, -1, 1).moved(y=.6)).moved(x) for x in (-.36, -.04)).moved(y=.2)
    sword = DROP_SHAPES["sword01"].turned(z=164).moved(y=1).changed(COLOUR, (1, .45, .3))
    ward = plate([(0, 0), (.34, .3), (.34, .72), (0, .86), (-.34, .72), (-.34, .3)], .12, BLUE[1]) + ball(.13, GILT, 6, 3).moved(y=.5)
    wings = (plate([(0, .1), (.12, .5), (.62, .95), (.5, .5), (.3, .2)], .07, SILVER[0]) + ball(.12, TEAL[1], 6, 3).moved(y=.3)).paired()
    for name, emblem, colour in (("buff_power", sword, RED[1]), ("buff_haste", arrows, TEAL[1]),
                                 ("blessing_might", sword, GOLD[1]), ("blessing_ward", ward, GOLD[1]), ("blessing_wings", wings, GOLD[1])):
        path = f"Model/drop/{name}"
        yield f"{path}.glb", [Node("Emblem", (0, .45, 0), mesh=emblem.scaled(1.3))]
        yield template(path, "Emblem", "  + sfx_rotateThis rotationSpeedX=0 rotationSpeedY=120",
                       *lines_of(quad("Ring", colour, 2) + aura("Star", colour, 5, .25, speed=1.2, on_top=False)))


# Things to break. Each direct part with a body is a fragment.

def wedges(mesh, count, top):
    """Cuts a hollow thing into wedges about its axis, and what lies above `top`."""
    triangles = mesh.vertices.reshape(-1, 3, COLUMNS)
    x, y, z = triangles[:, :, POSITION].mean(axis=1).T
    numbers = np.where(y > top, count, np.round(np.arctan2(x, z) / (2 * np.pi) * count).astype(int) % count)
    return [Mesh(triangles[numbers == number].reshape(-1, COLUMNS)).two_sided() for number in np.unique(numbers)]


def breakable(name, pieces, size, fields, glow=()):
    path, nodes, lines = f"Model/Dobject/{name}", [], []
    for number, piece in enumerate(pieces):
        least, most = piece.vertices[:, POSITION].min(axis=0), piece.vertices[:, POSITION].max(axis=0)
        middle = (least + most) / 2
        nodes.append(Node(f"Piece{number}", tuple(middle), mesh=piece.moved(*-middle)))
        lines += [f"Piece{number}", "  + BoxCollider" + settings(size=tuple(map(float, np.maximum((most - least) * .8, .08)))), "  " + FRAGMENT]
    # The glow lies below a fragment, so that it is none itself.
    lines += ["Piece0", *("  " + line for line in lines_of(within("Glow", glow, at=tuple(-np.array(nodes[0].translation) * (-1, 1, 1)))))] if glow else []
    yield f"{path}.glb", nodes
    yield template(path, "+ BoxCollider" + settings(center=(0, size[1] / 2, 0), size=size), f"+ DObjectController {fields}", *lines)


def breakables():
    yield from breakable("Barrel", wedges(barrel().scaled(1.15), 4, .98), (.75, 1., .75), "defaultShapeType=Box monsterID=1 SFXFileName=hit_blunt")
    yield from breakable("Crate", wedges(crate().scaled(1.1), 4, .84), (.85, .9, .85), "defaultShapeType=Box monsterID=2 SFXFileName=hit_blunt")
    for name, light, picture in (("Vessel", GREEN, "Plus"), ("Vessel_Mana", BLUE, "Drop"), ("Vessel_Ultra", GOLD, "Star")):
        urn = (lathe([(.24, 0), (.44, .35), (.46, .62), (.24, .95), (.34, 1.1)], grounded("#efe4cc")).faceted()
               + drum(.47, .14, light[1]).moved(y=.46) + drum(.3, .02, light[0]).moved(y=1.05))
        yield from breakable(name, wedges(urn, 4, 1), (.8, 1.1, .8), "defaultShapeType=Box monsterID=1 SFXFileName=hit_nature",
                             steady(picture, light[1], .55, (0, 1.5, 0)) + aura("Star", light[1], 3, .2, speed=1, on_top=False))
    for number, (side, (stone, light, camp)) in enumerate(SIDES.items()):
        block = box(1.75, .5, 1.75, grounded(stone)).moved(.88, 0, .88)
        horn = tube([(1.35, .5, 1.35), (1.45, 1.7, 1.45), (1.05, 3, 1.05)], (.36, .28, 0), grounded(stone), 5).faceted() + drum(.42, .16, GILT, 5).moved(1.37, .7, 1.37)
        pieces = [drum(1, .6, grounded(IRON)).moved(y=.5) + hoop(1, .1, GILT).moved(y=1.1), *(part.turned(y=90 * i) for part in (block, horn) for i in range(4)),
                  crystal(.85, 3, (light[2], light[0]), 6).moved(y=1.1)]
        yield from breakable(f"Nexus_{side}", pieces, (3.4, 4., 3.4),
                             f"defaultShapeType=Box camp={camp} monsterID={100003 + number} SFXFileName=sfx_bom_self DelayExplode=0.3 IsHeavyStone")


# Traps and towers. Their takes are in Table/Bsc/PropTakes.json: the spikes are out when the blow lands.

CLIPS = {
    "trap_strike": "length=2\n  Spikes\n    + position 0=0,-0.75,0 0.1=0,-0.6,0 0.75=0,-0.6,0 0.85=0,0,0 1.4=0,0,0 1.9=0,-0.75,0",
    "snare_springs": "length=2.6\n  Left\n    + angles 0=0,0,0 0.1=0,0,-12 0.75=0,0,-16 0.85=0,0,-82 1.7=0,0,-82 2.3=0,0,0\n"
                     "  Right\n    + angles 0=0,0,0 0.1=0,0,12 0.75=0,0,16 0.85=0,0,82 1.7=0,0,82 2.3=0,0,0",
    "tower_shot": "length=1.5\n  Crystal\n    + scale 0=1 0.45=1.35 0.55=0.8 0.9=1",
    "tower_rise": "length=1.2\n  Masonry\n    + position 0=0,-3.4,0 0.9=0,0,0 ease=out\n  Crystal\n    + scale 0=0.01 0.8=0.01 1.05=1.25 1.2=1",
    "tower_cracks": "length=0.6\n  Masonry\n    + angles 0=0,0,0 0.1=0,0,5 0.25=3,0,-4 0.4=0,0,6 0.6=2,0,4\n  Fire\n    + active 0=true",
    "tower_burning": "length=1\n  Masonry\n    + angles 0=2,0,4\n  Fire\n    + active 0=true",
    "tower_falls": "length=1.6\n  Masonry\n    + position 0=0,0,0 1.6=0,-2.5,0 ease=in\n    + angles 0=2,0,4 1.6=8,0,16\n  Crystal\n    + scale 0=1 0.15=1.5 0.4=0.01",
    "tower_ruined": "length=1\n  Masonry\n    + position 0=0,-2.5,0\n    + angles 0=8,0,16\n  Crystal\n    + scale 0=0.01",
}


def landmarks(height):
    """Where blows, effects and the bar find a fighter."""
    return [Node("T_GP"), Node("Hips", (0, height / 3, 0), children=[Node("Spine", (0, height / 6, 0))]), Node("TopPos", (0, height, 0))]


def traps():
    for name, text in CLIPS.items():
        yield f"Model/animation/{name}.clip", f"{name} {text}\n"

    def in_rows(part):
        return part + part.moved(z=.42).around(5) + part.moved(z=.84).around(9, 20)

    grate = drum(1.2, .07, RED[2], 10) + drum(1.08, .09, SLATE, 10) + in_rows(drum(.14, .1, IRON, 5))
    yield "Model/Trap/Trap_Spikes.glb", [Node("Grate", mesh=grate), Node("Spikes", (0, -.75, 0), mesh=in_rows(drum(.12, .85, STEEL, 4, 0))), *landmarks(1)]
    yield template("Model/Trap/Trap_Spikes", "+ CapsuleCollider isTrigger center=0,0.5,0 radius=0.3 height=1", "+ BoxCollider isTrigger size=2.2,2,2.2",
                   "+ TrapInterface monsterID=3 camp=EnemyCamp eAttackMode=Auto delayTime=1 perTime=3")

    # Its jaws lie open, with the teeth up, and close about whoever has stepped between them.
    def jaw(side):
        teeth = [drum(.09, .34, STEEL, 4, 0).moved(side * np.sin(angle), .06, np.cos(angle)) for angle in np.linspace(.35, np.pi - .35, 6)]
        links = [box(.46, .09, .14, IRON).turned(y=side * np.degrees(angle)).moved(side * np.sin(angle), 0, np.cos(angle)) for angle in np.linspace(.2, np.pi - .2, 7)]
        return join(teeth + links)

    plate_ = drum(.5, .08, RED[2], 8) + drum(.34, .11, PURPLE[1], 8)
    yield "Model/Trap/Trap_Snare.glb", [Node("Plate", mesh=plate_), Node("Left", mesh=jaw(1)), Node("Right", mesh=jaw(-1)), *landmarks(1)]
    yield template("Model/Trap/Trap_Snare", "+ CapsuleCollider isTrigger center=0,0.5,0 radius=0.3 height=1", "+ BoxCollider isTrigger size=1.8,2,1.8",
                   "+ TrapInterface monsterID=8 camp=EnemyCamp eAttackMode=Trigger")

    for number, (side, (stone, light, camp)) in enumerate(SIDES.items()):
        masonry = (lathe([(1.2, 0), (1.15, .5), (.85, .6), (.7, 2.6), (1, 2.9), (1, 3.15), (0, 3.1)], grounded(stone)).faceted()
                   + box(.42, .35, .22, stone).moved(0, 3.15, .8).around(6) + drum(.8, .14, GILT).moved(y=2.3) + drum(.68, .08, light[2]).moved(y=3.1)
                   + plate([(0, 0), (.28, .25), (.28, 1.2), (-.28, 1.2), (-.28, .25)], .04, light[1]).moved(0, 1.05, .8).around(4))
        gun = crystal(.42, 1.3, (light[2], light[0])).moved(y=-.55) + drum(.16, .6, GILT, 4, 0).turned(x=90).moved(z=.3)
        path = f"Model/Trap/Tower_{side}"
        # The battle flashes what has bones, so the masonry hangs on one.
        yield f"{path}.glb", [Node("Tower", mesh=masonry, joints={"Masonry": (0, 0, 0)}), Node("Masonry"), *landmarks(4.8),
                              Node("Dummy012", (0, 3.9, 0), children=[Node("Crystal", mesh=gun), Node("bom", (0, 0, .8))])]
        yield template(path, "+ CapsuleCollider isTrigger center=0,2,0 radius=0.8 height=4", f"+ BoxCollider isTrigger size={2 * TOWER_RANGE},4,{2 * TOWER_RANGE}",
                       f"+ TrapInterface monsterID={100001 + number} camp={camp} eAttackMode=Trigger canBeAttack",
                       *lines_of(within("AttackRange", quad("Ring", "#ff383090", 2 * TOWER_RANGE / .93), off=True)
                                 + within("Fire", aura("Fire", DAWN[1], 8, .9, speed=1.4, on_top=False), at=(0, 2.6, 0), off=True)))

    # The crystals are white: the battle tints them. Its colours lie beyond what can be seen, as the two sides are seldom
    # far apart, and the stone must show who leads.
    crystals = (crystal(.55, 2.4, (SILVER[2], SILVER[0])).moved(y=.2)
                + crystal(.26, 1.1, (SILVER[2], SILVER[1])).turned(x=24).moved(0, .2, .5).around(4))
    yield "Model/Mine/Rune_Stone.glb", [Node("Base", mesh=drum(1, .3, grounded(SLATE), 6)), Node("Crystals", mesh=crystals)]
    yield template("Model/Mine/Rune_Stone", "+ BoxCollider center=0,1.2,0 size=2.2,2.4,2.2", "+ RuneSetting monsterID=100005 conversionRate=100",
                   "Crystals", "  + MineColorControlM Blue=-0.3,0.55,2 White=1.7,1.7,1.7 Red=1.9,-0.2,-0.2")


def chests():
    for name, (_, _, size) in CHESTS.items():
        yield template(name, "+ BoxCollider" + settings(center=(0, .35 * size, 0), size=(size, .7 * size, .7 * size)))


def _write(made, path):
    if isinstance(made, str):
        path.write_text(made)
    else:
        gltf.write(path, made)


def outputs():
    for family in (drops, breakables, traps, chests):
        for path, made in family():
            yield path, partial(_write, made)
