// Takes the steps out of the edges in a finished picture: each pixel is mixed with those along its edge.

VARYING vec2 vUv;

#ifdef VERTEX

void main() {
    gl_Position = uWorldToClip * uToWorld * aPosition;
    vUv = materialUv();
}

#else

float brightness(vec3 color) { return dot(color, vec3(0.3, 0.59, 0.11)); }

vec3 pair(vec2 offset) { return 0.5 * (mainTexel(vUv + offset) + mainTexel(vUv - offset)).rgb; }

void main() {
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    // Of the pixel's four corners, where a sample mixes the four pixels that meet there.
    vec4 corners = vec4(brightness(mainTexel(vUv + pixel * vec2(-0.5, 0.5)).rgb),
                        brightness(mainTexel(vUv + pixel * vec2(0.5, 0.5)).rgb),
                        brightness(mainTexel(vUv + pixel * vec2(-0.5, -0.5)).rgb),
                        brightness(mainTexel(vUv + pixel * vec2(0.5, -0.5)).rgb));
    vec2 along = vec2(corners.z + corners.w - corners.x - corners.y, corners.y + corners.w - corners.x - corners.z);

    // The flatter an edge lies to the rows or the columns, the longer its steps. Faint ones are left alone.
    float faint = max(0.03 * dot(corners, vec4(1.0)), 0.008);
    vec2 reach = pixel * clamp(along / (min(abs(along.x), abs(along.y)) + faint), -8.0, 8.0);
    vec3 near = pair(reach / 6.0), far = mix(near, pair(reach / 2.0), 0.5);

    // Beyond what lies around the pixel, the far samples have met something else.
    vec2 ends = vec2(min(min(corners.x, corners.y), min(corners.z, corners.w)),
                     max(max(corners.x, corners.y), max(corners.z, corners.w)));
    float result = brightness(far);
    oColor = vec4(result < ends.x || result > ends.y ? near : far, 1.0);
}

#endif
