#!/usr/bin/env python3
"""Checks the shape of the house: who may include whom, no circle of headers, no overgrown file, no loose end."""
import collections
import graphlib
import pathlib
import re
import sys

ROOT = pathlib.Path(__file__).resolve().parent.parent
LONGEST_FILE = 800
MOST_FILES_IN_A_FOLDER = 40
INCLUDE = re.compile(r'^#include ([<"])(.+)[>"]', re.MULTILINE)
THIRD_PARTY = re.compile(r"SDL|GL/|AL/|bt[A-Z]|Bullet|LinearMath|curl/|ft2build|hb[.-]|png\.h|turbojpeg|vorbis/|nlohmann/|tiny_gltf|imgui|enet/")
# A folder and the only folders it may include from; the first entry that fits a file decides.
MAY_INCLUDE = {
    "engine/core/": ("engine/core/",),
    "engine/udp/": ("engine/core/", "engine/udp/"),
    "engine/": ("engine/",),
    "game/data/table/": ("engine/core/", "game/data/table/"),
    "game/rules/": ("engine/core/", "game/data/table/", "game/rules/"),
    "game/worth/": ("engine/core/", "game/data/table/", "game/data/DataTypes.h", "game/rules/", "game/worth/"),
    "game/": ("engine/", "game/"),
    "server/": ("engine/core/", "game/data/table/", "game/data/DataTypes.h", "game/data/VersionControl.h", "game/rules/", "game/worth/",
                "engine/device/store/PracticeOrder.h", "engine/udp/", "server/"),
}
# These bring dozens of headers with them, so only sources include them.
HUBS = ("game/model/player/MainPlayer.h", "game/ui/framework/CUIManager.h", "game/data/CommonData.h", "game/session/Main.h",
        "engine/widgets/Widgets.h")
SCREENS = "game/ui/screens/"
# How many sources may see the header of one topic of the account, themselves or through other headers. They are compiled in about
# half as many objects, so that a line more in a topic costs seconds.
TOPICS = "game/model/player/"
MOST_READERS_OF_A_TOPIC = 90

# The floors of game/, from the ground up. A file includes from its own floor and from those below.
FLOORS = [
    ("data/table", "rules"),
    ("foundation",),
    ("session", "net", "assets", "data", "worth", "audio", "platform"),
    ("model",),
    ("ui/framework",),
    ("fx", "battle", "lobby", "netplay", "devtools", "ui/screens", "ui/seams"),
    ("startup", "main.cpp"),
]
# The includes that still run upward: the source, and the headers that it may have.
UPWARD = {
    "ObjectPoolBase.cpp": ("ZephMainController.h", "HUDGameUI.h", "GameSFX.h"),
    "CGameObjectUtil.cpp": ("ReadAssetFile.h",),
    "DebugFight.cpp": ("CommonData.h",),
    "ResourcesLoader.cpp": ("NPCController.h", "Scene3D.h"),
    "GameSoundManager.cpp": ("BattleInfo.h",),
    "EnemyInfo.cpp": ("BattleInfo.h", "Scene3D.h"),
    "RoundInfo.cpp": ("BattleInfo.h",),
    "RoundInfo.h": ("EliteSkillManager.h",),
    "CUIWindow.cpp": ("ShakeController.h",),
    "CUIWindowView.cpp": ("NewGuideButton.h",),
    "ClippedEffects.cpp": ("SetParticleDepth.h",),
    "ConnectOverlay.cpp": ("LoginPanel.h",),
    "HintConditions.cpp": ("UILobby.h",),
    "Surroundings.cpp": ("UILobby.h", "LobbyMain.h"),
    "UIAutoResize.cpp": ("ZephMainController.h",),
    "UIPageManager.cpp": ("HUDGameUI.h", "Scene3D.h"),
}


def floor_of(name):
    """Nothing outside game/, and for a folder of game/ that no floor lists."""
    return next((floor for floor, homes in enumerate(FLOORS) if f"{name}/".startswith(tuple(f"game/{home}/" for home in homes))), None)


def floor_faults(includes):
    allowed = {(source, header) for source, headers in UPWARD.items() for header in headers}
    used = set()
    for name, paths in includes.items():
        if not name.startswith("game/"):
            continue
        if floor_of(name) is None:
            yield f"{name} lies on no floor: add its folder to FLOORS"
            continue
        for path in paths:
            pair = (name.split("/")[-1], path.split("/")[-1])
            if (floor_of(path) or 0) <= floor_of(name):
                continue
            used.add(pair)
            if pair not in allowed:
                yield f"{name} includes {path} from a higher floor: move one of them, or go through a seam"
    yield from (f"{source} no longer needs {header}: take it out of UPWARD" for source, header in sorted(allowed - used))


def crowded_folders(names):
    for folder, count in collections.Counter(name.rpartition("/")[0] for name in names).items():
        if count > MOST_FILES_IN_A_FOLDER:
            yield f"{folder} has {count} files: split it by topic"


def makes_header_fat(name, included):
    if not (name.startswith("game/") and name.endswith(".h")):
        return False
    return included in HUBS or included.startswith(SCREENS) and not name.startswith(SCREENS)


def crowded_topics(texts, includes):
    """All topics but the managers, which `Player.h` shows to half of the game."""
    readers = collections.Counter()
    for source in (name for name in texts if name.endswith(".cpp")):
        seen, waiting = {source}, [source]
        while waiting:
            new = set(includes.get(waiting.pop(), ())) - seen
            seen |= new
            waiting += new
        readers.update(seen)
    for name, text in texts.items():
        is_topic = name.startswith(TOPICS) and re.search(r"class (\w+) : [^{]*public PlayerTopic<\1>", text)
        if is_topic and not name.endswith("/PlayerManagers.h") and readers[name] > MOST_READERS_OF_A_TOPIC:
            yield f"{name} is seen by {readers[name]} sources: include it in fewer headers, or split the topic"


def faults_of(name, text):
    if text.count("\n") > LONGEST_FILE:
        yield f"{name} has more than {LONGEST_FILE} lines: split it by topic"
    if name.endswith(".h") and "#pragma once" not in text:
        yield f"{name} lacks #pragma once"
    allowed = next((folders for home, folders in MAY_INCLUDE.items() if name.startswith(home)), "")
    for quote, included in INCLUDE.findall(text):
        if quote == '"' and not (ROOT / included).is_file():
            yield f"{name} includes {included}, which is no path from the root"
        elif quote == '"' and not included.startswith(allowed):
            yield f"{name} may not include {included}"
        elif makes_header_fat(name, included):
            yield f"{name} includes {included}: declare what it needs, and include that in the source"
        elif quote == "<" and name.startswith("game/") and THIRD_PARTY.match(included):
            yield f"{name} includes {included}: third-party headers stay in the engine"


def loose_ends(texts):
    """The requests and windows that the game names and nobody provides. Their names are written whole, to be found."""
    def quoted(home, pattern):
        return {(name, found) for name, text in texts.items() if name.startswith(home)
                for found in re.findall(f'"({pattern})"', re.sub(r"//.*", "", text))}

    routes = {action for _, action in quoted("server/", r"[a-z_]+/\w+")}
    families = "|".join({action.split("/")[0] for action in routes})
    for name, action in sorted(quoted("game/", rf"(?:{families})/\w*")):
        if action not in routes:
            yield f"{name} sends {action}, which the practice server doesn't answer"
    for name, start in sorted(quoted("game/", r"UILocal/Prefabs/[\w/]*\w")):
        if not any((ROOT / "content").glob(f"{start}*")):
            yield f"{name} names the template {start}, which content/ lacks"


def circle_in(graph, what):
    try:
        graphlib.TopologicalSorter(graph).prepare()
    except graphlib.CycleError as error:
        yield f"a circle of {what}: " + " <- ".join(error.args[1])


def main():
    texts = {str(path.relative_to(ROOT)): path.read_text(encoding="utf-8")
             for folder in ("engine", "game", "server", "tests", "tools")
             for path in sorted((ROOT / folder).rglob("*")) if path.suffix in (".h", ".cpp")}
    includes = {name: [path for quote, path in INCLUDE.findall(text) if quote == '"'] for name, text in texts.items()}
    layers = {}
    for name, paths in includes.items():
        if name.startswith("engine/"):
            layer = name.split("/")[1]
            layers.setdefault(layer, set()).update({path.split("/")[1] for path in paths if "/" in path} - {layer})

    faults = [fault for name, text in texts.items() for fault in faults_of(name, text)]
    faults += [*circle_in(includes, "headers"), *circle_in(layers, "engine layers"), *floor_faults(includes), *crowded_folders(texts),
               *crowded_topics(texts, includes),
               *loose_ends(texts)]
    print("\n".join(faults) or f"{len(texts)} files are in order.")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main())
