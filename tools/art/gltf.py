"""Writes node trees, skins and clips as binary glTF."""
import json
import struct
from dataclasses import dataclass, field

import numpy as np

from mesh import ALPHA, BONE, COLOUR, NORMAL, OTHER_BONE, POSITION, SHARE, Mesh

COMPONENT_TYPES = {"uint8": 5121, "uint16": 5123, "uint32": 5125, "float32": 5126}
SHAPES = {1: "SCALAR", 3: "VEC3", 4: "VEC4", 16: "MAT4"}


@dataclass
class Node:
    name: str
    translation: tuple = (0, 0, 0)
    rotation: np.ndarray = field(default_factory=lambda: np.eye(3))
    mesh: Mesh = None
    children: list = field(default_factory=list)
    joints: dict = None  # of a skinned mesh: where each of its bones rests, by name, in the order of their numbers
    shader: str = None  # if not the one that scenery and figures get


@dataclass
class Clip:
    name: str
    times: np.ndarray
    tracks: dict  # (node name, "translation", "rotation" or "scale") -> a vector or quaternion for each time


def quaternion(matrix):
    """(x, y, z, w) of a rotation matrix."""
    (xx, xy, xz), (yx, yy, yz), (zx, zy, zz) = matrix
    products = np.array([[1 + xx - yy - zz, xy + yx, xz + zx, zy - yz], [xy + yx, 1 - xx + yy - zz, yz + zy, xz - zx],
                         [xz + zx, yz + zy, 1 - xx - yy + zz, yx - xy], [zy - yz, xz - zx, yx - xy, 1 + xx + yy + zz]])
    largest = products[products.diagonal().argmax()]
    return largest / np.linalg.norm(largest)


def rotation_track(matrices):
    """Quaternions of which each takes the short way from the one before."""
    track = [quaternion(matrices[0])]
    for turn in map(quaternion, matrices[1:]):
        track.append(turn if turn @ track[-1] >= 0 else -turn)
    return np.array(track)


class _Document:
    def __init__(self):
        self.json = {"asset": {"version": "2.0", "generator": "Dawnbrand tools/art"}, "scene": 0}
        self.binary = b""
        self.node_numbers = {}
        self.skinned = []

    def add(self, kind, entry):
        """The entry's number in its list; equal entries are kept once."""
        entries = self.json.setdefault(kind, [])
        if entry not in entries:
            entries.append(entry)
        return entries.index(entry)

    def accessor(self, values, kind, **extra):
        values = np.ascontiguousarray(values, kind).reshape(len(values), -1)
        view = self.add("bufferViews", {"buffer": 0, "byteOffset": len(self.binary), "byteLength": values.nbytes})
        self.binary += values.tobytes() + bytes(-values.nbytes % 4)
        return self.add("accessors", {"bufferView": view, "componentType": COMPONENT_TYPES[kind], "count": len(values),
                                      "type": SHAPES[values.shape[1]], **extra})

    def bounded_accessor(self, values):
        values = np.asarray(values, "float32").reshape(len(values), -1)
        return self.accessor(values, "float32", min=values.min(axis=0).tolist(), max=values.max(axis=0).tolist())

    def mesh(self, node):
        vertices, indices = np.unique(node.mesh.vertices.round(4) + 0.0, axis=0, return_inverse=True)
        colours = np.column_stack((vertices[:, COLOUR], vertices[:, ALPHA])).clip(0, 1)
        attributes = {"POSITION": self.bounded_accessor(vertices[:, POSITION]),
                      "NORMAL": self.accessor(vertices[:, NORMAL], "float32"),
                      "COLOR_0": self.accessor((colours * 255).round(), "uint8", normalized=True)}
        if node.joints:
            share, unused = (vertices[:, SHARE] * 255).round(), np.zeros((len(vertices), 2))
            other = np.where(share > 0, vertices[:, OTHER_BONE], 0)
            attributes["JOINTS_0"] = self.accessor(np.column_stack((vertices[:, BONE], other, unused)), "uint8")
            attributes["WEIGHTS_0"] = self.accessor(np.column_stack((255 - share, share, unused)), "uint8", normalized=True)
        blended = colours[:, 3].min() < 1
        material = {"name": "Translucent" if blended else "Painted", "alphaMode": "BLEND" if blended else "OPAQUE",
                    "pbrMetallicRoughness": {"metallicFactor": 0}}
        if node.shader:
            material |= {"name": node.shader, "extras": {"shader": node.shader}}
        primitive = {"attributes": attributes, "material": self.add("materials", material),
                     "indices": self.accessor(indices.ravel(), "uint16" if len(vertices) < 65535 else "uint32")}
        return self.add("meshes", {"name": node.name, "primitives": [primitive]})

    def node(self, node):
        entry = {"name": node.name}
        number = self.node_numbers[node.name] = self.add("nodes", entry)
        if np.any(node.translation):
            entry["translation"] = np.round(node.translation, 5).tolist()
        if not np.allclose(node.rotation, np.eye(3)):
            entry["rotation"] = quaternion(node.rotation).round(7).tolist()
        if node.mesh:
            entry["mesh"] = self.mesh(node)
        if node.joints:
            self.skinned.append((entry, node.joints))
        if node.children:
            entry["children"] = [self.node(child) for child in node.children]
        return number

    def skin(self, joints):
        inverse_binds = np.tile(np.eye(4), (len(joints), 1, 1))
        inverse_binds[:, 3, :3] = -np.array(list(joints.values()))
        numbers = [self.node_numbers[name] for name in joints]
        return self.add("skins", {"joints": numbers, "skeleton": numbers[0],
                                  "inverseBindMatrices": self.accessor(inverse_binds, "float32")})

    def clip(self, clip):
        every_time, both_ends = self.bounded_accessor(clip.times), self.bounded_accessor(clip.times[[0, -1]])
        channels, samplers = [], []
        for (name, path), values in clip.tracks.items():
            still = np.allclose(values, values[0], atol=1e-5)
            channels.append({"sampler": len(samplers), "target": {"node": self.node_numbers[name], "path": path}})
            samplers.append({"input": both_ends if still else every_time,
                             "output": self.accessor(values[:2] if still else values, "float32")})
        self.add("animations", {"name": clip.name, "channels": channels, "samplers": samplers})


def write(path, nodes, clips=()):
    """Node names must be unique. Vertex colours are stored as they should be displayed."""
    document = _Document()
    document.add("scenes", {"name": path.stem, "nodes": [document.node(node) for node in nodes]})
    for entry, joints in document.skinned:
        entry["skin"] = document.skin(joints)
    for clip in clips:
        document.clip(clip)
    document.add("buffers", {"byteLength": len(document.binary)})

    text = json.dumps(document.json, separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    chunks = struct.pack("<I4s", len(text), b"JSON") + text + struct.pack("<I4s", len(document.binary), b"BIN") + document.binary
    path.write_bytes(struct.pack("<4sII", b"glTF", 2, 12 + len(chunks)) + chunks)
