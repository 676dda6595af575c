// A shape in one colour: its depth for the shadow map, or its swollen back as an outline.

#ifdef VERTEX

void main() {
    vec4 world = uToWorld * aPosition;
#ifdef HAS_Outline
    world.xyz += worldNormal() * _Outline.x;
#endif
    gl_Position = uWorldToClip * world;
#ifdef HAS_Outline
    // It lies a little deeper, or the backs of eyes and brows would show on the face that bears them.
    vec3 away = normalize(world.xyz - uEye.xyz);
    vec4 behind = uWorldToClip * vec4(world.xyz + away * 3.0 * _Outline.x, 1.0);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
#endif
}

#else

void main() {
#ifdef HAS_OutlineColor
    oColor = vec4(_OutlineColor.rgb, 1.0);
#endif
}

#endif
