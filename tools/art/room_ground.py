"""The ground of a dungeon room as one mesh, with the shade of its scenery and the light of its lamps painted in."""
from layouts import STAIRS_DEPTH, STAIRS_RISE, distance_outside, nearest_border
from mesh import *
from palette import *
from places import patch, ring, sun_inlay, weathered

CELL = 1.5
FAR_CELLS = (2, 4, 8, 14, 24)  # beyond the room the cells grow, until the fog has swallowed the ground
FLAGSTONE, JOINT = 2, .05
STEPS = 5
# All lies just below the height that figures stand at, so that their shadows and the warnings of attacks cover it.
SOIL_Y, ROAD_Y, PAVING_Y, SPECK_Y, EMBLEM_Y = -.04, -.03, -.02, -.012, -.008


def _patches(points):
    """From 0 to 1, in blotches a few metres across."""
    x, z = points.T
    return (.5 + .3 * np.sin(.55 * x + 1.9 * np.sin(.37 * z)) + .2 * np.sin(.83 * z + 1.3 * np.sin(.61 * x + 2)))[:, None]


def _blend(first, second, shares):
    return np.array(first) * (1 - shares) + np.array(second) * shares


def _grid_lines(low, high, extra=()):
    inner = np.arange(low - 2 * CELL, high + 3 * CELL, CELL)
    outer = np.cumsum(FAR_CELLS)
    return sorted({*(inner[0] - outer), *inner, *(inner[-1] + outer), *extra})


def _soil(layout, theme):
    (left, near), (right, far) = np.min(layout.outline, axis=0), np.max(layout.outline, axis=0)
    stairs = () if layout.stairs_z is None else (layout.stairs_z, layout.stairs_z + STAIRS_DEPTH)
    mesh = surface([[(x, SOIL_Y, z) for x in _grid_lines(left, right)] for z in _grid_lines(near, far, stairs)[::-1]], WHITE, closed=False)
    mesh = mesh if mesh.vertices[0, NORMAL][1] > 0 else Mesh(mesh.vertices[::-1]).changed(NORMAL, (0, 1, 0))
    points = mesh.vertices[:, (0, 2)]
    outside = _blend(*map(rgb, theme.outside), _patches(points))
    floor = _blend(*map(rgb, theme.floor), _patches(points))
    if theme.paved_share:
        floor = _blend(floor * .62, outside, .45)
    beyond = distance_outside(layout.fenced_outline(), points)[:, None]
    return mesh.changed(COLOUR, _blend(floor, outside, np.clip(beyond / 1.6 + .15, 0, 1)))


def _road(layout, aside, colour, chance):
    """From far behind one door to far behind the other, or to the middle of a dead end, in a curve past the origin, or that far aside of it along X."""
    start, end = np.array(layout.entry, float), np.array(layout.exit or (0, 0), float)
    shares = np.linspace(0, 1, round(np.linalg.norm(end - start) / 1.2))
    bend = [point + (aside * min(1, 1.6 * math.sin(math.pi * share) ** 2), 0) for share, point in zip(shares, layout.way(shares))]
    before, after = ([door + layout.outward(door) * d for d in np.arange(1.5, 20, 1.5)] if layout.outward(door) is not None else []
                     for door in (start, end))
    middle = np.array(before[::-1] + bend + after)
    across = unit(np.gradient(middle, axis=0))[:, ::-1] * (1, -1)
    rows = [[(x, ROAD_Y, z) for share in (1, .6, -.6, -1) for x, z in [point + side * share * chance.uniform(1.35, 1.75)]]
            for point, side in zip(middle, across)]
    mesh = surface(rows, colour, closed=False)
    return mesh.changed(COLOUR, mesh.vertices[:, COLOUR] * (.9 + .14 * _patches(2 * mesh.vertices[:, (0, 2)])))


def _flagstones(layout, theme, chance):
    outline, stones = layout.fenced_outline(), []
    (left, near), (right, far) = np.min(outline, axis=0), np.max(outline, axis=0)
    foot = far + FLAGSTONE if layout.stairs_z is None else layout.stairs_z
    rows = [*np.arange(foot - FLAGSTONE, near - FLAGSTONE, -FLAGSTONE), *np.arange(foot + STAIRS_DEPTH, far, FLAGSTONE)]
    for row, z in enumerate(rows):
        for x in np.arange(math.floor(left) - row % 2, right, FLAGSTONE):
            corners = np.array([(JOINT, JOINT), (FLAGSTONE - JOINT, JOINT), (FLAGSTONE - JOINT,) * 2, (JOINT, FLAGSTONE - JOINT)]) + (x, z)
            border, beyond = nearest_border(outline, corners)
            if beyond.min() > -.1 or chance.random() > theme.paved_share:
                continue
            # A stone that reaches under the wall is cut back to it.
            corners = np.where(beyond[:, None] > .5, border + unit(corners - border) * .5, corners)
            stones.append(patch([(x, PAVING_Y, z) for x, z in corners], weathered(mix(*theme.floor, chance.random()), chance, .08)))
    return join(stones)


def _spots(layout, area_each, chance):
    low, high = np.min(layout.outline, axis=0), np.max(layout.outline, axis=0)
    spots = np.array([[chance.uniform(a, b) for a, b in zip(low, high)] for _ in range(min(round(np.prod(high - low) / area_each), 240))])
    return spots[distance_outside(layout.outline, spots) < -.5]


def _tufts(layout, colour, chance):
    """Three blades each, turned to the camera and lit like the ground."""
    def blade(lean):
        return surface([[(-.06, 0, 0), (.06, 0, 0)], [(lean, chance.uniform(.2, .36), 0)] * 2], (colour, mix(colour, GREEN[0], .3)), closed=False)

    tufts = join(join(blade(lean).moved(lean * .6) for lean in (-.16, 0, .16)).turned(y=225).moved(x, SOIL_Y, z) for x, z in _spots(layout, 6, chance))
    return tufts.changed(NORMAL, (0, 1, 0))


def _specks(layout, theme, chance):
    return join(lathe([(chance.uniform(.07, .15), 0), (0, 0)], colour, 4).turned(y=chance.uniform(0, 90))
                .moved(x + chance.uniform(-.4, .4), SPECK_Y, z + chance.uniform(-.4, .4))
                for x, z in _spots(layout, 12, chance) for colour in [chance.choice(theme.specks)] * 2)


def _emblem(radius, stone):
    gold = mix(GOLD[1], stone, .3)
    return (ring(0, radius, EMBLEM_Y - .002, mix(stone, INDIGO, .16), 24) + ring(radius - .35, radius - .2, EMBLEM_Y + .003, gold, 24)
            + sun_inlay(radius * .7, EMBLEM_Y + .003, gold).scaled(1, .3, 1))


def _stairs(layout, stone):
    left, right = np.min(layout.outline, axis=0)[0] - 1, np.max(layout.outline, axis=0)[0] + 1
    tread = STAIRS_DEPTH / STEPS
    return join(box(right - left, STAIRS_RISE * (step + 1) / STEPS - .005, tread, (mix(stone, INDIGO, .5), mix(stone, INDIGO, .08 * (step % 2))))
                .moved((left + right) / 2, 0, layout.stairs_z + tread * (step + .5)) for step in range(STEPS))


def _shaded(mesh, shades, lamps, lamplight):
    points, colours = mesh.vertices[:, (0, 2)], mesh.vertices[:, COLOUR].copy()
    light = np.ones(len(points))
    for x, z, radius in shades:
        light = np.minimum(light, 1 - .3 * np.exp(-(np.linalg.norm(points - (x, z), axis=1) / radius) ** 2))
    colours *= light[:, None] ** (1, .9, .6)
    for x, z in lamps:
        colours += np.outer(.26 * np.exp(-(np.linalg.norm(points - (x, z), axis=1) / 3) ** 2), rgb(lamplight))
    return mesh.changed(COLOUR, colours.clip(0, 1))


def _from_above(mesh):
    """What lies on top comes first, so that nothing is drawn below it: each pixel of a wet floor is dear."""
    heights = mesh.vertices[:, 1].reshape(-1, 3).max(axis=1)
    triangles = mesh.vertices.reshape(-1, 3, mesh.vertices.shape[1])
    return Mesh(triangles[np.argsort(-heights, kind="stable")].reshape(mesh.vertices.shape))


def ground(layout, theme, shades, lamps, mark, chance):
    """Shades are (x, z, radius), lamps (x, z). The mark lies on the floor. The mesh is mirrored, because the game mirrors it again on reading."""
    layers = [_soil(layout, theme), _specks(layout, theme, chance)]
    if theme.road:
        layers += [_road(layout, aside, theme.road, chance).moved(y=.003 * i) for i, aside in enumerate(layout.roads)]
    if theme.tuft:
        layers.append(_tufts(layout, theme.tuft, chance))
    if theme.paved_share:
        layers.append(_flagstones(layout, theme, chance))
    if layout.emblem_radius:
        layers.append(_emblem(layout.emblem_radius, theme.stone))
    mesh = _from_above(join([*layers, mark]))
    mesh = mesh.changed(1, mesh.vertices[:, 1] + layout.height(mesh.vertices[:, 2]))
    if layout.stairs_z is not None:
        mesh += _stairs(layout, theme.stone)
    return _shaded(mesh, shades, lamps, theme.lamplight).mirrored()
