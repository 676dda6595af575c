// The drops of RainManager's meshes. A whole box of them sinks by its own height and starts again, so that two boxes,
// one above the other, are rain without end.
//   _Fall  units a second, and the box's height
//   _Drop  half a quad's width in the mesh, half the width to draw, and the length to add at each end
//   _Wind  how far a drop drifts along x and z for each unit that it falls

VARYING vec2 vUv;
VARYING float vCover;

#ifdef VERTEX

vec3 levelRight(vec3 forward) { return normalize(vec3(forward.z, 0.0, -forward.x) + vec3(1e-5, 0.0, 0.0)); }

void main() {
    vUv = aUv * 2.0 - 1.0;
    // The mesh faces the camera as it stood at first. Narrow each quad to its axis, and widen it towards the eye.
    vec4 place = aPosition - vec4(levelRight(-aNormal) * (vUv.x * _Drop.x), 0.0);
    float pace = 1.0 + 0.025 * aLightMapUv.x + 0.05 * aLightMapUv.y;
    place.y += vUv.y * _Drop.z + 0.5 * _Fall.y - mod(uTime.x * _Fall.x * pace, _Fall.y);

    vec3 world = (uToWorld * place).xyz;
    world.xz += _Wind.xy * (uEye.y - world.y);
    vec3 fromEye = world - uEye.xyz;
    gl_Position = uWorldToClip * vec4(world + levelRight(fromEye) * (vUv.x * _Drop.y), 1.0);
    // A drop right before the lens would be a broad bar.
    vCover = _Color.a * smoothstep(3.0, 8.0, length(fromEye)) * (1.0 + 0.35 * aLightMapUv.y);
}

#else

void main() { oColor = vec4(_Color.rgb, vCover * (1.0 - vUv.x * vUv.x) * (1.0 - vUv.y * vUv.y)); }

#endif
