"""A small vocabulary for vector pictures, and their rendering to PNG or JPEG.

Shapes are strings of SVG, joined with +. Keyword arguments become attributes (stroke_width is stroke-width).
"""
import functools
import hashlib
import io
import json
import math
import os
import re
import subprocess
from dataclasses import dataclass
from pathlib import Path

from PIL import Image, PngImagePlugin

from palette import INK

HERE = Path(__file__).resolve().parent
GLYPH_SIZE = 512
SHARP = 2  # pixels for each unit of the interface

_definitions = {}


@dataclass(frozen=True)
class Picture:
    width: int
    height: int
    body: str
    borders: tuple = ()  # left, top, right, bottom of a sliced sprite

    def render(self, density=1):
        used = dict.fromkeys(re.findall(r"url\(#(\w+)\)", self.body))
        document = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{self.width}" height="{self.height}">'
                    f'<defs>{"".join(_definitions[name] for name in used)}</defs>{self.body}</svg>')
        result = subprocess.run(["rsvg-convert", f"--zoom={density}"], input=document.encode(), stdout=subprocess.PIPE, check=True,
                                env={**os.environ, "FONTCONFIG_FILE": str(HERE / "fonts.conf")})
        return Image.open(io.BytesIO(result.stdout)).convert("RGBA")

    def save(self, path):
        save_image(self.render(), path)

    def save_sharp(self, path):
        save_image(self.render(SHARP), path, SHARP)


def save_image(image, path, density=1):
    """A PNG notes its density, by which the engine gives it its size in units."""
    if path.suffix == ".jpg":
        image.convert("RGB").save(path, quality=88, subsampling=0, optimize=True)
    else:
        notes = PngImagePlugin.PngInfo()
        if density != 1:
            notes.add_text("Density", str(density))
        image.save(path, optimize=True, pnginfo=notes)


def element(tag, content="", **attributes):
    listed = " ".join(f'{name.replace("_", "-")}="{value}"' for name, value in attributes.items())
    return f"<{tag} {listed}>{content}</{tag}>"


def _define(tag, content, **attributes):
    name = "d" + hashlib.md5(element(tag, content, **attributes).encode()).hexdigest()[:10]
    _definitions[name] = element(tag, content, id=name, **attributes)
    return f"url(#{name})"


def _stops(stops):
    """Each stop is a colour, spread evenly, or (offset, colour[, opacity])."""
    result = ""
    for index, stop in enumerate(stops):
        offset, colour, opacity = (index / (len(stops) - 1), stop, 1) if isinstance(stop, str) else (*stop, 1)[:3]
        result += element("stop", offset=offset, stop_color=colour, stop_opacity=opacity)
    return result


def vertical(*stops):
    return _define("linearGradient", _stops(stops), x2=0, y2=1)


def horizontal(*stops):
    return _define("linearGradient", _stops(stops))


def radial(*stops, **placement):
    return _define("radialGradient", _stops(stops), **placement)


def halo(colour, opacity=1):
    """A paint that fades softly from the middle of its shape to nothing."""
    return radial(*((step / 8, colour, round(opacity * (1 - step / 8) ** 2, 3)) for step in range(9)))


def _filter(content):
    return _define("filter", content, x="-50%", y="-50%", width="200%", height="200%",
                   color_interpolation_filters="sRGB")


def blur(radius):
    return _filter(element("feGaussianBlur", stdDeviation=radius))


def brushed(frequency, strength, softness):
    """A filter that frays edges as a dry brush would."""
    return _filter(element("feTurbulence", type="fractalNoise", baseFrequency=frequency, numOctaves=4)
                   + element("feDisplacementMap", scale=strength, xChannelSelector="R", yChannelSelector="G",
                             **{"in": "SourceGraphic"})
                   + element("feGaussianBlur", stdDeviation=softness))


def group(content, **attributes):
    return element("g", content, **attributes)


def clipped(content, outline):
    return group(content, clip_path=_define("clipPath", outline))


def placed(content, x, y, scale=1, turn=0):
    return group(content, transform=f"translate({x} {y}) rotate({turn}) scale({scale})")


def rect(x, y, width, height, fill, radius=0, **attributes):
    return element("rect", x=x, y=y, width=width, height=height, rx=radius, fill=fill, **attributes)


def ellipse(x, y, radius_x, radius_y, fill, **attributes):
    return element("ellipse", cx=x, cy=y, rx=radius_x, ry=radius_y, fill=fill, **attributes)


def circle(x, y, radius, fill, **attributes):
    return ellipse(x, y, radius, radius, fill, **attributes)


def path(outline, fill, **attributes):
    return element("path", d=outline, fill=fill, stroke_linejoin="round", stroke_linecap="round", **attributes)


def line(outline, colour, width, **attributes):
    return path(outline, "none", stroke=colour, stroke_width=width, **attributes)


def polygon(points, fill, **attributes):
    return path("M" + " ".join(f"{x:.1f},{y:.1f}" for x, y in points) + "Z", fill, **attributes)


def diamond(x, y, radius_x, radius_y, fill, **attributes):
    return polygon([(x - radius_x, y), (x, y - radius_y), (x + radius_x, y), (x, y + radius_y)], fill, **attributes)


def star_points(x, y, outer, inner, count=5):
    """The corners of a star, clockwise from its top."""
    return [(x + (inner if i % 2 else outer) * math.sin(math.pi * i / count),
             y - (inner if i % 2 else outer) * math.cos(math.pi * i / count)) for i in range(2 * count)]


def text(words, x, baseline, size, fill, outline=0, outline_colour=INK, **attributes):
    """Words in the display face, centred on x."""
    style = dict(x=x, y=baseline, font_family="Cinzel", font_weight=900, font_size=size, text_anchor="middle")
    style.update(attributes)
    edge = element("text", words, stroke=outline_colour, stroke_width=2 * outline, stroke_linejoin="round", **style)
    return (edge if outline else "") + element("text", words, fill=fill, **style)


@functools.cache
def _glyphs():
    return json.loads((HERE / "node_modules/@iconify-json/game-icons/icons.json").read_text())["icons"]


def glyph(name, x, y, size, fill, outline=0, outline_colour=INK):
    """A symbol of the game-icons set, centred on (x, y)."""
    if name not in _glyphs():
        raise SystemExit(f"No glyph '{name}'. Similar: {[n for n in _glyphs() if name.split('-')[-1] in n][:20]}")
    shape, scale = _glyphs()[name]["body"], size / GLYPH_SIZE
    edge = group(shape.replace("currentColor", outline_colour), stroke=outline_colour,
                 stroke_width=2 * outline / scale, stroke_linejoin="round")
    return placed((edge if outline else "") + shape.replace("currentColor", fill), x - size / 2, y - size / 2, scale)
