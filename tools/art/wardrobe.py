"""Bodies, faces, hair, clothes and weapons. Each function returns a mesh on the bones of the resting skeleton."""
import numpy as np

from mesh import *
from palette import *
from skeleton import NUMBERS, REST, on, on_both

HEAD_CENTRE = (0, 1.51, .01)
HEAD_RADIUS = .3
GILT = "#f2c35c"
STEEL = ("#aab4d0", "#f4f8ff")
WOOD = "#7a4e30"
LEATHER = "#6b4430"
BONE_WHITE = "#efe6cf"
TUFTS = ((24, -6), (14, 30), (4, -40), (-8, 8), (-20, 56), (-24, -62), (-45, 0))


def shaded(colour):
    """From a darker underside to the colour itself."""
    return mix(colour, INDIGO, .25), colour


def body(top, sleeves, legs, boots, hands, trim=GILT):
    torso = lathe([(.185, .78), (.2, .92), (.235, 1.07), (.19, 1.19), (.07, 1.25), (.06, 1.32)], shaded(top), 10).scaled(1, 1, .78)
    hips = lathe([(0, .6), (.19, .64), (.2, .74), (.18, .84)], legs, 10) + lathe([(.245, .745), (.225, .83), (.17, .84)], LEATHER, 10)
    buckle = crystal(.06, .13, trim, 4).scaled(1, 1, .5).moved(0, .735, .19)
    arm = tube([(.25, 1.21, 0), (.27, 1.14, 0), (.29, .92, 0), (.29, .87, 0)], (0, .085, .064, 0), sleeves)
    cuff = tube([(.295, .84, 0), (.295, .83, 0), (.3, .73, 0)], (0, .085, .06), trim)
    thigh = tube([(.1, .72, 0), (.115, .4, 0), (.115, .33, 0)], (.108, .082, 0), legs)
    shin = lathe([(.072, .08), (.088, .33), (.108, .36), (.1, .42), (0, .43)], shaded(boots), 7).moved(.118)
    foot = lathe([(0, 0), (.092, 0), (.088, .08), (0, .15)], shaded(boots), 7).scaled(1, 1, 1.55).moved(.12, 0, .045)
    return join([on("Spine", torso), on("Hips", hips.scaled(1, 1, .8) + buckle), on_both("Arm", arm),
                 on_both("ForeArm", tube([(.29, .93, 0), (.3, .74, 0)], .062, sleeves) + cuff),
                 on_both("Hand", ball(.078, hands, 6, 4).moved(.3, .68)), on_both("UpLeg", thigh), on_both("Leg", shin),
                 on_both("Foot", foot)])


def _on_head(mesh):
    """Takes a mesh built about the middle of the head."""
    return on("Head", mesh.moved(*HEAD_CENTRE))


def _on_face(mesh, across, down, height=0):
    """Lays a mesh that faces the front on the head, at angles from the middle of the face."""
    return mesh.moved(z=HEAD_RADIUS + height).turned(x=down, y=across)


def _spot(width, height, colour, sides=8):
    return lathe([(1, -.012), (.85, 0), (0, .004)], colour, sides).turned(x=90).scaled(width, height, 1)


def _skull(skin):
    return ball(HEAD_RADIUS, (mix(skin, "#c8605a", .16), skin), 14, 9)


def face(skin, eyes, brows, frown=8):
    eye = (_spot(.058, .068, WHITE) + _spot(.044, .064, mix(eyes, INK, .2)).moved(-.008, -.002, .004)
           + _spot(.023, .036, INK, 6).moved(-.008, .004, .008) + _spot(.014, .016, WHITE, 5).moved(.008, .026, .013)
           + tube([(-.06, .03, 0), (-.025, .06, .008), (.03, .06, .008), (.072, .026, -.006)], (0, .012, .014, 0), "#2a1c30", 3))
    brow = tube([(-.05, 0, 0), (-.01, .01, 0), (.058, 0, -.004)], (.007, .013, 0), mix(brows, INK, .35), 3).turned(z=frown)
    ear = ball(.055, skin, 5, 3).scaled(.5, 1, .8).moved(.295, -.05)
    mouth = tube([(-.04, .01, -.004), (-.015, -.002, 0), (.015, -.002, 0), (.04, .01, -.004)], (0, .008, .008, 0), "#9c4a48", 3)
    nose = ball(.02, mix(skin, "#e08068", .3), 5, 3)
    return _on_head(_skull(skin) + (_on_face(eye, 23, 9) + _on_face(brow, 22, -10) + ear).paired()
                    + _on_face(nose, 0, 20, -.004) + _on_face(mouth, 0, 32))


def gloam_face(skin, eyes="#ff6ae6", fangs=0):
    eye = (_spot(.085, .06, INK) + _spot(.06, .034, eyes).moved(z=.005) + _spot(.025, .016, WHITE, 5).moved(z=.01)).turned(z=20)
    jaw = _on_face(_spot(.1, .024, INK), 0, 32, .002)
    if fangs:
        jaw += _on_face(crystal(.022, fangs, BONE_WHITE, 4), 14, 36, .008).paired()
    return _on_head(_skull(skin) + _on_face(eye, 24, 7, .002).paired() + jaw)


def _shell(radius, reach, colour, sides=20, rings=4):
    """A cap on the head. reach(bearing from the face, column) is how far it comes down from the crown, in degrees."""
    def point(column, share, distance):
        around = 360 * column / sides
        down = np.radians(share * reach(min(around, 360 - around), column))
        return bearing(around, distance * np.sin(down), distance * np.cos(down))

    rows = [(1, HEAD_RADIUS * .9), *((1 - i / rings, radius) for i in range(rings + 1))]
    return surface([[point(column, *row) for column in range(sides)] for row in rows], colour)


def hair(colour, length=0, tufts=0):
    """A fringed cap; length lets it fall down the back, tufts stand up from it."""
    mesh = _shell(.335, lambda around, column: np.interp(around, (0, 40, 75, 180), (62, 66, 98, 128)) + 13 * (column % 2), shaded(colour))
    mesh += tube([(.25, .14, .17), (.285, -.02, .15), (.255, -.17 - length * .3, .14)], (.03, .055, 0), colour, 5).paired()
    if length:
        fall = lathe([(0, -length - .12), (.24, -length), (.31, -.12), (.3, .1)], shaded(colour)).scaled(1.05, 1, .62)
        mesh += fall.moved(z=-.15)
    for forward, sideways in TUFTS[:tufts]:
        tuft = tube([(0, .26, .04), (0, .37, 0), (0, .43, -.12)], (.12, .075, 0), colour, 5)
        mesh += tuft.turned(x=forward, z=sideways)
    return _on_head(mesh)


def braid(colour):
    """Over the left shoulder."""
    knots = join(ball(.07 - .005 * i, shaded(colour), 6, 3).moved(.25 - .012 * i, -.16 - .085 * i, .1 + .035 * i) for i in range(4))
    return _on_head(knots + crystal(.045, .16, colour).moved(.205, -.59, .22))


def beard(colour, length):
    chin = lathe([(0, -.22 - length), (.15, -.2 - length * .55), (.23, -.21), (.22, -.13)], shaded(colour)).scaled(1, 1, .72)
    moustache = tube([(0, -.12, .29), (.08, -.135, .285), (.17, -.2, .24)], (.02, .04, 0), colour, 5).paired()
    return _on_head(chin.moved(z=.1) + moustache)


def veil(colour):
    return _on_head(lathe([(0, -.46), (.25, -.25), (.3, -.115)], shaded(colour), 10).moved(z=.015))


def hood(colour):
    cap = _shell(.385, lambda around, _: np.interp(around, (0, 36, 60, 80, 180), (52, 62, 110, 145, 150)), shaded(colour), rings=5)
    return _on_head(cap + tube([(0, .15, -.2), (0, .2, -.42), (0, .05, -.56)], (.2, .1, 0), colour)) + scarf(colour)


def helm(colour, trim=GILT, cheeks=78):
    cap = _shell(.355, lambda around, _: np.interp(around, (0, 40, 60, 180), (68, 68, cheeks, cheeks + 8)), shaded(colour), 12)
    ridge = tube([(0, .36 * np.cos(a), .36 * np.sin(a)) for a in np.linspace(1.3, -1.3, 7)], (0, *[.035] * 5, 0), trim, 4)
    return _on_head(cap + ridge + hoop(.332, .028, trim, 12).moved(y=.135))


def circlet(colour, jewel):
    return _on_head(hoop(.315, .02, colour, 14).moved(y=.15) + sunburst(.085, colour).moved(0, .18, .325)
                    + ball(.03, jewel, 5, 3).moved(0, .18, .345))


def crown(colour, height=.22, points=7):
    spike = crystal(.06, height, shaded(colour), 4).turned(x=14).moved(0, .2, .25)
    return _on_head(hoop(.255, .04, colour).moved(y=.23) + spike.around(points))


def horns(colour, size=1):
    horn = tube([(0, 0, 0), (.15, .04, .02), (.23, .16, .04), (.2, .32, .05)], (.075, .065, .045, 0), shaded(colour), 5)
    return _on_head(horn.scaled(size).moved(.22, .17).paired())


def antlers(colour):
    tines = ([(.15, .25, 0), (.27, .42, 0), (.3, .68, 0)], [(.25, .39, 0), (.4, .45, 0), (.48, .58, 0)],
             [(.28, .47, 0), (.19, .55, .03), (.15, .65, .04)])
    return _on_head(join(tube(tine, (.034, .028, 0), colour, 4) for tine in tines).paired())


def long_ears(skin):
    return _on_head(plate([(.26, -.09), (.42, -.04), (.6, .16), (.27, .07)], .04, skin).paired())


def hat(colour, band, height=.2, brim=.48):
    """Low, it is a hunter's; tall, a witch's."""
    cone = lathe([(0, 0), (brim, -.03), (brim, -.01), (.3, .04), (.3, .04), (.26 - height * .2, height * .7), (0, height + .05)],
                 shaded(colour), 12)
    feather = plate([(0, 0), (.07, .2), (0, .44), (-.06, .22)], .015, band).turned(x=-25, z=-25).moved(.27, .04, .05)
    return _on_head((cone + hoop(.285, .035, band, 12).moved(y=.06) + feather).moved(y=.18).turned(x=-12))


def scarf(colour):
    return on("Spine", hoop(.15, .07, colour, 8).turned(x=10).moved(0, 1.22, .01))


def pauldrons(colour, trim=GILT, spike=0):
    dome = lathe([(.135, 0), (.11, .075), (0, .125)], shaded(colour)) + lathe([(0, 0), (.15, -.03), (.132, .012)], trim)
    if spike:
        dome += crystal(.05, spike, trim, 4).moved(y=.06)
    return on_both("Arm", dome.turned(z=-28).moved(.285, 1.13))


def crest(colour):
    return on("Spine", sunburst(.1, colour).moved(0, 1.03, .18))


def strap(colour):
    return on("Spine", hoop(.265, .025, colour).scaled(1, 1.4, .7).turned(z=42).moved(y=1.01))


def cape(colour, length=.85):
    rows = [[bearing(110 + 140 * i / 8, .2 + .2 * drop ** .6 + .035 * drop * (i % 2), 1.22 - length * drop) * (1, 1, .85) - (0, 0, .04)
             for i in range(9)] for drop in (1, .6, .2, 0)]
    return on("Cape", surface(rows, shaded(colour), closed=False).two_sided())


def skirt(colour, hem, length):
    """Follows the thighs the more, the lower it hangs."""
    flare, bottom = .24 + .22 * length, .78 - length
    mesh = (lathe([(flare - .012, bottom + .05), (.11 + flare / 2, .78 - length * .4), (.205, .78)], shaded(colour), 12)
            + lathe([(0, bottom + .1), (flare, bottom), (flare, bottom), (flare - .012, bottom + .05)], hem, 12)).scaled(1, 1, .88)
    x, y = mesh.vertices[:, 0], mesh.vertices[:, 1]
    mesh = on("Hips", mesh).changed(OTHER_BONE, np.where(x > 0, NUMBERS["LeftUpLeg"], NUMBERS["RightUpLeg"]))
    return mesh.changed(SHARE, np.clip((.76 - y) * 3, 0, .75))


def quiver():
    arrows = join(crystal(.035, .2, CREAM, 3).moved(x, .24, z) for x, z in ((-.035, 0), (.035, .02), (0, -.035)))
    return on("Spine", (drum(.06, .5, LEATHER, 6, .085).moved(y=-.25) + arrows).turned(z=35).moved(-.08, 1.05, -.3))


def sack(colour):
    coins = join(ball(.07, GILT, 5, 3).moved(*bearing(120 * i, .07, .42)) for i in range(3))
    bag = lathe([(0, -.3), (.3, -.2), (.34, .05), (.12, .3), (.19, .42), (0, .38)], shaded(colour))
    return on("Spine", (bag + coins).turned(x=-15, z=-20).moved(.08, 1.15, -.44))


def bat_wings(colour):
    tips = ((.3, .52), (.78, .42), (.8, .02), (.5, -.2))
    skin = join(plate([(0, 0), lower, np.add(upper, lower) * .38, upper], .012, shaded(colour)) for upper, lower in zip(tips, tips[1:]))
    return on("Spine", skin.scaled(1.7, 1.3, 1).turned(y=22).moved(.06, 1.08, -.2).paired())


def ribs(colour):
    return on("Spine", join(hoop(radius, .022, colour, 8).scaled(1, 1, .8).moved(y=y) for y, radius in ((.92, .21), (1.01, .235), (1.1, .235))))


def beak(colour):
    return _on_head(tube([(0, -.06, .2), (0, -.09, .42), (0, -.24, .62)], (.13, .085, 0), colour, 5))


def plume(colour, height):
    """A fan of feathers from ear to ear."""
    feather = plate([(0, .28), (.08, .28 + height * .6), (0, .28 + height), (-.08, .28 + height * .6)], .015, colour)
    return _on_head(join(feather.turned(z=angle).turned(x=-22) for angle in (-52, -26, 0, 26, 52)))


def halo(colour, radius, rays, length):
    """Shards that float in a ring behind the head."""
    shard = crystal(length * .17, length, colour, 3).moved(y=radius)
    return on("Spine", join(shard.turned(z=angle) for angle in np.linspace(-105, 105, rays)).moved(0, 1.5, -.36))


def banner(colour, emblem):
    cloth = plate([(0, 0), (.26, .22), (.26, .85), (-.26, .85), (-.26, .22)], .015, shaded(colour)) + crystal(.11, .4, emblem, 4).scaled(1, 1, .4).moved(y=.3)
    return on("Spine", (_shaft(.9, .98, INK) + cloth.moved(y=.06, z=.03)).turned(x=-8).moved(0, 1.82, -.42))


def foliage(colour):
    """The crown of a tree, over antlers and shoulders."""
    clumps = join(ball(radius, shaded(colour), 6, 3).faceted().moved(*place) for radius, place in ((.24, (.46, .62, 0)), (.2, (.2, .74, -.08))))
    return _on_head(clumps.paired()) + on_both("Arm", ball(.2, shaded(colour), 6, 3).faceted().moved(.33, 1.2))


# Weapons are built upright, with the grip at the origin, and then put into a hand.

def held(weapon, side="Right"):
    return on(f"{side}Hand", weapon.turned(x=90).moved(*REST[f"{side}Hand"] - (0, .02, 0)))


def _shaft(below, above, colour=WOOD, radius=.027):
    return tube([(0, -below - .03, 0), (0, -below, 0), (0, above, 0)], (0, radius, radius), colour, 5)


def sword(length=.85, width=.065, blade=STEEL, hilt=GILT):
    edge = plate([(-width * .8, .1), (width * .8, .1), (width, length - .06), (0, length + .1), (-width, length - .06)], .025, blade)
    guard = tube([(-2.8 * width, .15, 0), (-width, .1, 0), (width, .1, 0), (2.8 * width, .15, 0)], (0, .036, .036, 0), hilt, 4)
    return (edge + guard + _shaft(.1, .1, LEATHER) + ball(.042, hilt, 5, 3).moved(y=-.13)).turned(y=65)


def hammer(colour, trim=GILT, size=1):
    head = drum(.13, .36, colour, 6).moved(y=-.18) + join(drum(.15, .06, trim, 6).moved(y=y) for y in (-.21, .15))
    return _shaft(.18, .62) + head.scaled(size).turned(x=90).moved(y=.66)


def mace(colour, trim=GILT):
    flange = plate([(0, -.15), (.17, .02), (0, .16)], .03, trim)
    return _shaft(.15, .6, colour) + (ball(.095, colour, 6, 4) + flange.around(6)).moved(y=.64)


def axe(blade=STEEL):
    bit = plate([(0, -.06), (.24, -.22), (.33, -.08), (.33, .1), (.24, .24), (0, .08)], .035, blade)
    return _shaft(.3, .92) + (bit.paired() + crystal(.06, .4, GILT, 4).moved(y=-.14)).turned(y=65).moved(y=.72)


def club(colour=WOOD):
    studs = crystal(.04, .16, BONE_WHITE, 4).turned(x=90).moved(0, .72, .09).around(5)
    return lathe([(0, -.14), (.04, -.12), (.05, .25), (.14, .72), (.1, .88), (0, .9)], shaded(colour), 6).faceted() + studs


def claws():
    return join(tube([(x, -.04, 0), (x, -.16, .03), (x, -.24, .1)], (.024, .02, 0), BONE_WHITE, 4).turned(x=-90) for x in (-.045, 0, .045))


def staff(head, colour=WOOD):
    return _shaft(.7, .72, colour) + head.moved(y=.84)


def orb(ramp, setting=GILT):
    prong = tube([(0, -.17, 0), (0, -.08, .11), (0, .07, .12)], (.03, .025, 0), setting, 4)
    return ball(.1, (ramp[1], ramp[0]), 7, 4) + prong.around(3)


def bow(colour, size=.55):
    limb = tube([(0, 0, .02), (0, size * .4, 0), (0, size * .8, -.12), (0, size, -.2), (0, size + .08, -.17)],
                (.034, .036, .026, .02, 0), (colour, GILT), 5)
    return limb + limb.turned(z=180) + tube([(0, -size, -.2), (0, size, -.2)], .006, CREAM, 3)


def shield(colour, trim=GILT):
    board = lathe([(0, 0), (.27, 0), (.27, 0), (.18, .055), (0, .08)], colour, 10) + hoop(.27, .028, trim)
    return (board.turned(x=90) + sunburst(.14, trim).moved(z=.075)).moved(z=.09).turned(y=35)
