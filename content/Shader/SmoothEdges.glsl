// Takes the steps out of the edges in a finished picture: each pixel is mixed with its neighbours along the edge.

#ifdef VERTEX

void main() { gl_Position = uWorldToClip * uToWorld * aPosition; }

#else

float brightness(vec3 color) { return dot(color, vec3(0.3, 0.59, 0.11)); }

vec3 pixelAt(int x, int y) {
    ivec2 place = ivec2(gl_FragCoord.xy) + ivec2(x, y);
    return texelFetch(_MainTex, clamp(place, ivec2(0), textureSize(_MainTex, 0) - 1), 0).rgb;
}

void main() {
    vec3 own = pixelAt(0, 0), left = pixelAt(-1, 0), right = pixelAt(1, 0), below = pixelAt(0, -1), above = pixelAt(0, 1);

    // Where the picture changes from row to row, an edge runs along the row. Faint ones are left alone.
    float acrossRows = abs(brightness(above - below)), acrossColumns = abs(brightness(right - left));
    vec2 share = vec2(acrossRows, acrossColumns) / (acrossRows + acrossColumns + 0.02);
    vec3 neighbours = share.x * (left + right) + share.y * (below + above);
    oColor = vec4((neighbours + (3.0 - 2.0 * share.x - 2.0 * share.y) * own) / 3.0, 1.0);
}

#endif
