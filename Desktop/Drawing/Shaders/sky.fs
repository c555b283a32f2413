// Draws the sky as smoke lit from below by the lava. It is visible only in close-ups.
in vec2 vUv;
out vec4 oColor;
uniform vec3 uFog;
uniform float uTime;
uniform sampler2D uNoise;
void main() {
    float y = vUv.y;
    float n = texture(uNoise, vec2(vUv.x * 0.7 + uTime * 0.002, y * 1.3)).r * 0.65 + texture(uNoise, vec2(vUv.x * 1.6 - uTime * 0.003, y * 3.0)).a * 0.35;
    vec3 c = mix(uFog, vec3(0.030, 0.016, 0.060), smoothstep(0.60, 1.0, y));
    oColor = vec4(c + vec3(0.34, 0.075, 0.03) * smoothstep(0.40, 0.78, n) * (1.0 - smoothstep(0.62, 1.25, y)), 1.0);
}
