// A shape in one colour: its depth for the shadow map, or its swollen back as an outline.

#ifdef VERTEX

void main() {
    vec4 world = uToWorld * aPosition;
#ifdef HAS_Outline
    world.xyz += worldNormal() * _Outline.x;
#endif
    gl_Position = uWorldToClip * world;
}

#else

void main() {
#ifdef HAS_OutlineColor
    oColor = vec4(_OutlineColor.rgb, 1.0);
#endif
}

#endif
