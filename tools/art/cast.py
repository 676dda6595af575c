"""Every hero and monster: what they wear and carry, and how they move."""
from dataclasses import dataclass, field

from skeleton import NUMBERS, REST, posed
from wardrobe import *

FAIR, TAN, DARK, PALE = "#ffdcbe", "#eebb92", "#9c6644", "#fbe6de"
GLOAM_LIGHT = "#e860e0"
GLOAM_STEEL = ("#4a3c78", "#c9a0f0")


@dataclass(eq=False)
class Character:
    name: str
    style: str  # which clips suit its weapon: blade, heavy, bow or staff
    ramp: tuple  # the colours behind its portrait
    parts: list
    girth: float = 1
    bulk: dict = field(default_factory=dict)  # what is on a bone, or on both of a pair, is scaled about that bone
    ragdoll: bool = False
    is_boss: bool = False

    @property
    def top(self):
        """Where its bar floats."""
        vertices = self.mesh().vertices
        return max(2.05, vertices[vertices[:, BONE] == NUMBERS["Head"], 1].max() + .1)

    @property
    def rest(self):
        return {name: place + self._widening(name) for name, place in REST.items()}

    def _widening(self, bone):
        """How far a limb moves outwards to stay attached to the trunk."""
        reach = .23 if "Arm" in bone or "Hand" in bone else .1
        return np.array((np.sign(REST[bone][0]) * reach * (self.girth - 1), 0, 0))

    def mesh(self):
        vertices = join(self.parts).vertices
        for bone, number in NUMBERS.items():
            own = vertices[:, BONE] == number
            bulk = self.bulk.get(bone.removeprefix("Left").removeprefix("Right"), 1)
            vertices[own, POSITION] += (vertices[own, POSITION] - REST[bone]) * np.subtract(bulk, 1)
            if bone in ("Hips", "Spine", "Cape"):
                vertices[own, POSITION] *= (self.girth, 1, self.girth)
            vertices[own, POSITION] += self._widening(bone)
        return Mesh(vertices)

    def posed(self, pose):
        return posed(self.mesh(), pose, self.rest)


def plate_armour(metal, cloth, trim=GILT, spike=0):
    return body(metal, cloth, cloth, metal, metal, trim) + pauldrons(metal, trim, spike) + skirt(metal, trim, .2) + crest(trim)


def robe(cloth, trim, skin, sleeves=None):
    return body(cloth, sleeves or cloth, cloth, trim, skin, trim) + skirt(cloth, trim, .6)


def aldric(name, ramp, metal, cloak):
    return Character(name, "blade", ramp, [
        plate_armour(metal, "#3c4478"), cape(cloak), scarf(cloak), face(FAIR, "#3f8fe8", "#c89038"), hair("#f7cf62", tufts=7),
        held(sword())])


def lyra(name, ramp, cloak, tunic):
    return Character(name, "bow", ramp, [
        body(tunic, "#eadcbc", "#4c4038", LEATHER, FAIR, "#a87444"), skirt(tunic, GILT, .24), cape(cloak, .6), strap(LEATHER), quiver(),
        face(FAIR, "#3fae62", "#a8482a"), hair("#b8522c"), braid("#b8522c"), hood(cloak), held(bow(WOOD), "Left")], .92)


def seraphine(name, ramp, cloth, trim, locks):
    return Character(name, "staff", ramp, [
        robe(cloth, trim, FAIR), cape(trim, .95), crest(trim), face(FAIR, "#e09a30", locks, -4), hair(locks, .45),
        circlet(trim, ramp[1]), held(staff(sunburst(.21, trim) + ball(.075, ramp[0], 6, 4), CREAM))], .9)


def borin(name, ramp, metal, trim):
    return Character(name, "heavy", ramp, [
        plate_armour(metal, "#54382e", trim), face(TAN, "#6a8a48", "#c04a22", 14), beard("#cf5526", .26), helm(metal, trim, 100),
        held(hammer("#8e94ac", trim)), held(shield(metal, trim), "Left")], 1.35)


HEROES = {
    10101: aldric("Dawn_Hero_Aldric", BLUE, "#f1ecdf", "#3a6fd8"),
    10102: aldric("Dawn_Hero_AldricSolar", DAWN, "#f5c452", "#d23c3c"),
    10201: lyra("Dawn_Hero_Lyra", GREEN, "#3f9450", "#7aa84e"),
    10202: lyra("Dawn_Hero_LyraAutumn", GOLD, "#e8822e", "#b8402e"),
    10301: seraphine("Dawn_Hero_Seraphine", DAWN, "#fffaf0", GILT, "#fbe0a0"),
    10302: seraphine("Dawn_Hero_SeraphineMoon", ROYAL, "#2f3a8a", "#d8def4", "#d9d4f6"),
    10401: borin("Dawn_Hero_Borin", TEAL, "#c08448", GILT),
    10402: borin("Dawn_Hero_BorinObsidian", RED, "#3a3444", "#ff7a2a"),
    10501: Character("Dawn_Hero_Kestrel", "blade", TEAL, [
        body("#56607c", TAN, "#343a50", "#444c66", "#343a50", "#9aa6c4"), scarf("#2fc0b4"), cape("#2fc0b4", .38), strap("#2a2c3c"),
        face(TAN, "#22b0a8", "#26243a", 14), hair("#34324e", .08), held(sword(.42, .045, hilt="#2fc0b4")),
        held(sword(.42, .045, hilt="#2fc0b4"), "Left")], .88),
    10601: Character("Dawn_Hero_Ignis", "staff", RED, [
        robe("#c4303a", GILT, FAIR, "#8c2434"), pauldrons("#5a2030"), scarf("#5a2030"), face(FAIR, "#e8702a", "#d85a1a", 16),
        hair("#ff8a2a", tufts=7), held(staff(orb(DAWN), "#4a2c2c"))]),
    10701: Character("Dawn_Hero_Thora", "heavy", ROYAL, [
        body("#8a5a3a", FAIR, "#4a5a78", "#d8ccb4", LEATHER, "#d8ccb4"), skirt("#4a6a9c", "#e8dfcc", .3), scarf("#e8dfcc"),
        pauldrons("#e8dfcc", "#c8bba0"), face(FAIR, "#4aa0d8", "#d8a848", 16), hair("#f5d474"),
        on("Head", braid("#f5d474").paired()), helm("#a4acc4"), horns(BONE_WHITE), held(axe())], 1.08),
    10801: Character("Dawn_Hero_Isolde", "staff", BLUE, [
        robe("#a4d4f8", WHITE, PALE), cape("#5a8ee0", 1), scarf(WHITE), face(PALE, "#48b4f0", "#a8b8dc", 2), hair("#f2f6ff", .55),
        crown("#9fe4ff", .24), held(staff(crystal(.11, .46, ("#58b8f8", WHITE)).moved(y=-.16), "#c6d6f0"))], .88),
    10901: Character("Dawn_Hero_Rowan", "bow", GOLD, [
        body("#8a5c38", "#8a5c38", "#4a4a3a", "#4a3226", LEATHER, "#c8a468"), skirt("#8a5c38", "#5c3c26", .4), strap("#3c2a20"), quiver(),
        face(TAN, "#7a6a3a", "#b8b8c0"), hair("#c4c4cc"), beard("#d4d4da", .1), hat("#5c6a38", "#d8483c"),
        held(bow("#5c3c26", .68), "Left")], 1.05),
    11001: Character("Dawn_Hero_Maren", "heavy", GOLD, [
        plate_armour("#48bca4", "#24506a"), cape("#f0ead8"), face(DARK, "#e0a840", "#20182a"), hair("#33263e", .3),
        circlet(GILT, TEAL[1]), held(mace("#48bca4")), held(shield("#2c8c9c"), "Left")]),
    11101: Character("Dawn_Hero_Cassian", "blade", PURPLE, [
        plate_armour("#453c68", "#26203e", "#b088f0", .18), cape("#6a34b0"), scarf("#6a34b0"), face(PALE, "#a060e8", "#9890b8", 16),
        hair("#dcdcf0", .2, 5), held(sword(1.12, .09, GLOAM_STEEL, "#b088f0"))], 1.08),
    # As he was when he served the king, and is again for the length of his last skill.
    11109: Character("Dawn_Hero_CassianDusk", "blade", PURPLE, [
        plate_armour("#221a38", "#120e20", GLOAM_LIGHT, .34), cape("#8c1cb0", 1.1), scarf("#120e20"), face("#b8a4dc", "#ff80f0", "#dcdcf0", 20),
        hair("#dcdcf0", .2, 5), helm("#221a38", GLOAM_LIGHT, 135), horns("#120e20", 1.1), bat_wings("#5c1c8c"),
        held(sword(1.3, .12, ("#2a1c4c", GLOAM_LIGHT), GLOAM_LIGHT))], 1.14),
    11201: Character("Dawn_Hero_Elowen", "staff", GREEN, [
        robe("#d8cfa0", "#5c8a3c", FAIR), cape("#4c7c38", .95), pauldrons("#5c9a44", "#8cc45c"), face(FAIR, "#6ab848", "#6a4428", -4),
        hair("#8a5630", .5), long_ears(FAIR), antlers("#e0cca0"), held(staff(orb(GREEN, WOOD)))], .9),
}

# In a crowd a player sees a colour and an outline, so no two monsters share either. Their sizes are in the monster tables.
MONSTERS = [
    Character("Gloam_Imp", "blade", TEAL, [
        body("#e0382c", "#e0382c", "#a82428", "#5c1820", "#e0382c", "#5c1820"), gloam_face("#f04a34", "#ffe45c", .07), horns("#33204c", .8),
        long_ears("#f04a34"), bat_wings("#b82438"), held(claws()), held(claws(), "Left"),
        on("Hips", tube([(0, .7, -.1), (0, .5, -.4), (0, .62, -.65), (0, .9, -.7)], (.06, .045, .035, 0), "#e0382c"))],
        .75, {"Head": 1.15}, ragdoll=True),
    Character("Gloam_Husk", "blade", PURPLE, [
        body("#2c2640", BONE_WHITE, BONE_WHITE, "#d8ceb0", BONE_WHITE, "#8a5a40"), ribs(BONE_WHITE), gloam_face("#f6f0dc", fangs=.04),
        held(sword(.72, .07, ("#7a4a34", "#c89870"), "#5c566e"))],
        .8, {"Head": .88, "Arm": (.6, 1, .6), "ForeArm": (.6, 1, .6), "UpLeg": (.55, 1, .55), "Leg": (.6, 1, .6)}, ragdoll=True),
    Character("Gloam_Archer", "bow", ROYAL, [
        body("#e8c020", "#3a3040", "#3a3040", "#2c2434", "#3a3040", "#e8c020"), cape("#e8c020", .7), gloam_face("#2c2434"), hood("#f0cc28"),
        beak("#3a3040"), plume(("#18141e", "#4a4058"), .55), quiver(), held(bow("#2c2434", .85), "Left")], .8, {"Head": .85}, ragdoll=True),
    Character("Gloam_Hexer", "staff", TEAL, [
        robe("#8a34e0", "#2a1848", "#9c9ab0"), cape("#6a24b8", 1.05), gloam_face("#1c162c"), hood("#9a44f0"), halo(GLOAM_LIGHT, .5, 5, .34),
        held(staff(gloam_face(BONE_WHITE).moved(y=-HEAD_CENTRE[1]).scaled(.48), "#3a2c40"))], .92, {"Head": .9}, ragdoll=True),
    Character("Gloam_Brute", "heavy", RED, [
        body("#3f9cc8", "#3f9cc8", "#2a5c88", "#2a4468", "#3f9cc8", "#4a3a40"), skirt(LEATHER, "#3c2a24", .28), strap(LEATHER),
        pauldrons("#2a4468", BONE_WHITE, .2), gloam_face("#54b0d8", fangs=.16), held(club())],
        2, {"Head": .72, "Arm": (1.9, 1.15, 1.9), "ForeArm": (2.1, 1, 2.1), "Hand": 1.6, "UpLeg": (1.5, 1, 1.5), "Leg": (1.5, 1, 1.5),
            "Foot": (1.5, 1, 1.3)}, ragdoll=True),
    Character("Gloam_Knight", "blade", ROSE, [
        plate_armour("#26222e", "#16121e", "#ff7a1c", .3), gloam_face("#100c18", "#ffa030"), helm("#26222e", "#ff7a1c", 135),
        horns("#ff7a1c", 1.1), banner("#ff7a1c", INK), held(sword(1.1, .085, ("#26222e", "#ff9a3c"), "#ff7a1c")),
        held(shield("#26222e", "#ff7a1c").scaled(1.2, 1.6, 1), "Left")], 1.2, {"Head": .8, "Arm": 1.3}, is_boss=True, ragdoll=True),
    Character("Gloam_Renegade", "blade", RED, [
        plate_armour("#e4e8f4", "#7a1230", "#ff4a70"), cape("#c01840", 1.1), scarf("#c01840"), gloam_face("#2a1a2c", "#ff7a94"),
        hair("#f4f0fa", .5), circlet("#ff4a70", RED[0]), held(sword(1, .07, ("#f4f0fa", "#ff7a94"), "#7a1230")),
        held(sword(.6, .06, ("#f4f0fa", "#ff7a94"), "#7a1230"), "Left")], .95, {"Head": .85}, is_boss=True, ragdoll=True),
    Character("Gloam_Warden", "heavy", GREEN, [
        body("#5e4632", "#6e543c", "#4a3828", "#4a3828", "#6e543c", "#4c6a34"), crest(GLOAM_LIGHT), skirt("#4c8a34", "#36502a", .3),
        gloam_face("#7a5e42"), beard("#5a9a3c", .3), antlers("#3a2c22"), foliage("#58b03c"), held(hammer("#6c6a80", "#4c8a34", 1.4))],
        1.6, {"Head": .85, "ForeArm": (1.7, 1, 1.7), "Hand": 1.2, "Leg": (1.6, 1, 1.6), "Foot": (1.8, 1, 1.4)}, is_boss=True),
    Character("Gloam_Witch", "staff", TEAL, [
        robe("#e8862a", "#241840", "#c8bce0"), cape("#241840", 1.1), gloam_face("#cfc4e6", "#40f0d0"), hair("#f4eef8", .7), veil("#241840"),
        hat("#d86a1c", "#40f0d0", .85, .8), held(staff(orb(TEAL, "#241840").scaled(1.5), "#241840"))], .88, {"Head": .85},
        is_boss=True),
    Character("Gloam_King", "heavy", PURPLE, [
        plate_armour("#2e2648", "#4a1c68", "#e0b050", .36), cape("#8c1c78", 1.1), scarf("#d8d0ec"), gloam_face("#8c84ac"),
        hair("#d8d0ec", .4), crown("#e0b050", .42), halo(("#8c1c78", "#ffd060"), .3, 7, .42),
        held(sword(1.3, .12, ("#3a2468", GLOAM_LIGHT), "#e0b050"))], 1.4, {"Head": .78, "Arm": 1.4, "ForeArm": (1.4, 1, 1.4)},
        is_boss=True),
    Character("Gloam_Howler", "blade", BLUE, [
        body("#f0f4fc", "#f0f4fc", "#c4d0e0", "#8c98b0", "#f0f4fc", "#c4303a"), skirt("#f0f4fc", "#c4d0e0", .3), pauldrons("#ffffff", "#c4d0e0", .16),
        gloam_face("#8c98b0", "#ffb02c", .15), long_ears("#f0f4fc"), scarf("#c4303a"), held(claws()), held(claws(), "Left")],
        1.35, {"Head": 1.05, "Arm": (1.5, 1.2, 1.5), "ForeArm": (1.7, 1.15, 1.7), "Hand": 1.4}, ragdoll=True),
    Character("Gloam_Binder", "staff", TEAL, [
        robe("#18b8a8", "#0c5c64", "#a8e8e0"), cape("#0c5c64", 1), gloam_face("#d8f4f8", "#ff5cc8"), hat("#18b8a8", WHITE, 1, .6), beard(WHITE, .4),
        held(staff(crystal(.16, .7, (TEAL[1], WHITE)).moved(y=-.2), "#a8c8d8"))], .85, {"Head": .95}, ragdoll=True),
    Character("Gloam_Ringer", "heavy", BLUE, [
        robe("#5c7090", "#2c3c5c", "#a8c4dc", "#2c3c5c"), pauldrons("#8cb4d8", WHITE, .22), strap("#d8c090"), gloam_face("#9cb8d0", "#58f0ff"),
        on("Head", lathe([(.62, 0), (.52, .14), (.36, .5), (.26, .7), (0, .78)], ("#2c6ca8", "#c4e8ff"), 9).faceted().moved(y=HEAD_CENTRE[1] + .08)),
        held(hammer("#8cc8f0", "#d8f0ff", 1.6))], 1.7, {"Head": .85, "Arm": 1.3, "ForeArm": (1.5, 1, 1.5), "Hand": 1.3}, is_boss=True),
    Character("Gloam_Duellist", "blade", ROSE, [
        body("#f02c84", "#fff0f4", "#5c1038", "#2c1024", WHITE, GILT), skirt("#f02c84", GILT, .42), cape("#f02c84", .55), gloam_face(WHITE, "#2c1024"),
        plume((RED[2], "#ff7cb8"), .8), held(sword(1.25, .035, hilt=GILT))], .78, {"Head": .9, "UpLeg": (.85, 1.1, .85), "Leg": (.8, 1.1, .8)},
        ragdoll=True),
    Character("Gloam_Keeper", "heavy", GOLD, [
        plate_armour("#d89c2c", "#6c4418", "#6c4418"), gloam_face("#6c4418", "#8cf4ff"), helm("#f0bc48", "#6c4418", 120), crest("#8cf4ff"),
        held(mace("#d89c2c", "#6c4418")), held(shield(CREAM, "#d89c2c").scaled(1.25, 1.25, 1), "Left")],
        1.75, {"Head": .75, "Arm": 1.5, "ForeArm": (1.7, 1, 1.7), "UpLeg": (1.3, .85, 1.3), "Leg": (1.4, .85, 1.4)}, ragdoll=True),
    Character("Gloam_Sovereign", "heavy", DAWN, [
        plate_armour("#f0e4c8", "#5c1c68", "#f0b040", .42), cape("#f07830", 1.15), scarf("#fff0c0"), gloam_face("#8c84ac", "#ffe070"), hair("#fff4dc", .45),
        crown("#f0b040", .5), halo(("#ff9030", "#fff0a0"), .42, 12, .6), held(sword(1.45, .13, ("#ff9030", "#fff8d0"), "#f0b040"))],
        1.45, {"Head": .8, "Arm": 1.45, "ForeArm": (1.45, 1, 1.45)}, is_boss=True),
    Character("Gloam_Hoarder", "blade", PURPLE, [
        body("#8a5c38", "#78b048", "#54402e", "#54402e", "#78b048"), gloam_face("#84bc50", "#ffe45c", .06), long_ears("#84bc50"),
        sack("#f0c050").moved(y=-1.05, z=.25).scaled(1.7).moved(y=1.2, z=-.3), strap(GILT), held(sword(.36, .045))], .9, ragdoll=True),
    Character("Dawn_Squire", "blade", BLUE, [
        body("#3a6fd8", "#aab4d0", "#4a4a60", LEATHER, LEATHER), skirt("#3a6fd8", GILT, .28), crest(GILT), face(FAIR, "#7a5a38", "#6a4428"),
        hair("#8a5630"), helm("#bcc4dc"), held(sword(.65, .055))], .95, ragdoll=True),
]
