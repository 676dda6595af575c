"""The sprites of the hero screens, and their templates that come in families: each hero's pictures, and the effects in their colours."""
from cast import HEROES
from kit import *

SPRITES = {
    "button_wardrobe": badge("cape", ROSE, 48),
    "help_level": badge("upgrade", GREEN, 112),
    "help_star": badge("star-formation", DAWN, 112),
    "help_skill": badge("spell-book", BLUE, 112),
    "help_skill_a": badge("padlock", GREY, 112, GREY),
    "help_enhance": badge("anvil-impact", RED, 112),
    "help_enhance_a": badge("padlock", GREY, 112, GREY),
    "help_vip": badge("crown", PURPLE, 112),
    "power_attack": symbol("broadsword", IVORY, 32),
    "power_defence": symbol("checked-shield", IVORY, 32),
    "power_healing": symbol("heart-plus", IVORY, 32),
    "rank_ring": Picture(270, 270, circle(135, 135, 128, "none", stroke=GOLD[2], stroke_width=3, opacity=.7)
                         + circle(135, 135, 116, "none", stroke=INDIGO_LIGHT, stroke_width=1.5)),
    "rank_emblem": badge("rank-3", ROYAL, 104),

    # A talent's slot, lit and dimmed: the plate of its title, the frame of an icon, and the light behind that.
    "ID_UI_p253": panel(DAWN[1], DAWN[2], GOLD[1]),
    "ID_UI_p253_2": panel(INDIGO, NIGHT, GREY[2]),
    "ID_UI_p55": grade_frame(GOLD),
    "ID_UI_p55_A": grade_frame(GREY),
    "ID_UI_p440": Picture(128, 128, circle(64, 64, 64, halo(DAWN[0]))),
    "ID_UI_p440_a": Picture(128, 128, circle(64, 64, 64, halo(INK))),
}

WHOLE, CARD, BUST = "0,0,1,1", "0.17,0,0.66,0.96", "0.2,0.33,0.6,0.6"

# By the template's name: the part of the figure that it shows, and its size.
PICTURES = {
    "{}": (WHOLE, "330,330"),               # the large card
    "{}_H": (CARD, "196,285"),              # a card of the hero list
    "{}_skin": (CARD, "196,285"),
    "{}_ARAM": (CARD, "196,285"),           # the siege's loading pages
    "{}_ARAM_E04": (CARD, "196,285"),
    "{}_B": (WHOLE, "300,300"),             # bond stages and lobbies
    "{}_E04": (WHOLE, "300,300"),
    "A{}": (WHOLE, "480,480"),              # a new hero
    "P{}": (WHOLE, "300,300"),              # the rankings
    "R{}": (BUST, "176,176"),               # a battle's result
}

TINTS = dict(zip(("white", "green", "blue", "purple", "gold", "red"), (ramp[0] for ramp in GRADES)))
TINTS.update(yellow=TINTS["gold"], gr_yellow="#d8f080")


def picture(name, hero, part, size):
    return f"{name}\n  + Picture texture=Texture/Figure/figure_{hero} part={part} size={size}\n"


def flare(name, tint, scale, at="0,0"):
    return (f"{name} from=UILocal/SFX/UIHero/Flare at={at} scale={scale}\n"
            + "".join(f"  {part}\n    + Sprite color={TINTS[tint]}\n" for part in ("Glow", "Rays")))


def effects():
    tiers = ("white", "green", "blue", "purple", "gold")
    for tier, following in zip(tiers, tiers[1:]):
        name = f"sfx_star_{tier[0]}_{following[0]}"
        yield f"UIHero/{name}", flare(name, following, 2.6)
    for tier in tiers:
        yield f"UIHero/sfx_starup_{tier}", flare(f"sfx_starup_{tier}", tier, 1, at="-106,124")
        yield f"sfx_hero_rankup_{tier}", flare(f"sfx_hero_rankup_{tier}", tier, 3, at="-450,96")
    for tint in ("red", "green", "blue", "yellow", "purple", "gr_yellow", "white"):
        yield f"sfx_UI_star{tint}", flare(f"sfx_UI_star{tint}", tint, 1)
    for materials in range(1, 5):
        yield f"sfx_combine_0{materials}", flare(f"sfx_combine_0{materials}", "gold", 1 + materials / 5, at="0,84")


def combine_clip(name, materials):
    """The materials rise into the item that is made of them."""
    return (f"{name} wrap=once length=0.8\n"
            f"  Grid_\n    + position 0=0,-36 0.45=0,84 0.78=0,84 0.8=0,-36\n"
            f"    + scale 0=1 0.45={0.4 / materials:.2f} 0.5=0 0.78=0 0.8=1\n"
            f"  MainItem\n    + scale 0=1 0.4=1 0.55=1.3 0.8=1\n")


def outputs():
    templates = {f"SFX/{path}.tree": text for path, text in effects()}
    for materials in range(1, 5):
        name = f"icon_combine_big0{materials}"
        templates[f"Clips/Hero/{name}.clip"] = combine_clip(name, materials)
    for hero in HEROES:
        for pattern, (part, size) in PICTURES.items():
            name = pattern.format(hero)
            templates[f"Prefabs/HeroTexture/{name}.tree"] = picture(name, hero, part, size)
    for path, text in templates.items():
        yield f"UILocal/{path}", lambda file, text=text: file.write_text(text)
