"""What effects are put together from. Lengths are metres, and +z is where the caster faces."""

FADE_OUT = "#ffffff,#ffffff,#ffffff,#ffffff00"
FADE_BOTH = "#ffffff00,#ffffff,#ffffff,#ffffff00"
SWELL = "#ffffff00,#ffffff,#ffffff00"
GROUND = .06
# The share of a lying picture's width that its circle takes up.
CIRCLE = .93


def written(value):
    if isinstance(value, (tuple, list)):
        return ",".join(map(written, value))
    return f"{value:.3g}" if isinstance(value, float) else str(value)


def settings(**named):
    return "".join(f" {name}" if value is True else f" {name}={written(value)}" for name, value in named.items() if value is not None)


def material(picture, on_top=False):
    return f"SFX/Materials/{picture}{'OnTop' if on_top else ''}"


def emitter(picture, color, size, life, at=None, turn=None, delay=None, during=None, on_top=False, **more):
    """A part as (name, settings of its object, lines below it). It is one particle unless a `burst` or `perSecond` says otherwise."""
    if "perSecond" not in more:
        more.setdefault("burst", 1)
    more.setdefault("colorOverLife", FADE_OUT)
    longest = max(life) if isinstance(life, tuple) else life
    return [(picture, settings(at=at, turn=turn), ["+ ParticleEmitter" + settings(
        material=material(picture, on_top), color=color, size=size, lifetime=life, delaySeconds=delay, durationSeconds=during or longest, **more)])]


def quad(picture, color, size, at=(0, GROUND, 0), turn=(90, 0, 0), spin=0):
    """A picture that is simply there; it lies on the ground unless it is turned."""
    lines = [f"+ MeshRenderer shape=quad castsShadows=false material={{shader=Particles/Inked _MainTex=Textures/Effects/{picture} _Color={color}}}"]
    if spin:
        lines.append(f"+ sfx_rotateThis rotationSpeedX=0 rotationSpeedZ={spin}")
    return [(picture, settings(at=at, turn=turn, scale=size), lines)]


def within(name, parts, **placement):
    return [(name, settings(**placement), lines_of(parts))]


def lines_of(parts):
    lines, seen = [], {}
    for name, placement, below in parts:
        seen[name] = seen.get(name, 0) + 1
        lines += [f"{name}{seen[name] if seen[name] > 1 else ''}{placement}"] + ["  " + each for each in below]
    return lines


# On the ground

def decal(picture, color, radius, life=.6, z=0, grow=(.85, 1, 1, 1, 1), **more):
    return emitter(picture, color, 2 * radius / CIRCLE, life, (0, GROUND, z), facing="level", sizeOverLife=grow, sortingOrder=-1, **more)


def wave(color, radius, life=.4, **more):
    return decal("Ring", color, radius, life, grow=(.2, .7, .92, 1), **more)


def sprouts(picture, color, height, count, life=.6, at=None, **more):
    """Things that shoot out of the ground and sink back. A `shape` says where."""
    more = {"degrees": (-12, 12), "aspect": .62} | more
    return emitter(picture, color, (1.8 * height, 2.5 * height), life, at, burst=count, sizeOverLife=(.2, 1.1, 1, 1, 1, .9, .5), **more)


def lane(make, length=6, steps=4, seconds=.16):
    """`make(z, delay)` at even steps along a line ahead, one after another."""
    return [part for i in range(steps) for part in make(length * (i + .8) / steps, seconds * i / steps or None)]


# In the air

def sweep(color, radius, backhand=False, tilt=0, picture="Sweep", life=.24, spin=260, height=.9, **more):
    """A blade's arc, from the right to the left unless it is a backhand."""
    return emitter(picture, color, 2 * radius / CIRCLE, life, (0, height, 0), (0, 0, tilt + (0 if backhand else 180)), facing="level",
                   degrees=more.pop("degrees", 0) + spin * life / 2, spin=-spin, sizeOverLife=(.85, 1, 1.02), **more)


def whirl(color, radius, life=.4, **more):
    return sweep(color, radius, picture="Whirl", life=life, spin=1000, **more)


def thrust(color, length, width, yaw=0, life=.3, z=None, **more):
    """A cut along a line that begins at the caster, or else has its middle at `z`."""
    return emitter("Cut", color, width * 6, life, (0, .7, length / 2 if z is None else z), (0, 90 + yaw, 0), facing="level", aspect=length * 1.1 / (width * 6),
                   sizeOverLife=(.5, 1, 1, .9), **more)


def flash(picture, color, size, life=.2, at=(0, 1, 0), **more):
    more.setdefault("degrees", (0, 360))
    return emitter(picture, color, size, life, at, on_top=True, sizeOverLife=(.5, 1, 1, .8), **more)


def sparks(color, count, speed, size=.35, life=(.2, .35), at=(0, 1, 0), **more):
    return emitter("Dart", color, (size * .6, size), life, at, burst=count, facing="flight", aspect=2, speed=(speed * .7, speed * 1.3), drag=4,
                   sizeOverLife=(1, 1, .2), **more)


def scatter(picture, color, count, speed, size=.4, life=(.5, .8), at=(0, .3, 0), **more):
    """Bits that are thrown up, tumble and fall."""
    more = {"shape": "cone", "spreadDegrees": 50, "gravity": 14, "spin": (-300, 300), "degrees": (0, 360)} | more
    return emitter(picture, color, (size * .6, size), life, at, burst=count, speed=(speed * .6, speed), **more)


def rising(picture, color, radius, size=.4, speed=2, life=(.5, .8), at=(0, .2, 0), **more):
    """Bits that float up from a disc."""
    more = {"shape": "cone", "spreadDegrees": 0, "colorOverLife": FADE_BOTH} | more
    return emitter(picture, color, (size * .7, size), life, at, radius=radius, speed=(speed * .6, speed), **more)


def outwards(picture, color, count, radius, size, life=.5, height=.4, **more):
    """Bits that rush from the middle to a circle."""
    more = {"degrees": (0, 360), "sizeOverLife": (.5, 1, 1, 1.1)} | more
    return emitter(picture, color, (size * .7, size), life, (0, height, more.pop("z", 0)), burst=count, shape="ring", radius=radius * .25,
                   speed=(radius * 2.6, radius * 3.6), drag=4, **more)


def rain(picture, color, radius, size, count, seconds, during=.2, z=0, slant=18, x=0, **more):
    """Things that fall on a disc in that many seconds."""
    height = 6
    falling = emitter(picture, color, size, seconds, None, (0, 0, 180 + slant), during=during, perSecond=count / during, shape="cone",
                      radius=radius, spreadDegrees=0, speed=height / seconds, facing="flight", colorOverLife="#ffffff00,#ffffff,#ffffff,#ffffff", **more)
    return within("Sky", falling, at=(x - height * .31 * slant / 18, height, z))


def rain_beside(picture, color, distance, *rest, **more):
    """Rain to the left and to the right, which leaves the caster in sight."""
    return rain(picture, color, *rest, x=-distance, **more) + rain(picture, color, *rest, x=distance, **more)


def steady(picture, color, size, at, period=.4, **more):
    """One picture for as long as the effect lasts: copies that fade into each other, so that it ends softly too."""
    return emitter(picture, color, size, period, at, during=period, loops=True, perSecond=3 / period, colorOverLife=SWELL, **more)


def wake(picture, color, size, rate=40, life=.3, at=(0, 1, 0), **more):
    """What something in flight leaves behind."""
    more = {"degrees": (0, 360), "radius": size / 3} | more
    return emitter(picture, color, (size * .6, size), life, at, during=1, loops=True, perSecond=rate, leavesTrail=True, sizeOverLife=(1, .7, .2), **more)
