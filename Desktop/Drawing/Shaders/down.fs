// Downsamples one bloom level to half its size with a blur. The first level keeps only bright pixels.
in vec2 vUv;
out vec4 oColor;
uniform sampler2D uSource;
uniform vec2 uTexel;
uniform float uThreshold;
void main() {
    vec3 c = texture(uSource, vUv).rgb * 4.0;
    c += texture(uSource, vUv + uTexel * vec2(-1, -1)).rgb + texture(uSource, vUv + uTexel * vec2(1, -1)).rgb
       + texture(uSource, vUv + uTexel * vec2(-1, 1)).rgb + texture(uSource, vUv + uTexel * vec2(1, 1)).rgb;
    c /= 8.0;
    float light = max(c.r, max(c.g, c.b));
    if (uThreshold > 0.0) c = min(c, vec3(12.0)) * smoothstep(uThreshold, uThreshold * 2.0, light);
    oColor = vec4(c, 1.0);
}
