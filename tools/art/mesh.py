"""Coloured triangle meshes and the solids they are built from. Metres, Y up, +Z to the front, angles in degrees.

Wherever a colour is asked for, a pair of colours shades from the first end of the solid to the last.
"""
import math

import numpy as np

from palette import rgb

# The columns of a vertex. It follows BONE, and OTHER_BONE by SHARE.
POSITION, NORMAL, COLOUR, ALPHA, BONE, OTHER_BONE, SHARE = slice(0, 3), slice(3, 6), slice(6, 9), 9, 10, 11, 12
COLUMNS = 13


def rotation(x=0, y=0, z=0):
    """The matrix that turns about Z, then X, then Y."""
    (sx, cx), (sy, cy), (sz, cz) = ((math.sin(math.radians(a)), math.cos(math.radians(a))) for a in (x, y, z))
    return (np.array([[cy, 0, sy], [0, 1, 0], [-sy, 0, cy]]) @ np.array([[1, 0, 0], [0, cx, -sx], [0, sx, cx]])
            @ np.array([[cz, -sz, 0], [sz, cz, 0], [0, 0, 1]]))


def unit(vectors):
    return vectors / np.maximum(np.linalg.norm(vectors, axis=-1, keepdims=True), 1e-9)


def _face_normals(positions):
    corners = positions.reshape(-1, 3, 3)
    return np.cross(corners[:, 1] - corners[:, 0], corners[:, 2] - corners[:, 0])


class Mesh:
    """Every three vertices are a counter-clockwise triangle. Operations return a new mesh; + joins two."""

    def __init__(self, vertices=None):
        self.vertices = np.zeros((0, COLUMNS)) if vertices is None else vertices

    def __add__(self, other):
        return join([self, other])

    def changed(self, columns, values):
        vertices = self.vertices.copy()
        vertices[:, columns] = values
        return Mesh(vertices)

    def moved(self, x=0, y=0, z=0):
        return self.changed(POSITION, self.vertices[:, POSITION] + (x, y, z))

    def transformed(self, matrix):
        result = self.changed(POSITION, self.vertices[:, POSITION] @ matrix.T)
        result.vertices[:, NORMAL] = unit(self.vertices[:, NORMAL] @ np.linalg.inv(matrix))
        if np.linalg.det(matrix) < 0:
            result.vertices = result.vertices.reshape(-1, 3, COLUMNS)[:, ::-1].reshape(-1, COLUMNS)
        return result

    def turned(self, x=0, y=0, z=0):
        return self.transformed(rotation(x, y, z))

    def scaled(self, x, y=None, z=None):
        return self.transformed(np.diag((x, x, x) if y is None else (x, y, z)).astype(float))

    def mirrored(self):
        return self.scaled(-1, 1, 1)

    def paired(self):
        return self + self.mirrored()

    def around(self, count, start=0):
        """Copies spaced evenly about the Y axis."""
        return join(self.turned(y=start + 360 * i / count) for i in range(count))

    def faceted(self):
        return self.changed(NORMAL, np.repeat(unit(_face_normals(self.vertices[:, POSITION])), 3, axis=0))

    def two_sided(self):
        back = self.changed(NORMAL, -self.vertices[:, NORMAL]).changed(COLOUR, self.vertices[:, COLOUR] * .75)
        return self + Mesh(back.vertices[::-1])


def join(meshes):
    return Mesh(np.concatenate([Mesh().vertices, *(mesh.vertices for mesh in meshes)]))


def _shades(colour, shares):
    first, last = (colour, colour) if isinstance(colour, str) else colour
    return np.array(rgb(first)) + np.outer(shares, np.subtract(rgb(last), rgb(first)))


def _mesh(positions, normals, colours):
    vertices = np.zeros((len(positions), COLUMNS))
    vertices[:, POSITION], vertices[:, NORMAL], vertices[:, COLOUR], vertices[:, ALPHA] = positions, normals, colours, 1
    return Mesh(vertices)


def surface(rows, colour, closed=True):
    """A smooth skin over rows of points: seen from outside, rows run to the right and follow each other upwards.

    A repeated row makes a crease.
    """
    height, width = len(rows), len(rows[0])
    points = np.array(rows, float).reshape(-1, 3)
    triangles = np.array([triangle for row in range(height - 1) for column in range(width if closed else width - 1)
                          for a, b in [(row * width + column, row * width + (column + 1) % width)]
                          for triangle in ((a, b, b + width), (a, b + width, a + width))])
    faces = _face_normals(points[triangles])
    normals = np.zeros_like(points)
    np.add.at(normals, triangles, unit(faces)[:, None])
    for row in (slice(0, width), slice(-width, None)):
        if np.ptp(points[row], axis=0).max() < 1e-6:
            normals[row] = normals[row].sum(axis=0)
    used = triangles[np.linalg.norm(faces, axis=1) > 1e-9].ravel()
    return _mesh(points[used], unit(normals)[used], _shades(colour, used // width / (height - 1)))


def bearing(degrees, radius=1, y=0):
    """The point at an angle about the Y axis: 0 is the front, 90 is +X."""
    return np.array((radius * math.sin(math.radians(degrees)), y, radius * math.cos(math.radians(degrees))))


def lathe(profile, colour, sides=8):
    """Turns (radius, height) points, bottom first, about the Y axis."""
    return surface([[bearing(360 * (i + .5) / sides, radius, y) for i in range(sides)] for radius, y in profile], colour)


def ball(radius, colour, sides=8, rings=5):
    return lathe([(radius * math.sin(math.pi * i / rings), -radius * math.cos(math.pi * i / rings)) for i in range(rings + 1)],
                 colour, sides)


def drum(radius, height, colour, sides=8, top_radius=None):
    """A flat-sided column or cone that stands on the origin."""
    top = radius if top_radius is None else top_radius
    return lathe([(0, 0), (radius, 0), (top, height), (0, height)], colour, sides).faceted()


def box(width, height, depth, colour):
    """A box that stands on the origin."""
    return drum(math.sqrt(.5), height, colour, 4).scaled(width, 1, depth)


def crystal(radius, height, colour, sides=5):
    return lathe([(0, 0), (radius, height * .4), (0, height)], colour, sides).faceted()


def tube(points, radii, colour, sides=6):
    """A tube through points, with one radius or a radius for each. Its ends are open unless their radius is 0."""
    points = np.array(points, float)
    directions = unit(np.gradient(points, axis=0))
    across, rows = np.eye(3)[np.abs(directions).max(axis=0).argmin()], []
    for point, direction, radius in zip(points, directions, np.broadcast_to(radii, len(points))):
        across = unit(across - direction * (across @ direction))
        frame = np.column_stack((across, direction, np.cross(across, direction)))
        rows.append([point + frame @ bearing(360 * i / sides, radius) for i in range(sides)])
    return surface(rows, colour)


def hoop(radius, thickness, colour, sides=10):
    return lathe([(radius, -thickness), (radius + thickness, 0), (radius, thickness), (radius - thickness, 0), (radius, -thickness)],
                 colour, sides)


def plate(outline, thickness, colour):
    """A counter-clockwise (x, y) outline that swells to a point on both faces: blades, leaves, feathers."""
    middle = np.mean(outline, axis=0)
    rim = [(x, y, 0) for x, y in outline]
    mesh = surface([[(*middle, -thickness)] * len(rim), rim, [(*middle, thickness)] * len(rim)], "#ffffff").faceted()
    heights = mesh.vertices[:, 1]
    return mesh.changed(COLOUR, _shades(colour, (heights - heights.min()) / np.ptp(heights)))


def slab(outline, depth, colour):
    """A convex, counter-clockwise (x, y) outline, extruded along Z."""
    middle = [np.mean(outline, axis=0)] * len(outline)
    rings = ((middle, -depth / 2), (outline, -depth / 2), (outline, depth / 2), (middle, depth / 2))
    return surface([[(x, y, z) for x, y in ring] for ring, z in rings], colour).faceted()


def sunburst(radius, colour, rays=8):
    """The sun of the realm's arms, facing the front."""
    return plate([bearing(-180 * i / rays, radius * (.55 if i % 2 else 1))[::2] for i in range(2 * rays)], radius * .25, colour)
