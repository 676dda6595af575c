"""What moves or glows in dungeon rooms: gates and their bars, the lift, flames, the opening's shrine. And the grids."""
import random

import numpy as np

from gltf import Node
from layouts import DOOR_WIDTH
from mesh import *
from palette import *
from places import IRON, SANDSTONE, grounded, ring, rock, sun_inlay
from room_models import LIFT_RADIUS
from themes import MARBLE, THEMES
from wardrobe import GILT

SPRING_RADIUS, PIT_RADIUS, FLOES = 4, 1.7, 7
SPRINGS = {"spring_dawn": (DAWN, "PcCamp"), "spring_gloam": (PURPLE, "EnemyCamp")}


def _bars():
    bar = drum(.06, 2.2, IRON, 5) + crystal(.11, .4, GILT, 4).moved(y=2.1)
    return [Node("door", mesh=join(bar.moved(.44 * i) for i in range(-4, 5)) + join(box(3.8, .12, .16, IRON).moved(y=y) for y in (.6, 1.7)))]


def _lift():
    """The platform sinks into a black disc, which passes for its shaft."""
    well = ring(0, LIFT_RADIUS, .004, INK, 16) + lathe([(LIFT_RADIUS + .35, 0), (LIFT_RADIUS + .25, .1), (LIFT_RADIUS, .1)], IRON, 16).faceted()
    posts = (drum(.16, .7, IRON, 4) + crystal(.16, .45, (TEAL[1], TEAL[0]), 4).moved(y=.7)).moved(z=LIFT_RADIUS + .2).around(4)
    platform = drum(LIFT_RADIUS - .1, .3, (IRON, "#7c8c98"), 16).moved(y=-.27) + sun_inlay(LIFT_RADIUS * .7, .035, GILT)
    return [Node("Well", mesh=well + posts), Node("Platform", mesh=platform)]


def _broken_ice():
    """Floes on a black disc, which passes for the depth below."""
    rim = join(rock(.34, "#d4e8fc", random.Random(i)).moved(*bearing(360 / 11 * i, PIT_RADIUS + .15, -.1)) for i in range(11))
    corners = [bearing(360 * i / FLOES, PIT_RADIUS - .08)[::2] for i in range(FLOES + 1)]
    floes = []
    for i, (start, end) in enumerate(zip(corners, corners[1:])):
        middle = (start + end) / 3
        outline = [middle + (corner - middle) * .9 for corner in (end, start, np.zeros(2))]
        floes.append(Node(f"Floe{i}", mesh=slab(outline, .1, ("#a8cce8", "#e4f4ff")[i % 2]).turned(x=90).moved(y=.06)))
    return [Node("Well", mesh=ring(0, PIT_RADIUS, .004, INK, 16) + rim), *floes]


def _hidden_stair():
    """A slab over steps that are painted on the ground, each deeper in the dark, into which the hero sinks on the way."""
    width, length, count = 2.2, 4.2, 7
    steps = join(box(width, .004 + .002 * (i % 2), length / count, mix(MARBLE, INK, min(1, .3 + .14 * i))).moved(z=length * ((i + .5) / count - .5))
                 for i in range(count))
    kerb = box(.3, .2, length + .3, grounded(MARBLE)).moved(width / 2 + .15).paired() + box(width + .6, .2, .3, GILT).moved(z=length / 2 + .15)
    lid = box(width, .1, length, ("#c4a88c", "#f4e4d0")) + sun_inlay(.8, .12, GILT)
    return [Node("Stair", mesh=steps + kerb), Node("Lid", mesh=lid)]


def _rat():
    fur = grounded("#8c7868")
    body = (ball(.17, fur, 7, 5).scaled(1, .85, 1.6).moved(y=.15) + ball(.1, fur, 6, 4).scaled(1, .9, 1.5).moved(0, .17, .29)
            + ball(.05, "#d8a0a0", 5, 3).scaled(1, 1, .4).moved(.08, .28, .24).paired() + ball(.025, "#f0b0b0", 4, 3).moved(0, .17, .44))
    return [Node("Body", mesh=body + tube([(0, .1, -.24), (.05, .05, -.45), (-.05, .04, -.68)], (.03, .02, .006), "#d8a0a0", 4))]


def _portal():
    """Of the ring of stones and the light in it, which grows when the way opens."""
    stone = drum(.22, .9, grounded(SANDSTONE), 5, .14) + crystal(.13, .5, (PURPLE[1], PURPLE[0]), 4).moved(y=.85)
    ring_of_stones = stone.moved(z=PIT_RADIUS + .2).around(6) + ring(PIT_RADIUS - .15, PIT_RADIUS, .02, SANDSTONE, 24)
    light = ring(0, PIT_RADIUS - .2, .025, PURPLE[2], 24) + ring(.9, 1.15, .03, PURPLE[0], 24) + sunburst(.7, PURPLE[0], 6).turned(x=-90).scaled(1, .01, 1).moved(y=.035)
    return ring_of_stones, light


def _sun_shrine():
    plinth = box(5, .8, 2.4, grounded(SANDSTONE)) + drum(.45, 4.4, grounded(CREAM), 6, .3).moved(2).paired()
    return [Node("Plinth", mesh=plinth), Node("Sun", (0, 3.4, 0), mesh=sunburst(1.7, (DAWN[1], GOLD[0]), 12))]


def _spring(light):
    """Low enough to walk over."""
    stone = drum(.3, .12, grounded(SANDSTONE), 6) + crystal(.16, .55, (light[2], light[0]), 4).moved(y=.1)
    rim = ring(SPRING_RADIUS - .3, SPRING_RADIUS, .03, SANDSTONE, 24) + ring(SPRING_RADIUS - .5, SPRING_RADIUS - .3, .03, light[1], 24)
    cross = box(2.2, .04, .7, GREEN[1]) + box(.7, .045, 2.2, GREEN[1])
    return [Node("Basin", mesh=rim + cross + stone.moved(z=SPRING_RADIUS - .15).around(8))]


def _spring_template(name, camp):
    return f"""{name} from=Scene/Kit/{name}
  + RecoveryPoint camp={camp} radius={SPRING_RADIUS}
  Motes at=0,0.1,0
    + ParticleEmitter material=SFX/Materials/Star color=#9cf08c loops perSecond=10 shape=cone radius={SPRING_RADIUS - .6:g} spreadDegrees=0
        speed=0.6,1.2 lifetime=1,1.6 size=0.25,0.45 degrees=0,360 sizeOverLife=0.3,1,0.8,0"""


def _gate(name):
    """The game plays the sparks while the way is open."""
    return f"""{name} from=Scene/{name}
  Sparks tag=KeepSFX
    + ParticleEmitter material=SFX/Materials/Star color=#ffd870 playsAutomatically=false loops perSecond=12 shape=box boxSize=3,0.1,0.8
        speed=0.8,1.6 lifetime=1,1.5 size=0.25,0.45 degrees=0,360 sizeOverLife=0.3,1,0.8,0"""


def _way_down(name, kind, reach, sound, parts, more=""):
    return f"""{name} from=Scene/Kit/{name}
  + BoxCollider isTrigger center=0,1,0 size={2 * reach:g},4,{2 * reach:g}
  + ClipPlayer clips=Scene/Kit/{name}_opens playsAutomatically=false
  + CutsceneObject eType={kind} boxCollider=. mainPCRef=Rider conveyPoint=Marker conveyPrefab=@Scene/Kit/lift_marker
      conveySound={sound} animationOutClip=Scene/Kit/{name}_opens{more}
  {parts}"""


def _grid(name, left, right, near, far):
    """The four cubes keep everybody on the grid, whatever room stands on it."""
    width, depth, x, z = right - left, far - near, (left + right) / 2, (near + far) / 2
    cubes = (("Left", left - .5, z, 1, depth), ("Right", right + .5, z, 1, depth), ("Top", x, far + .5, width, 1), ("Bottom", x, near - .5, width, 1))
    return "\n".join([name, "  + GridSystem GridSize=1,1,1", f"  Left at={left},0,0", f"  Right at={right},0,0", f"  Top at=0,0,{far}",
                      f"  Botton at=0,0,{near}", "  Collider",
                      *(f'    "Cube {side}" at={x:g},0,{z:g}\n      + BoxCollider size={w},4,{d}' for side, x, z, w, d in cubes)])


# The least and the greatest x and z. Each must hold the rooms of its modes with the porches behind their doors.
GRIDS = {"Scene_Default": (-22, 22, -26, 26), "Scene_Default_2": (-11, 11, -61, 61), "Scene_Default_3": (-20, 20, -23, 23),
         "Scene_Default_4": (-19, 22, -75, 75), "Scene_Default_Lobby": (-28, 28, -11, 11)}

MODELS = {
    "Scene/door_bars": _bars(),
    "Scene/Kit/lift": _lift(),
    "Scene/Kit/broken_ice": _broken_ice(),
    "Scene/Kit/hidden_stair": _hidden_stair(),
    "Scene/Kit/Rat/rat": _rat(),
    "Scene/gate_portal": [Node("Stones", mesh=_portal()[0])],
    "Scene/door_portal": [Node("Light", mesh=_portal()[1])],
    "Scene/Kit/sun_shrine": _sun_shrine(),
    **{f"Scene/Kit/{name}": _spring(light) for name, (light, _) in SPRINGS.items()},
    # A gate's posts belong to the room's model, where they can fade before the hero.
    **{f"Scene/gate_{name}": [Node("Threshold", mesh=box(4.2, .03, .9, theme.stone))] for name, theme in THEMES.items()},
}

TEXTS = {
    **{f"Fight/{name}.tree": _grid(name, *bounds) for name, bounds in GRIDS.items()},
    **{f"Scene/gate_{name}.tree": _gate(f"gate_{name}") for name in THEMES},
    **{f"Scene/Kit/{name}.tree": _spring_template(name, camp) for name, (_, camp) in SPRINGS.items()},
    "Scene/gate_portal.tree": """gate_portal from=Scene/gate_portal
  Sparks tag=KeepSFX
    + ParticleEmitter material=SFX/Materials/Star color=#d8a8ff playsAutomatically=false loops perSecond=14 shape=cone radius=1.3
        spreadDegrees=0 speed=1,2 lifetime=0.8,1.3 size=0.25,0.45 degrees=0,360 sizeOverLife=0.3,1,0.8,0""",
    "Scene/door_portal.tree": "door_portal from=Scene/door_portal",
    "Scene/door_bars.tree": f"""door_bars from=Scene/door_bars
  + BoxCollider center=0,1.3,0 size={DOOR_WIDTH + .2:g},2.6,0.6""",
    "Scene/Kit/fire.tree": """fire
  + ParticleEmitter material=SFX/Materials/Fire color=#ff9a38 loops perSecond=7 shape=cone radius=0.16 spreadDegrees=8 speed=0.8,1.3
      lifetime=0.5,0.8 size=0.6,0.9 sizeOverLife=0.7,1,0.2""",
    "Scene/Kit/lift_marker.tree": """lift_marker
  + ParticleEmitter material=SFX/Materials/Ring color=#58e0d0 loops perSecond=1.5 facing=level shape=cone speed=0.7 spreadDegrees=0
      lifetime=1.6 size=3.6 colorOverLife=#ffffff00,#ffffff,#ffffff00""",
    "Scene/Kit/lift.tree": f"""lift from=Scene/Kit/lift
  + BoxCollider isTrigger center=0,1,0 size={2 * LIFT_RADIUS},4,{2 * LIFT_RADIUS}
  + ClipPlayer clips=Scene/Kit/lift_arrives,Scene/Kit/lift_leaves playsAutomatically=false
  + CutsceneObject eType=Elevator boxCollider=. mainPCRef=Rider conveyPoint=Marker conveyPrefab=@Scene/Kit/lift_marker
      conveySound=Machinery_down animationInClip=Scene/Kit/lift_arrives animationOutClip=Scene/Kit/lift_leaves
  Marker at=0,0.1,0
  Platform
    Rider at=0,0.03,0""",
    "Scene/Kit/lift_arrives.clip": """lift_arrives wrap=once
  Platform
    + position 0=0,7,0 1.6=0,0,0 ease=out""",
    "Scene/Kit/lift_leaves.clip": """lift_leaves wrap=once
  Platform
    + position 0=0,0,0 0.4=0,0.08,0 3=0,-6,0""",
    "Scene/Kit/broken_ice.tree": _way_down("broken_ice", "TrapHole", PIT_RADIUS, "stone_guard", "Marker at=0,0.1,0\n  Rider"),
    "Scene/Kit/broken_ice_opens.clip": "\n".join(["broken_ice_opens wrap=once", *(
        f"  Floe{i}\n    + position 0=0,0,0 {.2 + .07 * (3 * i % FLOES):.2f}=0,0,0 {1 + .07 * (3 * i % FLOES):.2f}=0,-5,0 ease=in\n"
        f"    + angles 0=0,0,0 {.15 + .07 * (3 * i % FLOES):.2f}=0,0,0 {.5 + .07 * (3 * i % FLOES):.2f}={25 - 50 * (i % 2)},0,{15 * (i % 3 - 1)}"
        for i in range(FLOES)), "  Rider\n    + position 0=0,0,0 0.4=0,0,0 1.3=0,-6,0 ease=in"]),
    "Scene/Kit/hidden_stair.tree": _way_down("hidden_stair", "SecretWay", 2.6, "door_creak",
                                             "Marker at=0,0.15,0\n  Rider at=0,0,-2.7\n  Top at=0,0,-2.1\n  Bottom at=0,-5,2", " path=[Top Bottom]"),
    "Scene/Kit/hidden_stair_opens.clip": """hidden_stair_opens wrap=once
  Lid
    + position 0=0,0,0 0.3=0,0.1,0 1.5=2.5,0.1,0 ease=inOut""",
    "Scene/Kit/rats.tree": "rats\n  range\n    + BoxCollider isTrigger center=0,0.1,0 size=5,0.2,5" + "".join(f"""
  Rat{i} from=Scene/Kit/Rat/rat at={i - 1},0,{i % 2}
    + ClipPlayer clips=Scene/Kit/Rat/run,Scene/Kit/Rat/eat playsAutomatically=false
    + rat_control range=range runspeed_min=1 runspeed_max=5""" for i in range(3)),
    "Scene/Kit/Rat/run.clip": """run wrap=loop
  Body
    + position 0=0,0,0 0.08=0,0.06,0 0.16=0,0,0
    + angles 0=6,0,0 0.08=-8,0,0 0.16=6,0,0""",
    "Scene/Kit/Rat/eat.clip": """eat wrap=loop
  Body
    + angles 0=0,0,0 0.2=14,0,0 0.35=8,0,0 0.5=14,0,0 0.65=8,0,0 0.8=14,0,0 1.2=0,0,0 2=0,0,0""",
    "Scene/Kit/sun_shrine.tree": """sun_shrine from=Scene/Kit/sun_shrine
  + ClipPlayer clips=Scene/Kit/tower08_2_motion_op,Scene/Kit/tower08_2_motion_end playsAutomatically=false""",
    "Scene/Kit/tower08_2_motion_op.clip": """tower08_2_motion_op wrap=once
  Sun
    + angles 0=0 1=0 1.1=6 1.25=-6 1.4=4 1.6=0 3=-18
    + position 0=0,3.4,0 1.6=0,3.4,0 3=0,2.9,0""",
    "Scene/Kit/tower08_2_motion_end.clip": """tower08_2_motion_end wrap=once
  Sun
    + angles 0=-18 1.4=-80
    + position 0=0,2.9,0 0.6=0,2.6,0 1.4=0,0.9,0
    + scale 0=1 1.4=1 2.6=0.01""",
}
