"""The logo, and the painted landscapes behind the login, the loading page, windows and posters."""
import random
from dataclasses import dataclass

from palette import *
from svg import *

WIDTH, HEIGHT = 1600, 800
HORIZON = 560


@dataclass(frozen=True)
class Light:
    sky: tuple  # from the zenith to the horizon
    sun: str
    cloud: str
    haze: str
    shade: str


DAYBREAK = Light(("#1c1a52", "#463a8c", "#a85c9a", "#f58a62", "#ffd98c"), "#fff6d0", "#ffb08a", "#e08a90", "#17143c")
FIRST_LIGHT = Light(("#0d0b28", "#1d1b52", "#3b3280", "#8a559a", "#f5a070"), "#ffd9a0", "#b070a8", "#7a58a0", "#0d0b26")
MORNING = Light(("#3a66b8", "#6f9ad8", "#c4bfe0", "#ffd2a8", "#fff0c0"), "#ffffff", "#fff0e0", "#c4aec8", "#22305c")


def _sky(light, sun_x, sun_y, chance):
    body = rect(0, 0, WIDTH, HORIZON + 2, vertical(*light.sky))
    for _ in range(160):
        height = chance.random() ** 1.6
        body += circle(chance.uniform(0, WIDTH), 300 * height, chance.uniform(.5, 1.6), WHITE, opacity=.8 * (1 - height))
    shafts = "".join(placed(polygon([(0, 0), (-width, -900), (width, -900)], vertical((0, light.sun, 0), (1, light.sun, .2))),
                            sun_x, sun_y, turn=turn + chance.uniform(-4, 4))
                     for turn in range(-78, 80, 17) for width in [chance.uniform(25, 70)])
    body += group(shafts, filter=blur(7)) + ellipse(sun_x, sun_y, 760, 460, halo(light.sun, .8))
    return body + _clouds(light, chance) + circle(sun_x, sun_y, 150, halo(WHITE)) + circle(sun_x, sun_y, 46, light.sun, filter=blur(2))


def _clouds(light, chance):
    banks = ""
    for _ in range(17):
        x, y = chance.uniform(0, WIDTH), chance.uniform(120, 410)
        paint = vertical(mix(light.sky[1], light.cloud, y / 700), light.cloud)
        puffs = "".join(ellipse(x + chance.uniform(-150, 150), y + chance.uniform(-14, 14), chance.uniform(70, 170),
                                chance.uniform(7, 20), paint) for _ in range(5))
        banks += group(puffs, opacity=.15 + y / 800)
    return group(banks, filter=brushed("0.012 0.04", 46, 1.4))


def _skyline(chance, roughness):
    """Heights from -1 to 1 across the picture, by midpoint displacement."""
    heights, reach = [chance.uniform(-1, 1) for _ in range(11)], .55
    for _ in range(4):
        middles = [(a + b) / 2 + chance.uniform(-reach, reach) for a, b in zip(heights, heights[1:])]
        heights = [h for pair in zip(heights, middles) for h in pair] + heights[-1:]
        reach *= roughness
    return [(WIDTH * i / (len(heights) - 1), h) for i, h in enumerate(heights)]


def _mountains(light, sun_x, height, nearness, chance):
    """A range that sinks towards the sun, lit on the slopes that face it."""
    points = [(x, HORIZON - height * (1 + .42 * h) * (.2 + .8 * min(abs(x - sun_x) / 620, 1)))
              for x, h in _skyline(chance, .48)]
    colour = mix(light.haze, light.sky[1], nearness)
    outline = [(0, HORIZON + 2), *points, (WIDTH, HORIZON + 2)]
    lit = ""
    for i in range(4, len(points) - 9):
        x, y = points[i]
        if y == min(p[1] for p in points[i - 4:i + 5]):
            side, drop = (1 if x < sun_x else -1), HORIZON - y
            lit += polygon([(x, y - 9), (x - side * 9, y + drop * .2), (x + side * 16, y + drop * .34), (x, y + drop * .55),
                            (x + side * 70, HORIZON), (x + side * 170, y + drop * .5), (x + side * 90, y - 9)],
                           vertical((0, light.cloud, .5), (.7, light.cloud, 0)))
    return (polygon(outline, vertical(mix(colour, light.shade, nearness * .45), mix(colour, light.haze, .6)))
            + clipped(lit, polygon(outline, WHITE)))


def _tower(x, base, width, height, light):
    wall = horizontal(mix(light.shade, light.haze, .55), mix(light.shade, light.haze, .22), mix(light.shade, light.haze, .16))
    top, roof = base - height, width * 1.7
    windows = "".join(circle(x, y + 4, 11, halo(DAWN[0], .7)) + rect(x - 2, y, 4, 9, GOLD[0], 2)
                      for y in range(int(top) + 16, int(base) - 30, 38))
    return (rect(x - width / 2, top, width, height, wall) + rect(x - width * .62, top - 3, width * 1.24, 8, wall)
            + path(f"M{x - width * .7},{top - 2} Q{x - width * .15},{top - roof * .4} {x},{top - roof} "
                   f"Q{x + width * .15},{top - roof * .4} {x + width * .7},{top - 2}Z", wall)
            + path(f"M{x},{top - roof + 2} v-16 q9,5 18,4 q-9,5 -17,4z", DAWN[1]) + windows)


def _citadel(x, light):
    stone, base = mix(light.shade, light.haze, .2), HORIZON - 62
    towers = "".join(_tower(x + offset, base + 12, width, height, light) for offset, width, height in (
        (6, 36, 215), (-40, 25, 160), (50, 27, 142), (-84, 28, 100), (96, 24, 92), (-128, 22, 58), (136, 22, 56)))
    battlements = "".join(rect(x + offset, base - 34, 7, 8, stone) for offset in range(-118, 126, 13))
    crag = path(f"M{x - 290},{HORIZON + 3} l70,-16 l36,-24 l34,-24 h310 l40,22 l60,14 l90,28z", vertical(stone, mix(stone, light.haze, .25)),
                filter=brushed(.04, 14, .4))
    return (towers + battlements + rect(x - 120, base - 28, 248, 40, stone) + crag
            + circle(x + 4, base - 8, 34, halo(DAWN[0])) + path(f"M{x - 5},{base + 2} v-14 q9,-14 18,0 v14z", DAWN[0]))


def _lake(reflected, light, sun_x, chance):
    mirror = group(group(reflected, transform=f"translate(0 {2 * HORIZON}) scale(1 -1)"), filter=brushed("0.004 0.16", 26, 1.6))
    glitter = "".join(ellipse(sun_x + chance.gauss(0, 18 + depth * .32), HORIZON + depth, chance.uniform(8, 26 + depth * .2), 1.1,
                              light.sun, opacity=.75 - depth / 330) for depth in range(3, 220, 3))
    water = rect(0, HORIZON, WIDTH, HEIGHT - HORIZON, vertical((0, light.haze, .25), (1, light.shade, .75)))
    return (clipped(rect(0, HORIZON, WIDTH, HEIGHT, light.sky[3]) + mirror + water + glitter, rect(0, HORIZON, WIDTH, HEIGHT, WHITE))
            + ellipse(WIDTH / 2, HORIZON, WIDTH * .7, 12, light.cloud, opacity=.3, filter=blur(6)))


def _pine(x, base, height, colour, chance):
    def side(sign):
        return [point for tier in range(1, 10) for point in (
            (x + sign * height * tier * chance.uniform(.02, .028), base - height * (1 - tier / 10)),
            (x + sign * height * tier * .011, base - height * (1 - tier / 10.4)))]
    return polygon([(x, base - height), *side(1), (x + 3, base + 30), (x - 3, base + 30), *reversed(side(-1))], colour)


def _shore(light, chance):
    body = ""
    for colour, rise, tallest in ((mix(light.shade, light.sky[1], .4), 150, 170), (light.shade, 85, 330)):
        ground = [(x, HEIGHT - 8 - rise * (abs(x / WIDTH - .5) * 2) ** 1.7 - 12 * h) for x, h in _skyline(chance, .5)]
        body += polygon([(0, HEIGHT), *ground, (WIDTH, HEIGHT)], colour)
        for x, y in ground[::4]:
            outward = abs(x / WIDTH - .5) * 2
            if outward > .62:
                body += _pine(x, y + 8, tallest * outward ** 2 * chance.uniform(.55, 1), colour, chance)
    for _ in range(46):
        x, y = chance.uniform(0, WIDTH), chance.uniform(520, HEIGHT)
        body += circle(x, y, chance.uniform(4, 10), halo(light.cloud)) + circle(x, y, 1.1, light.sun)
    return body


def landscape(light, seed, sun_x=760, sun_y=490, citadel_x=1150):
    chance = random.Random(seed)
    far = _sky(light, sun_x, sun_y, chance)
    far += "".join(_mountains(light, sun_x, height, nearness, chance) for height, nearness in ((225, .3), (150, .62), (75, .95)))
    far += _citadel(citadel_x, light) if citadel_x else ""
    birds = "".join(placed(line("M-9,-2 q5,-4 9,2 q4,-6 9,-2", light.shade, 1.8, opacity=.7), sun_x - chance.uniform(90, 330),
                           chance.uniform(320, 400), chance.uniform(.6, 1.2), chance.uniform(-15, 15)) for _ in range(6))
    return far + _lake(far, light, sun_x, chance) + birds + _shore(light, chance)


def emblem():
    """A sword before the rising sun, about 300 high, around the origin."""
    spikes = "".join(placed(polygon([(-8, -70), (0, -150 if i % 2 else -116), (8, -70)], vertical(GOLD[0], DAWN[1]), stroke=DAWN[2]),
                            0, 30, turn=15 * i) for i in range(-6, 7))
    sun = circle(0, 30, 66, vertical(GOLD[0], DAWN[1], DAWN[2]), stroke=GOLD[0], stroke_width=3)
    edge = dict(stroke=INK, stroke_width=3)
    sword = (path("M-14,-58 V150 L0,188 L14,150 V-58Z", horizontal((0, WHITE), (.5, SILVER[1]), (.5, SILVER[2]), (1, SILVER[1])), **edge)
             + rect(-6, -116, 12, 52, horizontal(*ROYAL), 3, **edge)
             + path("M0,-74 Q30,-62 58,-80 Q50,-48 0,-48 Q-50,-48 -58,-80 Q-30,-62 0,-74Z", vertical(*GOLD), **edge)
             + diamond(0, -60, 11, 15, vertical(*RED), **edge) + diamond(0, -124, 12, 15, vertical(*GOLD), **edge))
    return circle(0, 10, 165, halo(DAWN[0], .9)) + spikes + sun + sword


def logo():
    name = 'D<tspan font-size="84">AWNBRAN</tspan>D'
    metal = vertical((0, WHITE), (.35, GOLD[0]), (.55, GOLD[1]), (.8, DAWN[1]))
    rule = rect(70, 272, 620, 3, horizontal((0, GOLD[1], 0), (.3, GOLD[0]), (.7, GOLD[0]), (1, GOLD[1], 0)))
    body = (rule + placed(emblem(), 380, 156) + group(text(name, 380, 256, 108, INK, 9), filter=blur(6), opacity=.7)
            + text(name, 380, 250, 108, INK, 7, GOLD[2]) + text(name, 380, 250, 108, metal, 5))
    return Picture(760, 352, body)


def window_backdrop():
    body = group(landscape(FIRST_LIGHT, 3), filter=blur(5)) + rect(0, 0, WIDTH, HEIGHT, radial((0, NIGHT, .25), (1, INK, .75), r=.75))
    return small(rect(0, 0, WIDTH, HEIGHT, NIGHT) + body)


def small(body):
    return Picture(WIDTH // 2, HEIGHT // 2, placed(body, 0, 0, .5))


def outputs():
    yield "Textures/Logo.png", logo().save_sharp
    yield "Textures/Emblem.png", Picture(256, 256, placed(emblem(), 128, 112, .74)).save_sharp
    yield "Textures/LoginBackground.jpg", Picture(WIDTH, HEIGHT, landscape(DAYBREAK, 11)).save
    yield "Textures/LogoBackground.jpg", Picture(WIDTH, HEIGHT, landscape(FIRST_LIGHT, 5, 800, 570, None)).save
    yield "Textures/LoadingBackground.jpg", Picture(WIDTH, HEIGHT, landscape(MORNING, 8, 560, 400, 1040)).save
    yield "Textures/WindowBackdrop.jpg", window_backdrop().save
