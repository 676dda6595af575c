"""The skeleton that every character shares, so that every clip fits every one of them.

A pose maps bone names to (x, y, z) angles. "lift" raises the body off the ground, "travel" carries it forward.
"camera" and "looks_at" are points of a cut-in. "opposite" is how far ahead a hero stands who is hung from "T_GP", and "held" where
a grab carries those whom it has caught.
"""
import numpy as np

from gltf import Node
from mesh import *

# Bone: (parent, where it rests). At rest the arms hang and no bone is turned. The character's left is +X.
BONES = {"Hips": (None, (0, .72, 0)), "Spine": ("Hips", (0, .82, 0)), "Head": ("Spine", (0, 1.24, 0)),
         "Cape": ("Spine", (0, 1.2, -.12))}
for side, sign in (("Left", 1), ("Right", -1)):
    BONES.update({f"{side}Arm": ("Spine", (sign * .27, 1.13, 0)), f"{side}ForeArm": (f"{side}Arm", (sign * .29, .92, 0)),
                  f"{side}Hand": (f"{side}ForeArm", (sign * .3, .7, 0)), f"{side}UpLeg": ("Hips", (sign * .11, .68, 0)),
                  f"{side}Leg": (f"{side}UpLeg", (sign * .115, .4, 0)), f"{side}Foot": (f"{side}Leg", (sign * .12, .12, 0))})
NUMBERS = {name: number for number, name in enumerate(BONES)}
REST = {name: np.array(place, float) for name, (_, place) in BONES.items()}

# The battle code holds "Reference" at this rotation, so below it Z is up and -Y the front.
REFERENCE = rotation(x=-90)

# Spheres (bone, offset, radius) of which the lowest rests on the ground.
CONTACTS = [("Hips", (0, 0, 0), .17), ("Head", (0, .28, 0), .27),
            *((f"{side}Foot", (0, -.12, z), 0) for side in ("Left", "Right") for z in (-.06, .16))]


def on(bone, mesh):
    return mesh.changed(BONE, NUMBERS[bone])


def on_both(bone, left_mesh):
    return on(f"Left{bone}", left_mesh) + on(f"Right{bone}", left_mesh.mirrored())


def solve(pose, rest=REST):
    """The rotation and position of each bone in the model's space."""
    frames = {}
    for name, (parent, _) in BONES.items():
        turn, place = frames.get(parent, (np.eye(3), np.zeros(3)))
        frames[name] = (turn @ rotation(*pose.get(name, ())), place + turn @ (rest[name] - rest.get(parent, 0)))
    lowest = min((frames[bone][1] + frames[bone][0] @ offset)[1] - radius for bone, offset, radius in CONTACTS)
    shift = (0, pose.get("lift", 0) - lowest, pose.get("travel", 0))
    return {name: (turn, place + shift) for name, (turn, place) in frames.items()}


def posed(mesh, pose, rest):
    turns, places = map(np.array, zip(*solve(pose, rest).values()))
    origins, vertices = np.array(list(rest.values())), mesh.vertices
    positions = normals = 0
    for column, weight in ((BONE, 1 - vertices[:, [SHARE]]), (OTHER_BONE, vertices[:, [SHARE]])):
        bones = vertices[:, column].astype(int)
        positions += weight * (np.einsum("nij,nj->ni", turns[bones], vertices[:, POSITION] - origins[bones]) + places[bones])
        normals += weight * np.einsum("nij,nj->ni", turns[bones], vertices[:, NORMAL])
    return mesh.changed(POSITION, positions).changed(NORMAL, unit(normals))


def blob_shadow():
    disc = lathe([(.55, .02), (.3, .02), (0, .02)], "#000000", 12)
    return disc.changed(ALPHA, np.where(np.linalg.norm(disc.vertices[:, POSITION], axis=1) > .5, 0, .4))


def rig(rest=REST, shadow=None, top=2.05, extra_markers=()):
    """The node "Reference", with the bones and the markers (name, height) that the game looks for."""
    def bone(name):
        children = [bone(child) for child, (parent, _) in BONES.items() if parent == name]
        return Node(name, rest[name] - rest.get(BONES[name][0], 0), children=children)

    hips = bone("Hips")
    hips.translation, hips.rotation = REFERENCE.T @ hips.translation, REFERENCE.T
    control = Node("APControl", children=[Node("Blob", mesh=shadow.transformed(REFERENCE.T))] if shadow else [])
    markers = [Node(name, (0, 0, height)) for name, height in (("T_CA", 0), ("Hipsd", .72), ("TopPos", top), *extra_markers)]
    markers.append(Node("T_GP", rotation=REFERENCE.T))  # upright, as whoever hangs from it should be
    return Node("Reference", rotation=REFERENCE, children=[control, hips, *markers])
