// One direction of a Gaussian blur over nine pixels, read in five smooth samples.

VARYING vec2 vUv;

#ifdef VERTEX

void main() {
    gl_Position = uWorldToClip * uToWorld * aPosition;
    vUv = aUv;
}

#else

vec4 pair(vec2 offset) { return mainTexel(vUv + offset) + mainTexel(vUv - offset); }

void main() {
#ifdef VERTICAL
    vec2 pixel = vec2(0.0, 1.0 / _RT_H.x);
#else
    vec2 pixel = vec2(1.0 / _RT_W.x, 0.0);
#endif
    oColor = 0.227027 * mainTexel(vUv) + 0.316216 * pair(1.384615 * pixel) + 0.070270 * pair(3.230769 * pixel);
}

#endif
