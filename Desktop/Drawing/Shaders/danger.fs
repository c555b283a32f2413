// Draws all danger indicators from their mask: see dangerMask() in sprite.fs. The inside is dark, so that red enemies and
// their projectiles stand out. As the attack comes closer, the fill turns redder and the edge paler.
in vec2 vUv;
out vec4 oColor;
uniform sampler2D uMask;

vec4 over(vec4 below, vec3 color, float alpha) { return vec4(color, 1.0) * alpha + below * (1.0 - alpha); }

void main() {
    vec4 mask = texelFetch(uMask, ivec2(gl_FragCoord.xy), 0);
    float inside = mask.r, filled = mask.g, edge = mask.b, front = mask.a;
    vec4 c = over(vec4(0.0), vec3(0.045, 0.001, 0.008), inside * 0.55);
    c = over(c, mix(vec3(0.06, 0.001, 0.008), vec3(0.20, 0.002, 0.018), filled * filled), min(filled * 2.0, 0.62));
    c = over(c, vec3(0.85, 0.02, 0.05), front * 0.85);
    oColor = over(c, mix(vec3(0.70, 0.010, 0.04), vec3(1.9, 0.75, 0.68), smoothstep(0.6, 1.0, edge)), min(edge * 2.0, 1.0));
}
