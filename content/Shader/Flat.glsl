// Unlit: the interface, particles, lines.

#if defined(HAS_ScreenSize)
#define WORLD_CLIP _ScreenSize
#elif defined(HAS_Area)
#define WORLD_CLIP _Area
#endif

VARYING vec4 vColor;
VARYING vec2 vUv;
#ifdef CLIPPED
VARYING vec2 vLocal;
#endif
#ifdef WORLD_CLIP
VARYING vec2 vWorld;
#endif

#ifdef VERTEX

void main() {
    vec4 world = uToWorld * aPosition;
    gl_Position = uWorldToClip * world;
    vUv = materialUv();
    vColor = aColor;
#ifdef HAS_Scroll
    vUv += _Scroll.xy * uTime.x;
#endif
#ifdef HAS_Color
    vColor *= _Color;
#endif
#ifdef HAS_TintColor
    vColor *= 2.0 * _TintColor;
#endif
#ifdef CLIPPED
    vLocal = aPosition.xy;
#endif
#ifdef WORLD_CLIP
    vWorld = world.xy;
#endif
}

#else

void main() {
    vec2 uv = vUv;
#ifdef HAS_Scroll
    uv = fract(uv);
#endif
#ifdef HAS_Distortion
    uv += 0.01 * _Distortion.x * sin(uv.yx * 20.0 + uTime.x * _Speed.x);
#endif
    vec4 color = mainTexel(uv);
#ifdef GRAY
    color.rgb = vec3(dot(color.rgb * vColor.rgb, vec3(0.299, 0.587, 0.114)));
#else
    color.rgb *= vColor.rgb;
#endif

    float cover = vColor.a;
#ifdef HAS_AlphaTex
    vec4 mask = texture(_AlphaTex, vUv);
    cover *= mask.r * mask.a;
#endif
#ifdef CLIPPED
    vec2 inside = depthInside(vLocal, uClipRect) * uClipSharpness.xy;
    cover *= clamp(min(inside.x, inside.y), 0.0, 1.0);
#endif
#ifdef WORLD_CLIP
    if (liesOutside(vWorld, WORLD_CLIP)) cover = 0.0;
#endif

#if defined(OPAQUE)
    oColor = vec4(color.rgb, 1.0);
#elif defined(PREMULTIPLIED)
    oColor = color * cover;
#else
    oColor = vec4(color.rgb, color.a * cover);
#endif
}

#endif
