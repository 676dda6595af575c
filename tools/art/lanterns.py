"""The lanterns that stand along the way by night, and the light around every lamp that burns in the dark.

Light is a disc that is added to the ground and one that is added to the flame, which faces the dungeon's camera. That costs
a fraction of a real light, which would be worked out anew for each pixel of the ground.
"""
import random

from gltf import Node
from mesh import *
from palette import *
from places import IRON, LAMPLIGHT, SANDSTONE, TIMBER, grounded
from wardrobe import GILT

POOL_RADIUS, HALO_RADIUS, FLAME_HEIGHT = 4, .85, 1.05
POOL_Y = .015
FLICKERS = 3  # so that neighbours don't flicker in step

# By theme: the post, the housing and the light.
STYLES = {
    "meadow": (TIMBER, IRON, GOLD[1]),
    "fen": ("#5c5248", "#7c9c84", TEAL[1]),
    "ruin": (SANDSTONE, IRON, DAWN[1]),
    "crypt": ("#8a8478", IRON, DAWN[1]),
    "cave": ("#4f6c7c", IRON, TEAL[1]),
    "snow": ("#8ca0b8", "#f4f8ff", DAWN[0]),
    "abbey": ("#8ca0b8", "#f4f8ff", BLUE[1]),
    "garden": ("#e4ccb0", GILT, ROSE[1]),
    "court": ("#e4ccb0", GILT, ROSE[1]),
}


def _disc(radius, colour, strength, sides=12):
    """Fades towards its rim."""
    mesh = lathe([(radius * share, 0) for share in (1, .6, .3, 0)], WHITE, sides)
    fading = np.linalg.norm(mesh.vertices[:, POSITION], axis=1) / radius
    return mesh.changed(COLOUR, np.outer(strength * (1 - np.clip(fading, 0, 1)) ** 2, rgb(colour)))


def _post(stone, housing):
    return (drum(.3, .16, grounded(stone), 6, .24) + drum(.08, .7, grounded(stone), 5).moved(y=.14) + drum(.2, .07, housing, 6).moved(y=.82)
            + drum(.13, .3, LAMPLIGHT, 4, .17).moved(y=.88) + drum(.27, .2, housing, 4, .04).moved(y=1.18))


def _light(colour):
    halo = _disc(HALO_RADIUS, colour, .9, 8).turned(x=-39).turned(y=45)
    return [Node("Pool", (0, POOL_Y, 0), mesh=_disc(POOL_RADIUS, colour, .42), shader="Particles/Additive"),
            Node("Halo", (0, FLAME_HEIGHT, 0), mesh=halo.mirrored(), shader="Particles/Additive")]


def _flicker(number):
    chance = random.Random(number)
    times = np.cumsum([0] + [chance.uniform(.1, .35) for _ in range(12)])
    sizes = [1, *(chance.uniform(.88, 1.06) for _ in times[2:]), 1]
    keys = " ".join(f"{time:.2f}={size:.2f}" for time, size in zip(times, sizes))
    return f"flicker{number} wrap=loop\n  Pool\n    + scale {keys}\n  Halo\n    + scale {keys}"


MODELS = {f"Scene/Kit/lantern_{theme}": [Node("Post", mesh=_post(stone, housing))] for theme, (stone, housing, _) in STYLES.items()}
MODELS |= {f"Scene/Kit/lamplight_{theme}": _light(colour) for theme, (_, _, colour) in STYLES.items()}
TEXTS = {f"Scene/Kit/flicker{number}.clip": _flicker(number) for number in range(FLICKERS)}
