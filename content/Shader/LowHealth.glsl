// A red glow that throbs along the edges of the screen, whatever the size of the picture that carries it.
// _Intensity is its strength, _Distortion how much its inner edge wavers, and _Speed the pace of both.

VARYING vec3 vScreen;
VARYING float vCover;

#ifdef VERTEX

void main() {
    gl_Position = uWorldToClip * uToWorld * aPosition;
    vScreen = gl_Position.xyw;
    vCover = aColor.a * _Color.a * _Intensity.x * (0.65 + 0.17 * sin(uTime.x * _Speed.x));
}

#else

void main() {
    vec2 place = vScreen.xy / vScreen.z;
    vec2 waves = sin(place.yx * vec2(7.0, 11.0) + 0.5 * uTime.x * _Speed.x);
    vec2 squares = place * place;
    // 0 in the middle and 1 at the middle of each edge, on a square with round corners.
    float outwards = sqrt(length(squares)) + 0.003 * _Distortion.x * (waves.x + waves.y);
    float glow = smoothstep(0.55, 1.15, outwards);
    oColor = vec4(_Color.rgb, clamp(vCover * glow * glow, 0.0, 1.0));
}

#endif
