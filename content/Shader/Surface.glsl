// Lit surfaces: scenery and characters. What can be is worked out for each vertex, since pixels cost the most.

#if defined(POINT_LIT) || defined(WET) || defined(HAS_Amount) || defined(HAS_ScreenSize) || defined(HAS_Sheen)
#define NEEDS_PLACE
#endif
#if defined(TEXTURED) || defined(HAS_DyeColor) || defined(LIGHT_MAPPED)
#define PATTERNED
#endif

// The fog has dimmed all these colours already. On a plain surface in the open, a pixel is just vLit.
VARYING vec4 vLit;   // the tint in full light
VARYING vec2 vUv;
#ifdef PATTERNED
VARYING vec3 vAdded; // glow and fog, which no texture darkens
#endif
#ifdef NEEDS_PLACE
VARYING vec3 vWorld;
VARYING vec3 vNormal;
VARYING vec4 vTint;  // w: clearness
#endif
#ifdef SHADOWED
VARYING vec3 vShadow;
VARYING vec3 vShade; // what a shadow takes from vLit
#endif
#ifdef LIGHT_MAPPED
VARYING vec2 vLightMapUv;
#endif
#ifdef HAS_ReflectionTex
VARYING vec3 vScreen;
#endif

#ifdef VERTEX

float sunShare(vec3 normal) {
    float facing = dot(normal, uToSun.xyz);
#ifdef TOON
    return 0.2 + 0.85 * smoothstep(-0.35, 0.75, facing);
#else
    return max(facing, 0.0);
#endif
}

float glow(vec3 normal, vec3 toEye) {
    float total = 0.0;
#ifdef HAS_RimWidth
    total += smoothstep(0.999 - _RimWidth.x, 1.0, 1.0 - abs(dot(normal, toEye)));
#endif
#ifdef HAS_Gloss
    total += _Gloss.x * pow(max(dot(normal, normalize(toEye + uToSun.xyz)), 0.0), 24.0);
#endif
#ifdef HAS_ThunderIntensity
    total += 0.05 * _ThunderIntensity.x * max(normal.y, 0.0);
#endif
    return total;
}

vec4 tint(float shine) {
    vec4 color = aColor;
#if defined(FLASHING)
    color.rgb *= mix(vec3(1.0), _Color.rgb + _Color.a, mix(0.35, 0.8, shine));
#elif defined(HAS_Color)
    color *= _Color;
#endif
#if defined(TOON) && defined(HAS_Color) && !defined(FLASHING)
    // Lightning doubles and trebles a figure's colour. Only a little of what lies above 1 counts, or all would be white.
    color *= (min(_Color, 1.0) + 0.22 * max(_Color - 1.0, 0.0)) / max(_Color, 1e-4);
#endif
#ifdef WET
    color.rgb *= 0.8;
#endif
    return color;
}

vec3 ownLight(float shine) {
#if defined(FLASHING)
    return _Color.rgb * mix(0.16, 0.65, shine);
#elif defined(HAS_RimColor)
    return _RimColor.rgb * shine;
#else
    return vec3(shine);
#endif
}

void main() {
    vec4 world = uToWorld * aPosition;
    vec3 normal = worldNormal();
    vec3 toEye = uEye.xyz - world.xyz;
    gl_Position = uWorldToClip * world;
    vUv = materialUv();

    float clear = 1.0;
#ifdef FOGGED
    clear = clearness(length(toEye));
#endif
    float shine = glow(normal, normalize(toEye));
    vec4 color = tint(shine) * vec4(vec3(clear), 1.0);
#if defined(UNLIT)
    vec3 ambient = vec3(1.0), sun = vec3(0.0);
#elif defined(LIGHT_MAPPED)
    vec3 ambient = vec3(1.0), sun = vec3(1.0);
#else
    vec3 ambient = uAmbient.rgb * (0.85 + 0.15 * normal.y), sun = uSunColor.rgb * sunShare(normal);
#endif
    vLit = vec4(color.rgb * (ambient + sun), color.a);
#ifdef TRANSLUCENT
    vLit.a *= 1.0 + shine;
#endif
    vec3 added = mix(uFogColor.rgb, ownLight(shine), clear);
#ifdef PATTERNED
    vAdded = added;
#else
    vLit.rgb += added;
#endif

#ifdef NEEDS_PLACE
    vWorld = world.xyz;
    vNormal = normal;
    vTint = vec4(color.rgb, clear);
#endif
#ifdef SHADOWED
    // Lifted off the surface, so that it doesn't shade itself.
    vShadow = (uWorldToShadow * vec4(world.xyz + (1.5 * normal + uToSun.xyz) * uShadowShape.y, 1.0)).xyz;
    vShade = color.rgb * sun * uShadowShape.x;
#endif
#ifdef LIGHT_MAPPED
    vLightMapUv = aLightMapUv * uLightMapArea.xy + uLightMapArea.zw;
#endif
#ifdef HAS_ReflectionTex
    vScreen = gl_Position.xyw;
#endif
}

#else

uniform highp sampler2DShadow uShadowMap;
uniform sampler2D uLightMap;

#ifdef MANY_POINTS
#define LAMP_COUNT 4
#else
#define LAMP_COUNT 1
#endif

// The tint in the light that reaches this pixel.
vec3 litTint() {
    vec3 total = vLit.rgb;
#ifdef SHADOWED
    // Shadows fade towards the edge of their map.
    vec2 inside = depthInside(vShadow.xy, vec4(0.0, 0.0, 1.0, 1.0));
    total -= vShade * ((1.0 - textureLod(uShadowMap, vShadow, 0.0)) * clamp(12.0 * min(inside.x, inside.y), 0.0, 1.0));
#endif
#ifndef UNLIT
#ifdef LIGHT_MAPPED
    total *= texture(uLightMap, vLightMapUv).rgb;
#endif
#ifdef POINT_LIT
    vec3 lamps = vec3(0.0);
    for (int i = 0; i < LAMP_COUNT; ++i) {
        vec3 toLamp = uPointPlaces[i].xyz - vWorld;
        float squared = dot(toLamp, toLamp);
        float reach = max(1.0 - squared * uPointPlaces[i].w, 0.0);
        lamps += uPointColors[i].rgb * (reach * reach * max(dot(vNormal, toLamp) * inversesqrt(squared + 1e-4), 0.0));
    }
    total += vTint.rgb * lamps;
#endif
#endif
    return total;
}

#ifdef HAS_Amount
// Eats the surface away in blotches, whose edges glow.
vec3 dissolved(vec3 color) {
    vec3 waves = sin(vWorld * 9.0 + 2.0 * sin(vWorld.yzx * 13.0));
    float grain = 0.5 + (waves.x + waves.y + waves.z) / 6.01;
#ifdef HAS_DissolveSrc
    grain *= 0.5 + 0.5 * texture(_DissolveSrc, vUv).r;
#endif
    if (grain < _Amount.x) discard;
    return grain < _Amount.x * 1.15 ? vec3(1.0, 0.55, 0.2) : color;
}
#endif

#ifdef WET
// The ground is divided into squares, and into each falls one drop after another, at a place and a time of its own.
// xy: which way its ring bends the reflection here; z: how bright the ring is.
vec3 ripple(vec2 ground) {
    vec2 square = floor(ground);
    float time = uTime.x * 1.3 + fract(sin(dot(square, vec2(12.99, 78.23))) * 437.5);
    vec2 centre = 0.3 + 0.4 * fract(sin(square.yx * 31.7 + square * 7.3 + floor(time)) * 91.3);
    vec2 away = ground - square - centre;
    float age = fract(time);
    float ring = max(1.0 - abs(length(away) - 0.26 * age) * 32.0, 0.0) * (1.0 - age);
    return vec3(away * ring, ring);
}

// Level ground mirrors, and most of all where the water has gathered.
vec3 wetted(vec3 color) {
    vec2 waves = sin(vWorld.xz * 0.8 + 1.7 * sin(vWorld.zx * 0.53));
    float level = smoothstep(0.7, 0.95, vNormal.y) * vTint.w;
    float puddle = smoothstep(-0.2, 0.7, waves.x + waves.y);
    vec3 drop = ripple(vWorld.xz * 0.9);
    vec3 mirrored = uAmbient.rgb * 0.45 + uSunColor.rgb * 0.12;
#ifdef HAS_ReflectionTex
    vec2 bend = 0.0015 * sin(vWorld.zx * 6.0 + uTime.x * 3.0) + 0.04 * drop.xy;
    vec4 seen = texture(_ReflectionTex, 0.5 + 0.5 * vScreen.xy / vScreen.z + bend);
    // Black is where the mirror shows nothing but the sky.
    mirrored = mirrored * (1.0 - clamp(8.0 * (seen.r + seen.g + seen.b), 0.0, 1.0)) + seen.rgb;
#endif
    return mix(color, mirrored, level * (0.25 + 0.35 * puddle)) + level * drop.z * (0.08 + 0.2 * puddle);
}
#endif

void main() {
    vec4 surface = mainTexel(vUv);
    surface.a *= vLit.a;
#ifdef HAS_Cutoff
    if (surface.a < _Cutoff.x) discard;
#endif
#ifdef HAS_ScreenSize
    if (liesOutside(vWorld.xy, _ScreenSize)) discard;
#endif
#ifdef HAS_DyeColor
    surface.rgb *= mix(vec3(1.0), _DyeColor.rgb, texture(_DyeTex, vUv).r);
#endif

    vec3 color = surface.rgb * litTint();
#ifdef PATTERNED
    color += vAdded;
#endif
#ifdef HAS_Sheen
    color += surface.rgb * vTint.rgb * (_Sheen.x * smoothstep(0.6, 1.0, sin(vWorld.y * 3.0 - uTime.x * 3.0)));
#endif
#ifdef WET
    color = wetted(color);
#endif
#ifdef HAS_Amount
    color = dissolved(color);
#endif

#ifdef TRANSLUCENT
    oColor = vec4(color, surface.a);
#else
    oColor = vec4(color, 1.0);
#endif
}

#endif
