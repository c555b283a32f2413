// Molten rock with small plates of crust drifting on it. It runs from red to yellow by itself, so it looks hot without bloom.
// The crust grows with "cooled", from 0 to 1.
vec3 lava(vec2 p, float cooled) {
    vec2 q = p * 0.085, warp = texture(uNoise, q * 0.6 + uTime * 0.006).ra - 0.5;
    float edge = texture(uNoise, q * 1.1 + warp * 0.22 + vec2(uTime * 0.008, 0)).b;
    float soft = texture(uNoise, q * 0.4 - warp * 0.1 - vec2(0, uTime * 0.007)).r, fine = texture(uNoise, q * 2.0 + warp * 0.2).a;
    float heat = (1.0 - smoothstep(0.0, 0.62, edge + (fine - 0.5) * 0.2)) * (0.45 + 0.6 * soft) + smoothstep(0.3, 0.85, soft) * 0.45;
    heat *= 1.0 - cooled * (0.75 - 0.55 * heat * heat);
    vec3 c = mix(vec3(0.06, 0.007, 0.010), vec3(0.85, 0.055, 0.008), smoothstep(0.06, 0.38, heat));
    c = mix(c, vec3(1.9, 0.30, 0.02), smoothstep(0.3, 0.8, heat));
    return c + vec3(1.0, 0.75, 0.10) * smoothstep(0.78, 1.35, heat);
}
