"""Which models and clips are written where."""
from functools import partial

import gltf
import motions
import places
import props
import skeleton
import templates
from cast import HEROES, MONSTERS

SAMPLE_HERO, SAMPLE_MONSTER = HEROES[10101], MONSTERS[0]
BOSS_VIEW_HEIGHT = .6  # where the camera looks; lower puts the head behind the boss's bar, higher the hero behind the messages


def sample_clips(style):
    names = {"idle": f"{style}_wait", "run": "run", "walk": "walk", "attack1": f"{style}_attack1", "attack2": f"{style}_attack2",
             "attack3": f"{style}_attack3", "skill": f"{style}_skill2", "dodge": "dodge", "hit": "hit", "death": "die", "victory": "cheer"}
    return [motions.clip(motion, name) for name, motion in names.items()]


def write_character(character, path):
    """Without clips: the battle loads those that the character's pose names."""
    body = gltf.Node("Body", mesh=character.mesh(), joints=character.rest)
    markers = [("boss_view", BOSS_VIEW_HEIGHT)] * character.is_boss
    gltf.write(path, [skeleton.rig(character.rest, skeleton.blob_shadow(), character.top, markers), body])


def write_sample(character, path):
    body = gltf.Node("Body", mesh=character.mesh(), joints=character.rest)
    gltf.write(path, [skeleton.rig(character.rest), body], sample_clips(character.style))


def write_clip(motion, path):
    gltf.write(path, [skeleton.rig()], [motions.clip(motion)])


def write_nodes(build, path):
    gltf.write(path, build())


def outputs():
    yield "Model/Sample/Hero.glb", partial(write_sample, SAMPLE_HERO)
    yield "Model/Sample/Monster.glb", partial(write_sample, SAMPLE_MONSTER)
    yield "Model/Sample/Room.glb", partial(write_nodes, places.room)
    for character in (*HEROES.values(), *MONSTERS):
        yield f"Model/{character.name}.glb", partial(write_character, character)
        yield f"Model/{character.name}.tree", partial(templates.write, character, character not in MONSTERS)
    yield "Model/Gloam_King_Giant.tree", partial(templates.write_giant, next(each for each in MONSTERS if each.name == "Gloam_King"), 1.8)
    for motion in motions.MOTIONS:
        yield f"Model/animation/{motion}.glb", partial(write_clip, motion)
    for name, nodes in props.MODELS.items():
        yield f"{name}.glb", partial(gltf.write, nodes=nodes)
    for nodes, clip in props.CLIPS:
        yield f"Model/animation/{clip.name}.glb", partial(gltf.write, nodes=nodes, clips=[clip])
