// Comes before every source. A source holds both stages: VERTEX is defined for the first.

uniform mat4 uToWorld;
uniform mat4 uWorldToClip;
uniform vec4 uEye;           // in the world
uniform vec4 uTime;          // x: game seconds
uniform vec4 uUvTransform;   // scale, then offset
uniform vec4 uClipRect;      // left, bottom, right, top, in the mesh's own space
uniform vec4 uClipSharpness; // xy: 1 / the width of the soft edge

uniform vec4 uAmbient;
uniform vec4 uSunColor;
uniform vec4 uToSun;
uniform vec4 uPointPlaces[4]; // w: 1 / range squared
uniform vec4 uPointColors[4];
uniform vec4 uFogColor;
uniform vec4 uFogShape;       // see clearness()
uniform mat4 uWorldToShadow;
uniform vec4 uShadowShape;    // x: strength, y: the width of a pixel of the map in the world
uniform vec4 uLightMapArea;   // scale, then offset

#ifdef VERTEX
#define VARYING out
layout(location = 0) in vec4 aPosition;
layout(location = 1) in vec2 aUv;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec3 aNormal;
layout(location = 4) in vec2 aLightMapUv;

vec2 materialUv() { return aUv * uUvTransform.xy + uUvTransform.zw; }

// The cofactors keep normals upright under an uneven scale.
vec3 worldNormal() {
    mat3 m = mat3(uToWorld);
    mat3 cofactors = mat3(cross(m[1], m[2]), cross(m[2], m[0]), cross(m[0], m[1]));
    return normalize(cofactors * aNormal) * sign(dot(cofactors[0], m[0]));
}
#else
#define VARYING in
out vec4 oColor;
#endif

// How much of a colour the fog lets through from that far.
float clearness(float far) {
    float thick = uFogShape.w * far;
    return clamp(uFogShape.x * far + uFogShape.y, 0.0, 1.0) * exp2(-uFogShape.z * far - thick * thick);
}

// How far a point lies inside the rectangle (left, bottom, right, top), along each axis.
vec2 depthInside(vec2 point, vec4 rect) { return min(point - rect.xy, rect.zw - point); }

bool liesOutside(vec2 point, vec4 rect) { return any(lessThan(depthInside(point, rect), vec2(0.0))); }

vec4 mainTexel(vec2 uv) {
#ifdef TEXTURED
    return texture(_MainTex, uv);
#else
    return vec4(1.0);
#endif
}
