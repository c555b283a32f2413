// Draws all danger indicators from their mask: see dangerMask() in sprite.fs. The inside is dark, so that red enemies and
// their projectiles stand out. As the attack comes closer, the fill turns redder and the edge paler. The edge is pale from the
// start, because to many players crimson is as dark as the floor. Inside other indicators it is faint until its own attack is near.
in vec2 vUv;
out vec4 oColor;
uniform sampler2D uMask;

vec4 over(vec4 below, vec3 color, float alpha) { return vec4(color, 1.0) * alpha + below * (1.0 - alpha); }

void main() {
    vec4 mask = texelFetch(uMask, ivec2(gl_FragCoord.xy), 0);
    if (mask == vec4(0.0)) discard;
    float inside = min(mask.r * 2.0, 1.0), within = max(mask.r * 2.0 - 1.0, 0.0);
    float filled = mask.g, edge = mask.b, front = mask.a, near = smoothstep(0.6, 1.0, edge);
    vec3 dark = vec3(0.11, 0.002, 0.015);
    vec4 c = over(vec4(0.0), dark, inside * 0.58);
    c = over(c, mix(dark, vec3(0.20, 0.002, 0.018), filled * filled), min(filled * 2.0, 0.62));
    c = over(c, vec3(0.95, 0.08, 0.12), front * 0.65);
    oColor = over(c, mix(vec3(1.60, 0.42, 0.40), vec3(1.9, 0.75, 0.68), near), min(edge * 2.0, 1.0) * (1.0 - within * mix(0.8, 0.45, near)));
}
