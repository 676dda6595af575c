// Lit surfaces: scenery and characters. What can be is worked out for each vertex, since pixels cost the most.

#if defined(POINT_LIT) || defined(WET) || defined(HAS_Amount) || defined(HAS_ScreenSize) || defined(HAS_Sheen)
#define NEEDS_PLACE
#endif

VARYING vec4 vColor;
VARYING vec4 vLight; // x: share of the ambient light, y: of the sun, z: clearness, w: glow
VARYING vec2 vUv;
#ifdef NEEDS_PLACE
VARYING vec3 vWorld;
VARYING vec3 vNormal;
#endif
#ifdef SHADOWED
VARYING vec3 vShadow;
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

void main() {
    vec4 world = uToWorld * aPosition;
    vec3 normal = worldNormal();
    vec3 toEye = uEye.xyz - world.xyz;
    gl_Position = uWorldToClip * world;
    vUv = materialUv();
    vColor = aColor;
#if defined(HAS_Color) && !defined(ADD_COLOR)
    vColor *= _Color;
#endif
    vLight = vec4(0.85 + 0.15 * normal.y, sunShare(normal), 1.0, glow(normal, normalize(toEye)));
#ifdef FOGGED
    vLight.z = clearness(length(toEye));
#endif
#ifdef NEEDS_PLACE
    vWorld = world.xyz;
    vNormal = normal;
#endif
#ifdef SHADOWED
    // Lifted off the surface, so that it doesn't shade itself.
    vShadow = (uWorldToShadow * vec4(world.xyz + (1.5 * normal + uToSun.xyz) * uShadowShape.y, 1.0)).xyz;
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

// How much of the sun is kept off. Shadows fade towards the edge of their map.
float shade() {
#ifdef SHADOWED
    vec2 inside = depthInside(vShadow.xy, vec4(0.0, 0.0, 1.0, 1.0));
    return (1.0 - textureLod(uShadowMap, vShadow, 0.0)) * uShadowShape.x * clamp(12.0 * min(inside.x, inside.y), 0.0, 1.0);
#else
    return 0.0;
#endif
}

vec3 light() {
#if defined(UNLIT)
    return vec3(1.0);
#else
#ifdef LIGHT_MAPPED
    vec3 total = texture(uLightMap, vLightMapUv).rgb * (2.0 - shade());
#else
    vec3 total = uAmbient.rgb * vLight.x + uSunColor.rgb * (vLight.y * (1.0 - shade()));
#endif
#ifdef POINT_LIT
    for (int i = 0; i < 4; ++i) {
        vec3 toLamp = uPointPlaces[i].xyz - vWorld;
        float squared = dot(toLamp, toLamp);
        float reach = max(1.0 - squared * uPointPlaces[i].w, 0.0);
        total += uPointColors[i].rgb * (reach * reach * max(dot(vNormal, toLamp) * inversesqrt(squared + 1e-4), 0.0));
    }
#endif
    return total;
#endif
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
vec3 reflection() {
    vec2 ripple = sin(vWorld.zx * 6.0 + uTime.x * 3.0);
#ifdef HAS_ReflectionTex
    vec3 mirrored = texture(_ReflectionTex, 0.5 + 0.5 * vScreen.xy / vScreen.z + 0.003 * ripple).rgb;
#else
    vec3 mirrored = uAmbient.rgb * (0.4 + 0.1 * ripple.x * ripple.y);
#endif
    return mirrored * (0.35 * max(vNormal.y, 0.0));
}
#endif

void main() {
    vec4 surface = mainTexel(vUv) * vColor;
#ifdef HAS_Cutoff
    if (surface.a < _Cutoff.x) discard;
#endif
#ifdef HAS_ScreenSize
    if (liesOutside(vWorld.xy, _ScreenSize)) discard;
#endif
#ifdef HAS_DyeColor
    surface.rgb *= mix(vec3(1.0), _DyeColor.rgb, texture(_DyeTex, vUv).r);
#endif

    vec3 color = surface.rgb * light();
#ifdef HAS_RimColor
    color += _RimColor.rgb * vLight.w;
#else
    color += vLight.w;
#endif
#ifdef ADD_COLOR
    color += _Color.rgb;
#endif
#ifdef HAS_Sheen
    color += surface.rgb * (_Sheen.x * smoothstep(0.6, 1.0, sin(vWorld.y * 3.0 - uTime.x * 3.0)));
#endif
#ifdef WET
    color = 0.8 * color + reflection();
#endif
#ifdef HAS_Amount
    color = dissolved(color);
#endif
#ifdef FOGGED
    color = mix(uFogColor.rgb, color, vLight.z);
#endif

#ifdef TRANSLUCENT
    oColor = vec4(color, surface.a * (1.0 + vLight.w));
#else
    oColor = vec4(color, 1.0);
#endif
}

#endif
