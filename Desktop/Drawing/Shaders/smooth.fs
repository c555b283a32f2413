// Anti-aliasing: measures how far an edge runs in both directions and blends across it by its coverage. Brightness is read from alpha.
in vec2 vUv;
out vec4 oColor;
uniform sampler2D uSource;
uniform vec2 uTexel;
uniform float uEven;      // the alpha of pixels that hardly differ from their neighbours

const float strides[5] = float[](1.0, 1.5, 2.0, 4.0, 12.0);

float light(vec2 offset) { return texture(uSource, vUv + offset * uTexel).a; }

void main() {
    vec4 here = texture(uSource, vUv);
    float m = here.a, n = light(vec2(0, 1)), s = light(vec2(0, -1)), e = light(vec2(1, 0)), w = light(vec2(-1, 0));
    float low = min(m, min(min(n, s), min(e, w))), high = max(m, max(max(n, s), max(e, w))), range = high - low;
    if (range < max(0.035, high * 0.11)) { oColor = vec4(here.rgb, uEven); return; }

    float ne = light(vec2(1, 1)), nw = light(vec2(-1, 1)), se = light(vec2(1, -1)), sw = light(vec2(-1, -1));
    float flat_ = abs(nw + sw - 2.0 * w) + 2.0 * abs(n + s - 2.0 * m) + abs(ne + se - 2.0 * e);
    float upright = abs(nw + ne - 2.0 * n) + 2.0 * abs(w + e - 2.0 * m) + abs(sw + se - 2.0 * s);
    bool isFlat = flat_ >= upright;
    vec2 along = isFlat ? vec2(1, 0) : vec2(0, 1), across = along.yx;

    // The side of the pixel on which the edge lies.
    float plus = isFlat ? n : e, minus = isFlat ? s : w, slopePlus = abs(plus - m), slopeMinus = abs(minus - m);
    float side = slopePlus >= slopeMinus ? 1.0 : -1.0, slope = max(slopePlus, slopeMinus) * 0.25;
    float middle = 0.5 * (m + (side > 0.0 ? plus : minus));
    vec2 start = vUv + across * side * 0.5 * uTexel, stride = along * uTexel;

    float ends[2] = float[](0.0, 0.0), found[2] = float[](0.0, 0.0);
    for (int d = 0; d < 2; d++) {
        float way = d == 0 ? 1.0 : -1.0;
        for (int i = 0; i < 5; i++) {
            ends[d] += strides[i];
            found[d] = texture(uSource, start + stride * (way * ends[d])).a - middle;
            if (abs(found[d]) >= slope) break;
        }
    }
    bool nearerIsFirst = ends[0] < ends[1];
    float nearest = min(ends[0], ends[1]), lean = 0.5 - nearest / (ends[0] + ends[1]);
    if ((nearerIsFirst ? found[0] : found[1]) < 0.0 == m - middle < 0.0) lean = 0.0;

    // Single bright or dark pixels have no edge to follow.
    float around = (2.0 * (n + s + e + w) + ne + nw + se + sw) / 12.0, lonely = clamp(abs(around - m) / range, 0.0, 1.0);
    lonely = (3.0 - 2.0 * lonely) * lonely * lonely;
    lean = max(lean, lonely * lonely * 0.45);
    oColor = vec4(texture(uSource, vUv + across * side * lean * uTexel).rgb, 1.0);
}
