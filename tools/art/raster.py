"""Draws a mesh as an inked, softly cel-shaded picture, for portraits."""
import numpy as np
from PIL import Image, ImageFilter

from mesh import COLOUR, COLUMNS, NORMAL, POSITION, unit
from palette import INK, rgb

SUPERSAMPLING = 2
INK_WIDTH = 4  # in samples
KEY_LIGHT = unit(np.array((-.45, .55, .7)))
RIM_LIGHT = unit(np.array((.85, .4, -.35)))
LIT, SHADOW, RIM = np.array((1.04, 1.01, .96)), np.array((.7, .66, .82)), np.array((.42, .3, .14))
FAR = -1e3
NEAREST, SKY_DISTANCE = .4, 1e3


def _fill(triangles, width, height):
    """The interpolated vertex that is nearest at each pixel."""
    pixels = np.zeros((height, width, COLUMNS), "float32")
    pixels[..., 2] = FAR
    for corners in triangles:
        (ax, ay), (bx, by), (cx, cy) = corners[:, :2]
        area = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax)
        left, top = np.maximum(np.ceil(corners[:, :2].min(axis=0)), 0).astype(int)
        right, bottom = np.minimum(np.ceil(corners[:, :2].max(axis=0)), (width, height)).astype(int)
        if area >= 0 or left >= right or top >= bottom:
            continue
        y, x = np.ogrid[top:bottom, left:right]
        second, third = ((x - ax) * (cy - ay) - (y - ay) * (cx - ax)) / area, ((bx - ax) * (y - ay) - (by - ay) * (x - ax)) / area
        weights, window = np.stack((1 - second - third, second, third), axis=-1), pixels[top:bottom, left:right]
        nearest = (weights.min(axis=-1) >= -1e-6) & (weights @ corners[:, 2] > window[..., 2])
        window[nearest] = weights[nearest] @ corners
    return pixels


def _smoothstep(low, high, values):
    share = np.clip((values - low) / (high - low), 0, 1)[..., None]
    return share * share * (3 - 2 * share)


def _shade(pixels, ink_width):
    normals, depth = unit(pixels[..., NORMAL]), pixels[..., 2]
    light = .6 * _smoothstep(.1, .35, normals @ KEY_LIGHT) + .4 * _smoothstep(-.2, 1, normals @ KEY_LIGHT)
    colours = pixels[..., COLOUR] * (SHADOW + (LIT - SHADOW) * light) + RIM * _smoothstep(.35, .7, normals @ RIM_LIGHT)
    padded = np.pad(depth, ink_width, mode="edge")
    nearest_neighbour = np.max([np.roll(padded, step, axis) for step in (-ink_width, ink_width) for axis in (0, 1)], axis=0)
    colours[nearest_neighbour[ink_width:-ink_width, ink_width:-ink_width] - depth > .06] *= (.5, .42, .52)
    colours[depth == FAR] = rgb(INK)
    return Image.fromarray((colours.clip(0, 1) * 255).astype("uint8"))


def draw(mesh, size, centre, span):
    """Looks along -Z at the (x, y) centre; the picture's height covers span metres."""
    width, height = (side * SUPERSAMPLING for side in size)
    scale, ink_width = height / span, INK_WIDTH
    projected = mesh.changed(POSITION, (mesh.vertices[:, POSITION] - (*centre, 0)) * (scale, -scale, 1) + (width / 2, height / 2, 0))
    pixels = _fill(projected.vertices.reshape(-1, 3, COLUMNS), width, height)
    picture = _shade(pixels, ink_width)
    picture.putalpha(Image.fromarray((pixels[..., 2] > FAR).astype("uint8") * 255).filter(ImageFilter.MaxFilter(2 * ink_width + 1)))
    return picture.resize(size, Image.LANCZOS)


def view(mesh, size, eye, target, span, mood):
    """A scene in the air of its mood. At the target's distance the picture's height covers span metres."""
    width, height = (side * SUPERSAMPLING for side in size)
    ahead = unit(np.subtract(target, eye))
    right = unit(np.cross(ahead, (0, 1, 0)))
    seen = (mesh.vertices[:, POSITION] - eye) @ np.column_stack((right, np.cross(right, ahead), ahead))
    scale = height / span * np.linalg.norm(np.subtract(target, eye))
    with np.errstate(divide="ignore", invalid="ignore"):
        # What is nearer has the greater reciprocal of its distance, which runs evenly across the picture.
        projected = np.column_stack((seen[:, :2] / seen[:, 2:] * (scale, -scale) + (width / 2, height / 2), 1 / seen[:, 2]))
    in_front = (seen[:, 2].reshape(-1, 3) > NEAREST).all(axis=1)
    pixels = _fill(mesh.changed(POSITION, projected).vertices.reshape(-1, 3, COLUMNS)[in_front], width, height)

    is_sky = pixels[..., 2] == FAR
    distance = 1 / np.where(is_sky, 1 / SKY_DISTANCE, pixels[..., 2])
    light = _smoothstep(-.3, .9, unit(pixels[..., NORMAL]) @ unit(KEY_LIGHT @ (right, (0, 1, 0), -ahead)))
    colours = pixels[..., COLOUR] * (SHADOW + (LIT - SHADOW) * light) * (.6 + .9 * np.array(rgb(mood.ambient)))
    padded = np.pad(distance, 2, mode="edge")
    nearest_neighbour = np.min([np.roll(padded, step, axis) for step in (-2, 2) for axis in (0, 1)], axis=0)[2:-2, 2:-2]
    colours[distance - nearest_neighbour > .1 + .06 * distance] *= (.5, .42, .52)

    horizon = height / 2 + scale * ahead[1] / np.hypot(ahead[0], ahead[2])
    above = np.clip((horizon - np.arange(height)) / height * 1.6, 0, 1)[:, None, None]
    sky = np.array(rgb(mood.fog)) * (1 - above) + np.array(rgb(mood.zenith)) * above
    fog = np.where(is_sky, 1, .9 * np.clip((distance - mood.fog_start) / (mood.fog_end - mood.fog_start), 0, 1))[..., None]
    picture = colours * (1 - fog) + sky * fog
    return Image.fromarray((picture.clip(0, 1) * 255).astype("uint8")).resize(size, Image.LANCZOS)
