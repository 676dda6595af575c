"""The upright paintings on the cards of modes and special stages, and the wide ones of raids, funds and packs: what happens
or is to be had there, on its own ground."""
from functools import partial

from palette import *
from scenery import Actor, Scene

SIZE = 294, 414

# A stage's painting is named after its id.
CARDS = {
    "Stage2001": Scene("cave yard", "Deep", [Actor("Vessel", 0, .8, 0, 1.35), Actor("Vessel", -1.1, 1.3, 70, .8), Actor("mushrooms", -1.1, -1.6, 0, 1.5),
                                             Actor("mushrooms", 1.2, -.6, 60, 1.1), Actor("crystals", .5, -3, 0, 1.6, GREEN[0])], 4.6),
    "Stage2002": Scene("cave ring", "Deep", [Actor("crystals", 0, -1, 0, 2.2), Actor("crystals", -1.7, .6, 90, 1.1, PURPLE[0]),
                                             Actor("crystals", 1.6, .8, 200, 1, ROSE[0])], 6),
    "Stage2003": Scene("cave bend", "Deep", [Actor("chest01", -.7, -.4, 18, 1.3), Actor("Gloam_Hoarder", 1, .2, -20, 1.1), Actor("gold03", -1.2, 1.2, 0, 1.6),
                                             Actor("gold03", .1, 1.3, 80, 1.5), Actor("gold03", 1.3, 1.5, 150, 1.4)], 4.4),
    "Stage3001": Scene("crypt terrace", "Deep", [Actor(10101, 0, 0, 15), Actor("tomb", -1.1, -2.2, 20), Actor("brazier", 1.2, -1.2)], 3.6, spot=(0, -3)),
    "Stage3002": Scene("meadow bend", "Dusk", [Actor(10201, 0, .2, -20), Actor("oak", 2, -2.6), Actor("bush", -1.4, -.9)], 3.6, spot=(1, -3)),
    "Stage3003": Scene("abbey terrace", "Sunset", [Actor(10301, 0, .2, 12), Actor("pilgrim_shrine", .9, -2.6, 0, 1.1), Actor("fir", -2, -2.4)], 3.6, spot=(0, -3)),
    "Stage9002": Scene("ruin shrine", "Night", [Actor("Nexus_Dawn", 0, -2.6, 20), Actor("street_lamp", -2, .3), Actor("street_lamp", 2, .3),
                                                Actor("Gloam_Imp", -.9, 1.5, 160), Actor("Gloam_Imp", .9, 1.8, 200)], 6, aim=1.6),
    "AramStory": Scene("meadow siege", "Day", [Actor("Tower_Gloam", .4, -3), Actor(10401, -1, 1.2, 170), Actor(10701, .9, 1.6, 195)], 6.2, aim=1.6),
    "Expedition": Scene("meadow lane", "Dusk", [Actor(10901, -.9, .4, 170), Actor(10801, .9, 0, 190), Actor(11201, 0, -2, 180)], 5.5, spot=(-6, 0),
                        bearing=270, aim=1.6),
    "Raid": Scene("ruin ring", "Dusk", [Actor("Gloam_Warden", 0, -2, 0, 1.9), Actor(10701, -1.1, 2, 160), Actor(10601, 1.1, 2, 200)], 6.8, aim=1.7),
    "WorldBoss": Scene("ruin crater", "Dusk", [Actor("Gloam_King", 0, -3, 0, 3.6), Actor(10101, -1.2, 3.4, 200), Actor(10201, 1.1, 3.6, 160)], 10, aim=3.2),
    "Rune": Scene("cave mine", "Deep", [Actor("Rune_Stone", .3, -.8, 0, 1.3, PURPLE[0]), Actor(10401, -1.2, 1.2, 130)], 4.8, aim=1.2),
    "Endless": Scene("crypt hall", "Deep", [Actor("Gloam_Knight", 0, -1, 0, 1.2), Actor("Gloam_Husk", -1, .5, 15), Actor("Gloam_Husk", 1, .6, -15)], 4.8,
                     bearing=180),
    "AramRank": Scene("meadow siege", "Dusk", [Actor("Tower_Dawn", -1.5, -2.2), Actor("Tower_Gloam", 1.7, -4.4), Actor(10501, -.9, 1.4, 60), Actor(10601, 1, 1.4, -60)],
                      6.2, aim=1.6),
    "PVP": Scene("ruin arena", "Day", [Actor(10101, -.95, 0, 50), Actor(11101, .95, 0, -50)], 3.8),
    "AramGuild": Scene("meadow lanes", "Mist", [Actor("Nexus_Gloam", 0, -3.2, 20, 1.1), Actor("Dawn_Squire", -1.4, 1.2, 165), Actor(10301, 0, 1.8, 180),
                                                Actor("Dawn_Squire", 1.4, 1.2, 195)], 6, aim=1.4, spot=(-9, 0)),
    "NationalWars": Scene("ruin yard", "Day", [Actor("castle", 0, -14), Actor("Dawn_Squire", -1.3, 2.5, 160), Actor("Dawn_Squire", 1.3, 2.5, 200), Actor(10102, 0, 2, 180)],
                          7.5, aim=2.6),
    "Formation": Scene("ruin arena", "Dusk", [Actor(11001, 0, 1.2), Actor(10201, -1.1, -.5, 12), Actor(11201, 1.1, -.5, -12)], 4),
    "Rival": Scene("cave mine", "Deep", [Actor("Rune_Stone", 0, -2, 0, 1.3, GOLD[0]), Actor(10501, -1, 1, 60), Actor(10701, 1, 1, -60)], 4.8, aim=1.2),
}

WIDE_SIZE = 800, 400
WIDE = {
    "Texture/Figure/raid_thornwall": Scene("ruin terrace", "Dusk", [
        Actor("Gloam_Warden", 1.2, -1.6, -12, 1.7), Actor("Gloam_Knight", 3.2, -.4, -20), Actor("Gloam_Knight", -1, -.9, 8),
        Actor(10101, -2.6, 1.6, 130), Actor(10701, -4, 1, 125)], 5, spot=(0, -4), aim=1.5),
    "Texture/Figure/raid_lantern_court": Scene("ruin ring", "Night", [
        Actor("Gloam_Witch", 1.2, -1, -10, 1.5), Actor("street_lamp", -.6, -1.6, 0, 1.2), Actor("street_lamp", 3.2, -1.6, 0, 1.2),
        Actor("Gloam_Hexer", 3, .3, -20), Actor(11001, -2.2, 1.4, 130), Actor(10901, -3.5, .8, 125)], 4.6, aim=1.4),
    "Textures/PackTraveller": Scene("meadow lane", "Day", [
        Actor(10901, -1.6, 0, 15), Actor("Crate", .2, -.2, 20, 1.3), Actor("Crate", 1.5, .2, 60, 1.1), Actor("Barrel", 2.6, -.5, 0, 1.2),
        Actor("bag", .9, 1.1, 0, 1.1), Actor("chest04_small", -.1, 1.2, 10, .8)], 3.2, spot=(-6, 0), bearing=250, aim=.9),
    "Textures/PackSummoner": Scene("ruin shrine", "Night", [
        Actor("chest01_small", .6, .4, -10, 1.7), Actor(10301, -1.5, .1, 25), Actor("crystals", 2.6, -.5, 0, .9, PURPLE[0]),
        Actor("crystals", -3.2, -.8, 50, .9, PURPLE[0])], 3.2, aim=.9),
    "Textures/PosterDawn": Scene("meadow lane", "Day", [
        Actor("castle", 1.5, -16), Actor(10101, -1.2, .6, 14), Actor(10201, -2.8, -.4, 25), Actor(10301, .5, -.2, -4), Actor(10401, 2, .5, -22)],
                                 3.6, spot=(-6, 0), bearing=250, aim=1.6),
    "Textures/PosterGloam": Scene("meadow lane", "Night", [
        Actor("Gloam_Knight", 0, .9, 0, 1.15), Actor("Gloam_Husk", -1.5, -.3, 15), Actor("Gloam_Archer", 1.5, -.2, -15), Actor("Gloam_Hexer", 3, -1.2, -20),
        Actor("Gloam_Husk", -3, -1.4, 20), Actor("Gloam_Brute", .3, -2.6, 0, 1.4)], 3.8, spot=(-6, 0), bearing=250, aim=1.4),
    "Texture/Figure/figure_chapter1": Scene("meadow bend", "Day", [Actor("Gloam_Warden", 2, -3, -15, 1.8), Actor("oak", -3, -3.4), Actor("Gloam_Imp", -.8, .2, 10, .8),
                                                                   Actor("Gloam_Husk", .4, -1)], 5.4, spot=(1, -3), aim=1.5),
    "Texture/Figure/figure_chapter2": Scene("fen bend", "Mist", [Actor("Gloam_Witch", 2, -2, -15, 1.6), Actor("Gloam_Hexer", -.4, -1, 5), Actor("Gloam_Archer", -2, .2, 15)],
                                            5, spot=(1, -3), aim=1.5),
    "Texture/Figure/figure_chapter3": Scene("snow bend", "Snow", [Actor("Gloam_Ringer", 2, -2, -15, 1.7), Actor("Gloam_Howler", -.6, -.6, 5, 1.1),
                                                                  Actor("Gloam_Binder", -2.4, .2, 15)], 5, spot=(1, -3), aim=1.5),
    "Texture/Figure/figure_chapter4": Scene("garden bend", "Sunset", [Actor("Gloam_Sovereign", 2, -2, -15, 1.8), Actor("Gloam_Duellist", -.4, -.6, 5),
                                                                      Actor("Gloam_Keeper", -2.4, 0, 15, 1.1)], 5, spot=(1, -3), aim=1.5),
}
# Their windows ask for a picture in the player's language.
BANNERS = {
    "banner_gift": Scene("crypt hall", "Deep", [
        Actor("chest01", -1.8, 0, 12, 1.2), Actor("gold03", -3, 1, 0, 1.3), Actor("gold03", -.8, 1.1, 80, 1.3), Actor("crystals", .8, -.6, 0, .9, PURPLE[0]),
        Actor("crystals", -3.7, -.8, 40, 1, BLUE[0]), Actor("chest04_small", 2.2, .2, -15, 1.2), Actor("brazier", 3.6, -1)], 3.4, bearing=180, aim=1),
    "banner_first": Scene("meadow ring", "Dusk", [
        Actor(10301, -2.5, 0, 20), Actor("chest01_small", -.8, .3, 5, 1.4), Actor("crystals", .2, -.6, 0, .7, BLUE[0]), Actor("gold03", -1.5, 1.1, 30, 1.1)], 3.4, aim=1),
    "banner_newcomer": Scene("meadow yard", "Day", [
        Actor(10101, -2.4, 0, 20), Actor("bag", -1, .5, 0, 1.3), Actor("chest04_small", .1, -.2, -10, 1.1), Actor("Barrel", 1.3, -.9)], 3.4, aim=1),

    "fund_copper": Scene("meadow ring", "Day", [Actor("Dawn_Squire", -1.4, 0, 20), Actor("chest04_small", .5, .3, -10, 1.3), Actor("crystals", 2, -.2, 0, .6, BLUE[0])],
                    3.4, aim=1),
    "fund_silver": Scene("ruin ring", "Dusk", [Actor(10101, -1.6, 0, 20), Actor("chest02_small", .4, .3, -10, 1.6), Actor("crystals", 2.1, -.3, 0, .8, BLUE[0]),
                                          Actor("crystals", -3, -.4, 70, .7, BLUE[0])], 3.4, aim=1),
    "fund_gold": Scene("ruin arena", "Day", [
        Actor(10102, -1.7, 0, 20), Actor("chest01", .5, 0, -10, 1.3), Actor("gold03", -.6, 1.2, 0, 1.2), Actor("gold03", 1.3, 1.2, 80, 1.3),
        Actor("crystals", 2.5, -.5, 0, 1, BLUE[0]), Actor("crystals", -3.2, -.4, 70, .9, BLUE[0])], 3.6, aim=1),
}


def outputs():
    for name, scene in CARDS.items():
        yield f"Textures/Modes/{name}.jpg", partial(scene.save, SIZE)
    for path, scene in WIDE.items():
        yield f"{path}.jpg", partial(scene.save, WIDE_SIZE)
    for name, scene in BANNERS.items():
        for language in ("", "en-US", "zh-CN"):
            yield f"UILocal/Texture/{name}{language}.jpg", partial(scene.save, WIDE_SIZE)
