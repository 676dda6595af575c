"""The sprites of the atlases. To add one, add its line here and run `tools/art/make sprites NAME`."""
from chess import CHESS
from controls import CONTROL_PICTURES, CONTROLS
import events
import hero_screens
import hud_world
from icons import CURRENCIES, FEATURES, ICONS
from kit import *
from workshop import WORKSHOP
from town import formation_sprites, lobby_sprites

GRADE_NAMES = ("white", "green", "blue", "purple", "gold", "red")

SPRITES = {
    # White, to be tinted.
    "white": flat(WHITE),
    "white_round": flat(WHITE, 32, radius=10),
    "white_circle": disc(WHITE, 64),
    "glow": glow(),
    "rays": rays(),
    "fade_sides": fade(horizontal((0, WHITE, 0), (.25, WHITE), (.75, WHITE), (1, WHITE, 0))),
    "fade_up": fade(vertical((0, WHITE, 0), (1, WHITE)), 8, 64),

    # The endless dungeon, the expedition and the world boss.
    "endless_stairs": symbol("stairs", SILVER, 76),
    "endless_gate": symbol("dungeon-gate", PURPLE, 96),
    "endless_chest_normal": symbol("locked-chest", BRONZE, 104),
    "endless_chest_silver": symbol("locked-chest", SILVER, 104),
    "endless_chest_gold": symbol("locked-chest", GOLD, 104),
    "expedition_door": symbol("dungeon-gate", IVORY, 100),
    "expedition_castle": symbol("castle", GOLD, 120),
    "expedition_rock": symbol("stone-pile", GREY),
    "ID_UI_p336_a8": symbol("laurels-trophy"),
    "ID_UI_p336_a9": symbol("knight-banner", BLUE),
    "ID_UI_p336_a10": symbol("bloody-sword", RED),

    # The campaign's map.
    "button_campaign": badge("crossed-swords", DAWN, 124),
    "map_node": round_button(GREY, size=72),
    "map_node_open": round_button(ROYAL, size=72),
    "map_point": badge("tower-flag", GREY, 56, SILVER),
    "map_point_open": badge("tower-flag", ROYAL, 56),
    "map_arrow": symbol("plain-arrow", DAWN),
    "map_dot": bead(GREY, 12, INK),
    "ID_UI_p177_a": bead(DAWN, 14),
    "map_chest": symbol("locked-chest"),
    "map_chest_open": symbol("open-treasure-chest", SILVER),

    **hero_screens.SPRITES,

    # Surfaces.
    "window": window(),
    "title_ribbon": ribbon(DAWN),
    "title_ribbon_royal": ribbon(ROYAL),
    "title_ribbon_short": ribbon(DAWN, studs=False),
    "panel": panel("#131030", "#1a1740", "#433d88", opacity=.9),
    "panel_gold": panel(INDIGO, NIGHT, GOLD[1], opacity=.92),
    "panel_parchment": panel(CREAM, "#efd9ac", GOLD[2]),
    "row": panel("#433e92", "#322d75", "#5d57b0"),
    "row_selected": panel("#7a5088", "#4d3676", GOLD[1], edge_width=2),
    "row_dim": panel("#2b2858", "#242149", "#3a366e"),
    "tooltip": panel(NIGHT, INK, GOLD[1], opacity=.96, radius=7),
    "input": panel(INK, NIGHT, "#6b65b8", radius=7),
    "input_focused": panel(INK, NIGHT, DAWN[0], edge_width=2, radius=7),
    "slot": panel(INK, NIGHT, INDIGO_LIGHT),
    "pill": trough(32, GOLD[2]),
    "top_bar": strip(INK, INDIGO),
    "selection": selection(DAWN[1]),
    "divider": divider(),

    # Controls.
    **{f"button_{kind}{suffix}": button(ramp, state)
       for kind, ramp in (("primary", DAWN), ("secondary", ROYAL), ("danger", RED))
       for suffix, state in (("", "normal"), ("_pressed", "pressed"), ("_disabled", "disabled"))},
    "button_close": round_button(RED, "close"),
    "button_close_pressed": round_button((RED[2], RED[2], RED[1]), "close"),
    "button_back": round_button(ROYAL, "back", 64),
    "button_back_pressed": round_button(DUSK, "back", 64),
    "button_round": round_button(DUSK, size=76),
    "button_round_pressed": round_button(ROYAL, size=76),
    "button_plus": round_button(GREEN, "plus", 36),
    "button_minus": round_button(ROYAL, "minus", 36),
    "button_help": round_button(ROYAL, "help", 40),
    "button_info": round_button(ROYAL, "info", 40),
    "tab_on": tab(DAWN, GOLD[0]),
    "tab_off": tab(DUSK, "#5d57b0"),
    "checkbox": socket(9),
    "checkmark": mark("check", DAWN[0]),
    "radio": socket(18),
    "radio_mark": bead(DAWN, 20, DAWN[0]),
    "slider_track": trough(16, "#5d57b0"),
    "slider_fill": bar(DAWN, 12),
    "slider_thumb": round_button(DAWN, size=34),
    "scroll_track": upright_bar(INK, .7),
    "scroll_thumb": upright_bar(horizontal(*GOLD)),
    "bar_track": trough(22, GOLD[2]),
    **{f"bar_{name}": bar(ramp) for name, ramp in
       dict(dawn=DAWN, gold=GOLD, green=GREEN, blue=BLUE, red=RED, purple=PURPLE).items()},
    "spinner": spinner(),

    # Marks.
    **{f"arrow_{name}": mark("chevron", GOLD[1], 36, 90 * i) for i, name in enumerate(("right", "down", "left", "up"))},
    "arrow_better": arrow(GREEN),
    "arrow_worse": arrow(RED, 180),
    "lock": symbol("padlock", GOLD, 40),
    "lock_open": symbol("padlock-open", SILVER, 40),
    "star": star(GOLD, 32),
    "star_empty": star(DUSK, 32),
    "dot_on": bead(GOLD, 16, GOLD[0]),
    "dot_off": bead(DUSK, 16, GREY[1]),
    "dot_red": bead(RED, 24),
    "dot_green": bead(GREEN, 24),
    "dot_yellow": bead(GOLD, 24),
    "dot_grey": bead(GREY, 24),
    "tag_new": plaque("", RED),
    "tag_hot": plaque("HOT", DAWN),
    "tag_vip": plaque("VIP", PURPLE),
    **{f"backdrop_{name}": grade_backdrop(ramp) for name, ramp in zip(GRADE_NAMES, GRADES)},

    # Currencies.
    "currency_gem": CURRENCIES["icon_gem"],
    "currency_coin": CURRENCIES["icon_coin"],
    "currency_stamina": CURRENCIES["icon_stamina"],
    "currency_arena": CURRENCIES["icon_arena"],
    "currency_guild": CURRENCIES["icon_guild"],
    "currency_expedition": CURRENCIES["icon_agate"],
    "currency_gacha": CURRENCIES["icon_wish"],
    "currency_aram": CURRENCIES["icon_lane"],
    "currency_black_market": CURRENCIES["icon_lottery"],
    "currency_exp": CURRENCIES["icon_exp"],

    # Menu icons.
    "icon_account": symbol("person"),
    "icon_activity": symbol("calendar"),
    "icon_adventure": symbol("treasure-map"),
    "icon_bag": symbol("knapsack"),
    "icon_battle": symbol("crossed-swords"),
    "icon_banner": symbol("vertical-banner"),
    "icon_bell": symbol("ringing-bell"),
    "icon_chat": symbol("chat-bubble"),
    "icon_chest": symbol("locked-chest"),
    "icon_clock": symbol("hourglass"),
    "icon_download": symbol("cloud-download"),
    "icon_edit": symbol("quill-ink"),
    "icon_forge": symbol("anvil-impact"),
    "icon_gift": symbol("present"),
    "icon_help": symbol("open-book"),
    "icon_heroes": symbol("visored-helm"),
    "icon_key": symbol("key"),
    "icon_language": symbol("world"),
    "icon_link": symbol("linked-rings"),
    "icon_logout": symbol("exit-door"),
    "icon_mail": symbol("envelope"),
    "icon_menu": mark("list", GOLD[1], 64),
    "icon_music": symbol("musical-notes"),
    "icon_news": symbol("scroll-unfurled"),
    "icon_power": symbol("broadsword"),
    "icon_quest": symbol("tied-scroll"),
    "icon_ranking": symbol("podium-winner"),
    "icon_server": symbol("castle"),
    "icon_settings": symbol("cog"),
    "icon_shop": symbol("shop"),
    "icon_skip": mark("skip", GOLD[1], 64),
    "icon_sound": symbol("speaker"),
    "icon_summon": symbol("crystal-ball"),
    "icon_team": symbol("three-friends"),
    "icon_trophy": symbol("laurels-trophy"),
    "icon_wing": symbol("feathered-wing"),
    "sfx_loese": symbol("broken-shield"),
    "icon_vip": symbol("crown"),
    "icon_voice": symbol("megaphone"),
    "icon_warning": symbol("hazard-sign", DAWN),

    # Names that the tables give.
    **CURRENCIES,
    **FEATURES,
    "item_soul": ICONS["item_soul"],
    "stamp_str": badge("biceps", RED, 88),
    "stamp_agi": badge("wingfoot", GREEN, 88),
    "stamp_int": badge("spell-book", BLUE, 88),
    "stamp_vit": badge("heart-shield", DAWN, 88),
    **WORKSHOP,
    **CHESS,
    **{f"guild_frame{step}": grade_frame(ramp, step) for step, ramp in enumerate((BRONZE, SILVER, GOLD), 1)},
    "chess_light": panel(CREAM, "#efd9ac", GOLD[2], radius=3),
    "chess_dark": panel(ROYAL[1], ROYAL[2], GOLD[2], radius=3),
    "shop_keeper": badge("wizard-face", TEAL, 96),
    **{f"shop_keeper_{name}": badge(face, ramp, 96) for name, face, ramp in (
        ("night", "cowled", PURPLE), ("siege", "dwarf-face", BRONZE), ("arena", "spartan-helmet", RED),
        ("expedition", "woman-elf-face", GREEN), ("guild", "monk-face", BLUE), ("wish", "witch-face", ROSE))},
    "ID_UI_p234_b": tab((GREY[2], NIGHT, INK), GREY[2]),

    # Names that the game's code sets.
    "google02_1": badge("gamepad", GREEN, 56),
    "google02_2": badge("gamepad", GREY, 56, GREY),
    "facebook02_1": badge("three-friends", BLUE, 56),
    "facebook02_2": badge("three-friends", GREY, 56, GREY),
    "UI_blue": bead(BLUE, 24),
    **{f"iconframe_{grade}_{step}": grade_frame(ramp, step)
       for grade, (ramp, steps) in enumerate(zip(GRADES, (1, 2, 3, 4, 1, 1)), 1) for step in range(1, steps + 1)},
    **{f"ID_UI_p{86 + i}": corner(ramp) for i, ramp in enumerate(GRADES[:5])},
    **{f"ID_UI_p{47 + i}": grade_backdrop(ramp) for i, ramp in enumerate(GRADES[:4])},
    **{f"ID_UI_p07{suffix}": star(ramp) for suffix, ramp in zip(("_w", "_g", "_b", "_p", ""), GRADES)},
    **{f"ID_UI_p08{suffix}": star(ramp, 64) for suffix, ramp in zip(("_w", "_g", "_b01", "_p", ""), GRADES)},
    "ID_UI_p31": badge("biceps", RED, 40),
    "ID_UI_p32": badge("wingfoot", GREEN, 40),
    "ID_UI_p33": badge("spell-book", BLUE, 40),
    "ID_UI_p34": badge("heart-shield", DAWN, 40),
    "ID_UI_p471": symbol("locked-chest"),
    "ID_UI_p471a": symbol("open-chest"),
    "ID_UI_p40": plaque("", DAWN, 64),
    "ID_UI_p41": plaque("", GREY, 64),
    **{f"ID_UI_p{103 + i}": medal(ramp, str(i + 1)) for i, ramp in enumerate((GOLD, SILVER, BRONZE))},
    **{f"ID_UI_p{134 + i}": round_button(ramp, size=56) for i, ramp in enumerate((DAWN, ROYAL, DUSK))},
    **{f"{prefix}{digit}": lettering(str(digit), ramp, height) for digit in range(10) for prefix, ramp, height in (
        ("num", IVORY, 32), ("ID_UI_p335_", GOLD, 40), ("ID_UI_p473_", GOLD, 32), ("ID_UI_p62_", IVORY, 40),
        ("ID_top_p18_", GOLD, 22), ("ID_UI_p232_ARAM_", DAWN, 44))},
    **{f"m{i}": lettering(sign, IVORY, 32) for i, sign in enumerate("/-+*.\\()=")},
}

# Names that the game's code sets for sprites that the kit has already.
ALIASES = {
    "ID_button_p01": "button_primary",
    "ID_button_p02": "button_secondary",
    "ID_button_p03": "button_secondary",
    "ID_button_p03a": "button_primary_disabled",
    "ID_button_p03b": "button_primary",
    "ID_button_p07a_1": "tab_on",
    "ID_button_p07a": "tab_off",
    "ID_button_p08a_1": "button_primary",
    "ID_button_p08a": "button_secondary",
    "ID_frame_03": "row",
    "ID_frame_03_a": "row_dim",
    "ID_UI_p04": "row_dim",
    "ID_frame_10": "dot_off",
    "ID_frame_11": "dot_on",
    "ID_frame_12_2a": "arrow_better",
    "ID_frame_12a": "arrow_worse",
    "ID_UI_p441": "lock",
    "ID_UI_p442": "lock_open",
    "ID_top_p12": "currency_gem",
    "ID_top_p14": "currency_coin",
    "ID_top_p19": "currency_arena",
    "ID_top_p20": "currency_guild",
    "ID_top_p22": "currency_expedition",
    "ID_top_p23": "currency_gacha",
    "ID_top_p25": "currency_aram",
    "ID_icon_item9_a": "currency_black_market",
    "UI_red": "dot_red",
    "iconframe_5": "iconframe_5_1",
}
SPRITES.update(events.SPRITES)
SPRITES.update({alias: SPRITES[name] for alias, name in ALIASES.items()})

SKILLS = {
    "skill_slash": skill("saber-slash", BLUE),
    "skill_whirl": skill("sword-spin", ROYAL),
    "skill_sunblade": skill("shining-sword", DAWN),
    "skill_arrow": skill("broadhead-arrow", GREEN),
    "skill_volley": skill("arrow-cluster", GREEN),
    "skill_daggers": skill("daggers", TEAL),
    "skill_poison": skill("poison-bottle", GREEN),
    "skill_hammer": skill("hammer-drop", BRONZE),
    "skill_quake": skill("quake-stomp", BRONZE),
    "skill_axe": skill("axe-swing", RED),
    "skill_shield": skill("magic-shield", BLUE),
    "skill_warcry": skill("shouting", RED),
    "skill_light": skill("sunbeams", GOLD),
    "skill_heal": skill("healing", GREEN),
    "skill_fireball": skill("fireball", DAWN),
    "skill_meteor": skill("meteor-impact", RED),
    "skill_ice": skill("ice-spear", BLUE),
    "skill_blizzard": skill("snowflake-2", BLUE),
    "skill_wave": skill("big-wave", TEAL),
    "skill_shadow": skill("shadow-grasp", PURPLE),
    "skill_thorns": skill("thorny-vine", GREEN),
    "skill_might": skill("biceps", RED),
    "skill_focus": skill("semi-closed-eye", ROYAL),
    "skill_vigor": skill("heart-plus", ROSE),
    "skill_haste": skill("wingfoot", TEAL),
    # The heroes' passives
    "skill_ember": skill("candle-flame", DAWN),
    "skill_quiver": skill("quiver", GREEN),
    "skill_grace": skill("glowing-hands", GOLD),
    "skill_bastion": skill("stone-tower", BRONZE),
    "skill_shadowstep": skill("backstab", TEAL),
    "skill_kindle": skill("burning-book", DAWN),
    "skill_fury": skill("enrage", RED),
    "skill_frostring": skill("frozen-ring", BLUE),
    "skill_farsight": skill("on-target", RED),
    "skill_lighthouse": skill("lighthouse", TEAL),
    "skill_sunrise": skill("sunrise", PURPLE),
    "skill_seed": skill("plant-seed", GREEN),
    # The talents that change a skill
    "skill_circle": skill("spinning-blades", GOLD),
    "skill_threearrows": skill("striking-arrows", GREEN),
    "skill_blinding": skill("sight-disabled", GOLD),
    "skill_sunder": skill("cracked-shield", BRONZE),
    "skill_quickhands": skill("stopwatch", TEAL),
    "skill_bloodfire": skill("burning-blobs", RED),
    "skill_updraft": skill("half-tornado", BLUE),
    "skill_deepfreeze": skill("frozen-block", BLUE),
    "skill_weakspot": skill("target-shot", RED),
    "skill_breakwater": skill("knocked-out-stars", TEAL),
    "skill_duskmark": skill("eclipse", PURPLE),
    "skill_brambles": skill("thorny-tentacle", GREEN),
    "skill_whirlwind": skill("tornado", GOLD),
    "skill_muster": skill("rally-the-troops", DAWN),
    "skill_hurl": skill("throwing-ball", BRONZE),
    "skill_embers": skill("burning-embers", RED),
    "skill_flask": skill("bubbling-flask", GREEN),
    "skill_duskform": skill("horned-helm", PURPLE),
    "skill_starfall": skill("falling-star", GOLD),
}

ATLASES = {"Atlas/Common": SPRITES, "UILocal/Atlas/Dawn_Heroskill": SKILLS}
ATLASES.update(lobby_sprites.ATLASES)
ATLASES.update(formation_sprites.ATLASES)
ATLASES["UILocal/Atlas/Controls"] = CONTROLS
ATLASES.update(hud_world.ATLASES)


def outputs():
    for name, picture in CONTROL_PICTURES.items():
        yield f"{name}.png", picture.save_sharp
    for atlas, sprites in ATLASES.items():
        for name, picture in sprites.items():
            yield f"{atlas}/{name}.png", picture.save_sharp


def finish(content):
    """Brings the atlases' lists up to date, keeping the lines of sprites that were made by other means."""
    for atlas, sprites in ATLASES.items():
        listing = content / f"{atlas}.atlas"
        old_lines = listing.read_text().splitlines() if listing.exists() else []
        lines = {entry.split()[0]: entry for entry in old_lines if entry.strip() and not entry.startswith("#")}
        lines.update({name: " ".join(map(str, (name, *picture.borders))) for name, picture in sprites.items()})
        kept = [lines[name] for name in sorted(lines) if (content / atlas / f"{name}.png").exists()]
        listing.write_text("\n".join(["# sprite [left top right bottom]: slice borders in units. See docs/art.md.", *kept, ""]))
