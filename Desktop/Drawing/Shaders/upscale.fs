// Upscales the scene. The filter is stretched along edges, which smooths jagged lines, and kept narrow across them, where
// its negative ring sharpens. The result stays within the four nearest pixels, so no halo appears.
in vec2 vUv;
out vec4 oColor;
uniform sampler2D uSource;

void main() {
    ivec2 size = textureSize(uSource, 0);
    vec2 at = vUv * vec2(size) - 0.5, part = fract(at);
    ivec2 first = ivec2(floor(at)) - 1;

    // Four by four pixels; the corners are too far away to count.
    vec3 color[16];
    float light[16];
    for (int i = 1; i < 15; i++) {
        if (i == 3 || i == 12) continue;
        color[i] = texelFetch(uSource, clamp(first + ivec2(i & 3, i >> 2), ivec2(0), size - 1), 0).rgb;
        light[i] = dot(color[i], vec3(0.35, 0.5, 0.15));
    }

    // The slopes at the four inner pixels, summed as squares so that both sides of a thin line agree.
    vec3 squares = vec3(0.0);
    for (int k = 0; k < 4; k++) {
        int i = 5 + (k & 1) + (k >> 1) * 4;
        vec2 slope = vec2(light[i + 1] - light[i - 1], light[i + 4] - light[i - 4]);
        vec2 near = 1.0 - abs(part - vec2(k & 1, k >> 1));
        squares += near.x * near.y * vec3(slope * slope, slope.x * slope.y);
    }
    vec2 doubled = vec2(squares.x - squares.y, 2.0 * squares.z);
    float edge = length(doubled) / (squares.x + squares.y + 0.002);
    float angle = 0.5 * atan(doubled.y, doubled.x + 1e-9);
    vec2 across = vec2(cos(angle), sin(angle)), along = vec2(-across.y, across.x);

    vec4 sum = vec4(0.0);
    for (int i = 1; i < 15; i++) {
        if (i == 3 || i == 12) continue;
        vec2 offset = vec2(i & 3, i >> 2) - 1.0 - part;
        vec2 turned = vec2(dot(offset, across) * (1.0 + 0.12 * edge), dot(offset, along) * (1.0 - 0.42 * edge));
        float d = min(dot(turned, turned), 3.6), window = 1.0 - d / 3.6;
        sum += vec4(color[i], 1.0) * (1.0 - d * 0.92) * window * window * window;
    }
    vec3 low = min(min(color[5], color[6]), min(color[9], color[10])), high = max(max(color[5], color[6]), max(color[9], color[10]));
    oColor = vec4(clamp(sum.rgb / sum.a, low, high), 1.0);
}
