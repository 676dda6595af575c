"""The pictures of Texture/Icon. To add one, add its line here and run `tools/art/make icons NAME`."""
import events
from kit import *

SIZE = 96

CURRENCIES = {
    "icon_coin": coin(GOLD, "sun"),
    "icon_gem": gem(BLUE),
    "icon_exp": coin(BLUE, "upgrade"),
    "icon_stamina": bolt(DAWN),
    "icon_arena": coin(RED, "laurels"),
    "icon_agate": gem(ROSE),
    "icon_guild": coin(GREEN, "vertical-banner"),
    "icon_lane": coin(TEAL, "crossed-swords"),
    "icon_lottery": coin(PURPLE, "domino-mask"),
    "icon_wish": coin(ROYAL, "round-star"),
    "icon_ember": symbol("burning-embers", DAWN, 40),
    "icon_dust": symbol("powder", PURPLE, 40),
    "icon_vip_exp": coin(GOLD, "crown"),
}

FEATURES = {
    "feature_stage": badge("treasure-map", GREEN, SIZE),
    "feature_elite": badge("crowned-skull", PURPLE, SIZE),
    "feature_hero": badge("visored-helm", BLUE, SIZE),
    "feature_gacha": badge("crystal-ball", ROSE, SIZE),
    "feature_shop": badge("shop", DAWN, SIZE),
    "feature_arena": badge("crossed-swords", RED, SIZE),
    "feature_guild": badge("vertical-banner", ROYAL, SIZE),
    "feature_cave": badge("cave-entrance", TEAL, SIZE),
    "feature_forge": badge("anvil-impact", BRONZE, SIZE),
    "feature_tower": badge("stone-tower", ROYAL, SIZE),
    "feature_quest": badge("tied-scroll", DAWN, SIZE),
}

# The later sets of gear have shapes and colours of their own, so that a new set looks new. The first is among ICONS.
GEAR = {
    "sentinel": (BLUE, item, dict(sword="two-handed-sword", hammer="flat-hammer", bow="bow-arrow", staff="orb-wand", helm="heavy-helm",
                                  armor="lamellar", boots="steeltoe-boots", shield="roman-shield", ring="power-ring")),
    "sunforged": (DAWN, item, dict(sword="relic-blade", hammer="hammer-drop", bow="high-shot", staff="crystal-wand", helm="spartan-helmet",
                                   armor="shoulder-armor", boots="greaves", shield="fire-shield", ring="fire-ring")),
    "dawnbrand": (GOLD, skill, dict(sword="winged-sword", hammer="thor-hammer", bow="lightning-bow", staff="winged-scepter", helm="elf-helmet",
                                    armor="cape-armor", boots="wingfoot", shield="winged-shield", ring="big-diamond-ring")),
    "duskreaver": (PURPLE, item, dict(sword="bloody-sword", hammer="spiked-mace", bow="crossbow", staff="crescent-staff", helm="horned-helm",
                                      armor="spiked-armor", boots="metal-boot", shield="spiked-shield", ring="skull-ring")),
}


def ticket(emblem, ramp):
    """A ticket that shows by its emblem what it pays for."""
    paper = path("M-42,-27 H42 V-9 A9,9 0 0 0 42,9 V27 H-42 V9 A9,9 0 0 0 -42,-9Z", vertical(*ramp), stroke=INK, stroke_width=3)
    return tile(ramp, SIZE, placed(paper, SIZE / 2, SIZE / 2, turn=-12) + glyph(emblem, SIZE / 2, SIZE / 2, 50, vertical(*IVORY), 3), .42)


ICONS = {
    **{name: enlarged(picture, SIZE) for name, picture in CURRENCIES.items()},
    **FEATURES,
    **events.ICONS,

    "item_sword": item("broadsword", SILVER),
    "item_hammer": item("warhammer", BRONZE),
    "item_bow": item("pocket-bow", GREEN),
    "item_staff": item("wizard-staff", PURPLE),
    "item_helm": item("visored-helm", SILVER),
    "item_armor": item("breastplate", BLUE),
    "item_boots": item("boots", BRONZE),
    "item_shield": item("checked-shield", GOLD),
    "item_ring": item("diamond-ring", TEAL),
    **{f"{gear}_{part}": look(shape, ramp) for gear, (ramp, look, shapes) in GEAR.items() for part, shape in shapes.items()},

    "item_feather": item("feather", TEAL),
    "item_fang": item("saber-tooth", IVORY),
    "item_charm": item("gem-pendant", ROSE),
    "item_crystal": item("crystal-growth", BLUE),
    "item_tome": item("spell-book", PURPLE),
    "item_seal": item("wax-seal", RED),
    "item_scroll": item("tied-scroll", GOLD),
    "item_ore": item("ore", BRONZE),
    "item_shard": item("crystal-shine", ROYAL),

    "item_potion": item("round-potion", GREEN),
    "item_bread": item("bread", DAWN),
    "item_goblet": item("jeweled-chalice", GOLD),
    "ticket_sweep": ticket("broom", GREEN),
    "ticket_forge": ticket("anvil", DAWN),
    "ticket_master": ticket("anvil-impact", RED),
    "ticket_wish": ticket("round-star", PURPLE),
    "ticket_royal": ticket("crown", GOLD),
    "item_anvil": item("anvil", SILVER),
    "item_essence": item("magic-potion", PURPLE),
    "item_chest": item("locked-chest", GOLD),
    "item_gift": item("present", RED),
    "item_soul": item("spark-spirit", TEAL),
    "item_card": item("card-random", ROYAL),
    "item_clover": item("clover", GREEN),
    "item_lantern": item("asian-lantern", RED),
    "item_lantern_gold": item("asian-lantern", GOLD),
    "item_heart": item("shining-heart", ROSE),
    "item_phoenix": item("fire-tail", DAWN),
    "item_orb": item("glass-heart", RED),

    "relic_crown": item("jewel-crown", GOLD),
    "relic_chalice": item("holy-grail", GOLD),
    "relic_horn": item("hunting-horn", BRONZE),
    "relic_lantern": item("lantern-flame", DAWN),
    "relic_mirror": item("mirror-mirror", BLUE),
    "relic_compass": item("compass", TEAL),
    "relic_harp": item("lyre", ROSE),
    "relic_hourglass": item("hourglass", PURPLE),
    **{f"rune_{name}": item("rune-stone", ramp) for name, ramp in dict(red=RED, green=GREEN, blue=BLUE, gold=GOLD).items()},

    "wing_none": item("cancel", GREY),
    "wing_dawn": item("feathered-wing", GOLD),
    "wing_ember": item("fire-dash", DAWN),
    "wing_frost": item("spiky-wing", BLUE),

    "guild_sun": skill("heraldic-sun", DAWN),
    "guild_lion": skill("lion", RED),
    "guild_tree": skill("oak", GREEN),
    "guild_wolf": skill("wolf-head", ROYAL),
    "guild_swords": skill("crossed-swords", BLUE),
    "guild_tower": skill("white-tower", TEAL),
    "guild_owl": skill("owl", PURPLE),
    "guild_rose": skill("rose", ROSE),
    "guild_dragon": skill("dragon-head", RED),
    "guild_crown": skill("crown", GOLD),

    # Names that the game's code asks for.
    "icon_pack_07": tile(DUSK, SIZE, placed(mark("plus", GREEN[0], 56).body, 20, 20)),
    "icon_sn_01": item("anvil-impact", DAWN),
    "ID_icon_p55": item("envelope", GOLD),
    "ID_icon_energy": enlarged(CURRENCIES["icon_stamina"], SIZE),
    "ID_icon_item9_a": enlarged(CURRENCIES["icon_lottery"], SIZE),
    "ID_icon_reward04": item("cave-entrance", TEAL),
    "ID_UI_p84": tile(DUSK, SIZE),
    "ID_UI_p314": item("open-treasure-chest", GOLD),
    "ID_UI_p471": item("locked-chest", DAWN),
    "ID_levelgift13": item("present", DAWN),
    "ID_UI_p237_t0": grade_backdrop(PURPLE),
    "ID_UI_p237_t0-2": grade_backdrop(GREY),
}


def outputs():
    for name, picture in ICONS.items():
        yield f"Texture/Icon/{name}.png", picture.save_sharp
