"""The templates that make the characters' models fit for a battle: capsule, animation, wing mount, cape, ragdoll."""
from skeleton import BONES

# Bone: (mass, the capsule's centre along the bone, radius, height, twist range, swing, side swing). Elbows and knees only twist.
RAGDOLL = {"Spine": (14, .2, .15, .38, (-20, 20), 30, 15), "Head": (6, .26, .25, .5, (-40, 40), 30, 20)}
for side in ("Left", "Right"):
    RAGDOLL |= {f"{side}Arm": (3, -.1, .055, .22, (-20, 20), 100, 80), f"{side}ForeArm": (3, -.14, .055, .28, (-100, 0), 0, 0),
                f"{side}UpLeg": (6, -.14, .07, .28, (-20, 20), 60, 30), f"{side}Leg": (5, -.19, .07, .38, (0, 100), 0, 0)}


def _path(bone):
    parent = BONES[bone][0]
    return f"{_path(parent) if parent else 'Reference'}/{bone}"


def _ragdoll():
    """The parts are switched off: they are only the pattern from which a dying monster builds its ragdoll."""
    def part(bone, mass, capsule):
        return [f"  {_path(bone)}", f"    + RigidBody enabled=false mass={mass} angularDrag=2", f"    + CapsuleCollider enabled=false {capsule}"]

    lines = part("Hips", 12, "along=x radius=0.13 height=0.36")
    for bone, (mass, centre, radius, height, (low, high), swing, side_swing) in RAGDOLL.items():
        axes = "twistAxis=0,1,0 swingAxis=1,0,0 " if swing else ""
        lines += part(bone, mass, f"center=0,{centre},0 radius={radius} height={height}")
        lines.append(f"    + SwingJoint enabled=false connectedBody={BONES[bone][0]} {axes}lowTwistDegrees={low} highTwistDegrees={high} "
                     f"swingDegrees={swing} sideSwingDegrees={side_swing}")
    return lines


def write_giant(character, scale, path):
    """The same figure, that much larger; the camera looks at its chest instead of its knees."""
    path.write_text(f"""# Made by tools/art/templates.py.
{path.stem} from=Model/{character.name}
  + CapsuleCollider radius=0.7
  + Stature scale={scale}
  Reference
    boss_view at=0,0,0.8
""")


def write(character, is_hero, path):
    lines = ["# Made by tools/art/templates.py.", f"{character.name} from=Model/{character.name}",
             f"  + CapsuleCollider isTrigger center=0,0.9,0 radius={.2 + .2 * character.girth:.2f} height=1.8", "  + CharAnimation"]
    if is_hero:
        lines.append(f"  + WingParameter ids=1 datas=[{{parentName=spine localPosition=0,0.26,{-.24 * character.girth:.2f}}}]")
        lines += ["  + DynamicBoneControl ToggleAll", f"  {_path('Cape')}", "    + SpringBones tip=0,-0.8,-0.2 limitDegrees=25"]
    if character.ragdoll:
        lines += _ragdoll()
    path.write_text("\n".join(lines) + "\n")
