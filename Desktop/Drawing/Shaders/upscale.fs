// Upscales the scene. The filter is stretched along edges, which smooths jagged lines, and kept narrow across them, where
// its negative ring sharpens. The result stays within the four nearest pixels, so no halo appears.
in vec2 vUv;
out vec4 oColor;
uniform sampler2D uSource;
uniform vec2 uSize;      // of the source, in pixels

// A function could not do this, because the offset must be constant.
#define pixel(x, y) textureLodOffset(uSource, middle, 0.0, ivec2(x, y)).rgb

void main() {
    // PERF: half of the picture is so even that this filter would change nothing that can be seen. smooth.fs marks it with an alpha of 0.
    vec4 even = texture(uSource, vUv);
    if (even.a == 0.0) { oColor = vec4(even.rgb, 1.0); return; }

    // Four by four pixels; the corners are too far away to count.
    vec2 at = vUv * uSize - 0.5, part = fract(at), middle = (floor(at) + 0.5) / uSize;
    vec3 color[16];
    color[1] = pixel(0, -1); color[2] = pixel(1, -1);
    color[4] = pixel(-1, 0); color[5] = pixel(0, 0); color[6] = pixel(1, 0); color[7] = pixel(2, 0);
    color[8] = pixel(-1, 1); color[9] = pixel(0, 1); color[10] = pixel(1, 1); color[11] = pixel(2, 1);
    color[13] = pixel(0, 2); color[14] = pixel(1, 2);
    float light[16];
    for (int i = 1; i < 15; i++) if (i != 3 && i != 12) light[i] = dot(color[i], vec3(0.35, 0.5, 0.15));

    // The slopes at the four inner pixels, summed as squares so that both sides of a thin line agree.
    vec3 squares = vec3(0.0);
    for (int k = 0; k < 4; k++) {
        int i = 5 + (k & 1) + (k >> 1) * 4;
        vec2 slope = vec2(light[i + 1] - light[i - 1], light[i + 4] - light[i - 4]);
        vec2 near = 1.0 - abs(part - vec2(k & 1, k >> 1));
        squares += near.x * near.y * vec3(slope * slope, slope.x * slope.y);
    }

    // Pixels on an ellipse count the same. PERF: twice the angle of the edge is enough to turn it, without an arc tangent.
    vec2 doubled = vec2(squares.x - squares.y, 2.0 * squares.z);
    float strength = length(doubled), edge = strength / (squares.x + squares.y + 0.002);
    float across = (1.0 + 0.12 * edge) * (1.0 + 0.12 * edge), along = (1.0 - 0.42 * edge) * (1.0 - 0.42 * edge);
    vec2 turn = doubled * ((across - along) / max(strength, 1e-9));
    vec3 ellipse = 0.5 * vec3(across + along + turn.x, across + along - turn.x, 2.0 * turn.y);

    vec4 sum = vec4(0.0);
    for (int i = 1; i < 15; i++) {
        if (i == 3 || i == 12) continue;
        vec2 offset = vec2(i & 3, i >> 2) - 1.0 - part;
        float far = ellipse.x * offset.x * offset.x + ellipse.y * offset.y * offset.y + ellipse.z * offset.x * offset.y;
        float window = clamp(1.0 - far / 3.6, 0.0, 1.0);
        sum += vec4(color[i], 1.0) * ((1.0 - far * 0.92) * window * window * window);
    }
    vec3 low = min(min(color[5], color[6]), min(color[9], color[10])), high = max(max(color[5], color[6]), max(color[9], color[10]));
    oColor = vec4(clamp(sum.rgb / sum.a, low, high), 1.0);
}
