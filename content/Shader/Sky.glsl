// A box around the eye, pushed out to the far plane.

VARYING vec3 vDirection;

#ifdef VERTEX

void main() {
    vDirection = aPosition.xyz;
    gl_Position = uWorldToClip * vec4(aPosition.xyz, 0.0);
    gl_Position.z = gl_Position.w * 0.999999;
}

#else

void main() {
    vec3 direction = normalize(vDirection);
#ifdef HAS_MainTex
    const float pi = 3.14159265;
    vec2 uv = 0.5 + vec2(0.5 * atan(direction.x, direction.z), asin(direction.y)) / pi;
    oColor = vec4(mainTexel(uv).rgb, 1.0);
#else
    vec3 far = direction.y > 0.0 ? _Zenith.rgb : _Ground.rgb;
    oColor = vec4(mix(_Horizon.rgb, far, smoothstep(0.0, 0.5, abs(direction.y))), 1.0);
#endif
}

#endif
