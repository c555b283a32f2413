// Softens stairs along edges.
in vec2 vUv;
out vec4 oColor;
uniform sampler2D uSource;
uniform vec2 uTexel;
void main() {
    vec4 m = texture(uSource, vUv);
    float nw = texture(uSource, vUv + vec2(-1, -1) * uTexel).a, ne = texture(uSource, vUv + vec2(1, -1) * uTexel).a;
    float sw = texture(uSource, vUv + vec2(-1, 1) * uTexel).a, se = texture(uSource, vUv + vec2(1, 1) * uTexel).a;
    float lo = min(m.a, min(min(nw, ne), min(sw, se))), hi = max(m.a, max(max(nw, ne), max(sw, se)));
    if (hi - lo < max(0.04, hi * 0.1)) { oColor = vec4(m.rgb, 1.0); return; }
    vec2 along = vec2(-((nw + ne) - (sw + se)), (nw + sw) - (ne + se));
    float reduce = max((nw + ne + sw + se) * 0.03125, 0.0078125);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + reduce), -8.0, 8.0) * uTexel;
    vec4 a = 0.5 * (texture(uSource, vUv + along * (1.0 / 3.0 - 0.5)) + texture(uSource, vUv + along * (2.0 / 3.0 - 0.5)));
    vec4 b = a * 0.5 + 0.25 * (texture(uSource, vUv - along * 0.5) + texture(uSource, vUv + along * 0.5));
    oColor = vec4((b.a < lo || b.a > hi) ? a.rgb : b.rgb, 1.0);
}
