"""White pictures for particle systems to tint."""
import functools

from PIL import Image

from kit import glow, rays
from palette import WHITE
from svg import *

CORE = radial((0, WHITE), (.35, WHITE, .9), (1, WHITE, 0))

PARTICLES = {
    "Glow": glow(64),
    "Rays": rays(128),
    "Spark": Picture(64, 64, circle(32, 32, 22, halo(WHITE)) + polygon(star_points(32, 32, 31, 5, 4), CORE)),
    "Streak": Picture(64, 64, ellipse(32, 32, 5, 31, CORE)),
    "Shockwave": Picture(128, 128, circle(64, 64, 63, radial((.55, WHITE, 0), (.85, WHITE, .45), (.92, WHITE), (1, WHITE, 0)))),
    "Smoke": Picture(128, 128, circle(64, 64, 46, radial((.3, WHITE, .9), (1, WHITE, 0)), filter=brushed(.04, 36, 2))),
    "Flame": Picture(64, 64, path("M33,4 Q36,18 46,32 Q54,56 32,58 Q10,56 19,33 Q28,22 33,4Z", vertical((0, WHITE, .2), (.7, WHITE)),
                                  filter=blur(2))),
    "Slash": Picture(128, 128, path("M6,84 A60,64 0 0 1 122,84 A72,60 0 0 0 6,84Z", horizontal((0, WHITE, 0), (.75, WHITE)), filter=blur(1))),
    "Shard": Picture(32, 32, diamond(16, 16, 7, 15, WHITE, opacity=.7) + polygon([(16, 1), (23, 16), (16, 31)], WHITE)),
    "Petal": Picture(32, 32, path("M16,2 Q31,16 16,30 Q3,18 16,2Z", WHITE)),
}


def write_white(picture, path):
    """White also where it is transparent, so that filtering leaves no dark fringe."""
    image = Image.new("RGBA", (picture.width, picture.height), WHITE)
    image.putalpha(picture.render().getchannel("A"))
    save_image(image, path)


def outputs():
    for name, picture in PARTICLES.items():
        yield f"Textures/Particles/{name}.png", functools.partial(write_white, picture)
