"""The town: its ground, where its buildings stand, and the files that say so. See docs/lobby.md.

Places are (x, z) as the player sees them: x to the right, z away from the camera. A heading of 0 faces the camera.
"""
import random
from functools import partial

import gltf
from mesh import *
from palette import *
from places import castle, fir, flowering_bush, grounded, house, lamp, patch, ring, sun_inlay, tree, weathered
from room_models import numbers
from town.buildings import *

HALF_WIDTH, SOUTH, NORTH = 26, -9, 8
# The camera's yaw is 45 degrees less the room's. With this angle it looks straight along the room's z.
ROOM_ANGLE = 45

# By LobbyCharacterType: the building, its doorstep and its heading.
PLOTS = {
    7: (siege_camp, -22, 7, 0), 6: (arena, -15, 7, 0), 15: (altar, -8.2, 7, 0), 2: (gate, 0, 6.6, 0),
    8: (guild_hall, 8.2, 7, 0), 1: (endless_tower, 15, 7, 0), 3: (cave, 22, 7, 0),
    10: (black_market, -15, -4.5, 0), 5: (smithy, -7.5, -5.8, 0), 17: (singing_fountain, 0, -6, 0),
    9: (market, 7.5, -5.8, 0), 16: (kitchen, 15, -4.5, 0), 14: (podium, 3.8, 1.3, 0),
    13: (caravan, -22.5, .5, 30), 12: (grove, -22.5, -6.5, 30), 11: (pyramid, 22.5, -.5, -30), 4: (sky_harbour, 22.5, -7.5, -30),
}


def paving(chance):
    stones = [box(2 * HALF_WIDTH + 1, .02, NORTH - SOUTH + 4, "#a08c84").moved(0, -.04, (NORTH + SOUTH + 3) / 2)]
    for row, z in enumerate(np.arange(SOUTH, NORTH + 2, 1.2)):
        for x in np.arange(-HALF_WIDTH - .8 * (row % 2), HALF_WIDTH, 1.6):
            left, right = max(x, -HALF_WIDTH) + .04, min(x + 1.6, HALF_WIDTH) - .04
            colour = weathered("#bc9884" if row in (0, 10, 11) else "#c8b89c", chance, .12)
            stones.append(patch([(left, 0, z + .04), (left, 0, z + 1.16), (right, 0, z + 1.16), (right, 0, z + .04)][::-1], colour))
    sun = ring(0, 2.5, .01, "#a87c70", 24) + ring(2.1, 2.25, .015, "#d8bc80", 24) + sun_inlay(1.8, .02, "#d8bc80")
    return join(stones) + sun.moved(z=2.6)


def harbour(chance):
    """The quay along the near side, low enough to see over."""
    quay = box(2 * HALF_WIDTH + 30, 1.3, .7, grounded("#b8a8a4")).moved(0, -.95, SOUTH - .4)
    posts = join(box(.55, .7, .8, grounded(CREAM)).moved(x, 0, SOUTH - .4) for x in range(-HALF_WIDTH, HALF_WIDTH + 1, 4))
    water = box(110, .1, 20, ("#3c88c8", "#58b0e0")).moved(0, -.9, SOUTH - 10.5)
    boat = (lathe([(.3, -.2), (.75, .35), (.62, .35), (.3, .05), (0, .05)], grounded("#a8703f")).faceted().scaled(2.3, 1, 1)
            + box(.1, 2, .1, TIMBER) + slab([(.1, .6), (1.3, .6), (.1, 2)], .03, CREAM))
    return quay + posts + water + join(boat.turned(y=chance.uniform(-20, 20)).moved(x, -.8, SOUTH - 3.2) for x in (-17, -5, 9, 20))


def outskirts(chance):
    roofs = ("#d8683c", "#5a6ad0", "#c04848", "#e09040", "#7a58b8")
    leaves = ("#f4a0b8", "#6cb858", "#f0b048")
    parts = [box(110, .02, 50, "#7cb45c").moved(0, -.08, SOUTH + 25), castle().turned(y=180).moved(z=17)]
    parts += [house(chance.choice(roofs), 1, chance).turned(y=180).moved(x, 0, 18) for x in (-26, -19, -12, 12, 19, 26)]
    parts += [tree(chance.choice(leaves), chance).scaled(.8).moved(side * x, 0, z) for side in (-1, 1)
              for x, z in ((5.6, 12.5), (11.6, 11), (18.6, 12), (27, 10), (29, 4), (29.5, -2), (29, -7), (33, 1), (34, -6))]
    parts += [fir(chance).moved(side * x, 0, z) for side in (-1, 1) for x, z in ((32, 9), (36, 6), (33, 15), (38, 13), (39, -1))]
    parts += [flowering_bush(chance).moved(side * x, 0, NORTH + .8) for side in (-1, 1) for x in (5.3, 11.2, 12.2, 18.5, 25.5)]
    parts += [flowering_bush(chance).moved(side * (HALF_WIDTH + .6), 0, z) for side in (-1, 1) for z in range(SOUTH + 1, NORTH, 2)]
    parts += [lamp().moved(x, 0, NORTH + .2).paired() for x in (11.6, 18.6)] + [lamp().moved(x, 0, SOUTH - .4).paired() for x in (4, 12, 20)]
    return join(parts)


def scenery():
    chance = random.Random(7)
    return [gltf.Node("plane", mesh=paving(chance)), gltf.Node("other", mesh=harbour(chance) + outskirts(chance))]


def facing(heading):
    return bearing(180 - heading)


def room_template():
    """The buildings come from the dungeon's file; the room only blocks the ground on which they stand."""
    middle, depth = (NORTH + SOUTH) / 2, NORTH - SOUTH
    blocks = [("North", (0, 0, NORTH + .5), 0, 2 * HALF_WIDTH + 2, 1), ("South", (0, 0, SOUTH - .5), 0, 2 * HALF_WIDTH + 2, 1),
              ("West", (-HALF_WIDTH - .5, 0, middle), 0, 1, depth), ("East", (HALF_WIDTH + .5, 0, middle), 0, 1, depth)]
    for make, x, z, heading in PLOTS.values():
        building = build(make)
        blocks.append((make.__name__, (x, 0, z) - facing(heading) * (1.1 + building.depth / 2), -heading, building.width, building.depth))
    lines = ["town_square from=Scene/Dawn_Town", "  plane", "    + BoxCollider center=0,-0.5,0 size=60,1,30", "  col"]
    for name, place, turn, width, depth in blocks:
        lines += [f"    {name} at={numbers(*place)} turn=0,{turn},0", f"      + BoxCollider center=0,1,0 size={width},4,{depth}"]
    return "\n".join(lines)


def turned_with_room(vector):
    return {axis: round(float(value), 3) + 0 for axis, value in zip("xyz", rotation(y=ROOM_ANGLE) @ vector)}


def pose(x, z, forward):
    return {"Pos": turned_with_room((x, 0, z)), "Forward": turned_with_room(forward), "Scale": {"x": 1, "y": 1, "z": 1}}


def figure(kind, make, x, z, heading):
    building = build(make)
    motion = {"PoseID": building.pose} if building.pose else {}
    sound = dict(zip(("SoundFile", "AudioRadius"), building.sound))
    return {"ModelName": f"town/{make.__name__}", "LobbyCharacterType": kind, "Move": 1, **pose(x, z, facing(heading)),
            "HUDPos": {"x": 0, "y": building.name_height, "z": -1.2}, **motion, **sound}


def room_entry():
    way_in = {"ExitID": "door1", "TargetRoomID": "", "TargetExitID": "", "ModelName": "Cube", **pose(-3.4, 6.5, (0, 0, -1))}
    return {"RoomID": "9002501", **pose(0, 0, (0, 0, 1)), "ModelName": "town_square", "EnemyGroupID": 0, "Skybox": "SkyDawn",
            "Exits": {"door1": way_in}, "Characters": [figure(kind, *plot) for kind, plot in sorted(PLOTS.items())]}


def building_nodes(building):
    # The game mirrors a model's x as it reads it.
    body = gltf.Node("Body", mesh=(building.mesh + doorstep() if building.has_doorstep else building.mesh).mirrored())
    x, y, z = building.pivot
    return [body, gltf.Node("Moving", (-x, y, z), mesh=building.moving.mirrored())] if building.moving else [body]


def building_template(name, building):
    lines = [f"{name} from=Model/town/{name}"]
    if building.motion:
        lines += ["  Moving", f"    + {building.motion}"]
    if building.sparks:
        colour, place = building.sparks
        lines += [f"  Sparks at={numbers(*place)}",
                  "    + ParticleEmitter material=SFX/Materials/Star loops perSecond=5 shape=cone spreadDegrees=15 radius=0.3 speed=0.5,1",
                  f"        lifetime=1.5 size=0.2,0.35 color={colour} colorOverLife=#ffffff00,#ffffff,#ffffff00"]
    return "\n".join(lines)


def outputs(write_text):
    yield "Scene/Dawn_Town.glb", lambda path: gltf.write(path, scenery())
    yield "Scene/town_square.tree", partial(write_text, room_template())
    for clip, text in CLIPS.items():
        yield f"Model/animation/{clip}.clip", partial(write_text, f"{clip} {text}")
    for make, *_ in PLOTS.values():
        name, building = make.__name__, build(make)
        yield f"Model/town/{name}.glb", partial(gltf.write, nodes=building_nodes(building))
        yield f"Model/town/{name}.tree", partial(write_text, building_template(name, building))
