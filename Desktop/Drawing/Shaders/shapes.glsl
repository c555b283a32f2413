// The outlines of emblems and sigils, in the order of EmblemShape. Each function gives the distance to the outline, negative
// inside, for a point between -1 and 1 with y up. The second value is the same for the dark drawing inside it.

float box(vec2 p, vec2 size) { vec2 d = abs(p) - size; return length(max(d, 0.0)) + min(max(d.x, d.y), 0.0); }

// The intersection of two circles, pointed at the top and bottom.
float lens(vec2 p, float width, float height) {
    float radius = (width * width + height * height) / (2.0 * width);
    return length(vec2(abs(p.x) + radius - width, p.y)) - radius;
}

// Rotates a point into the upward slice of a circle, for shapes with rotational symmetry.
vec2 slice(vec2 p, float count) {
    float width = 6.28318 / count, angle = mod(atan(p.x, p.y) + width * 0.5, width) - width * 0.5;
    return vec2(sin(angle), cos(angle)) * length(p);
}

vec2 shield(vec2 p) {
    float d = max(p.y > 0.15 ? abs(p.x) - 0.68 : lens(p - vec2(0, 0.15), 0.68, 1.02), p.y - 0.84 + abs(p.x) * 0.25);
    return vec2(d, max(min(abs(p.x), abs(p.y - 0.18)) - 0.07, d + 0.16));
}

vec2 eye(vec2 p) {
    float lid = lens(p.yx, 0.52, 0.92), r = length(p);
    vec2 ray = slice(p, 12.0);
    float lashes = max(lens(ray - vec2(0, 0.74), 0.045, 0.17), 0.09 - lid);
    return vec2(min(min(abs(lid + 0.05) - 0.05, abs(r - 0.3) - 0.07), lashes), abs(r - 0.3) - 0.012);
}

vec2 flower(vec2 p) {
    vec2 petal = slice(p, 5.0);
    float d = length(vec2(abs(petal.x) - 0.07, (petal.y - 0.58) * 0.8)) - 0.26;
    return vec2(d, lens(petal - vec2(0, 0.5), 0.035, 0.2));
}

vec2 leaf(vec2 p) {
    p.x += 0.12 * sin(p.y * 2.6);
    float d = lens(p, 0.46, 0.9);
    float veins = min(abs(p.x) - 0.035, (abs(fract((p.y - abs(p.x)) * 2.4) - 0.5) - 0.06) * 0.3);
    return vec2(d, max(veins, d + 0.13));
}

vec2 moon(vec2 p) { return vec2(max(length(p) - 0.9, 0.74 - length(p - vec2(0.3, 0.14))), 1.0); }

vec2 sword(vec2 p) {
    float blade = max(max(abs(p.x) - 0.15, (abs(p.x) * 1.8 + p.y - 0.92) * 0.48), -0.42 - p.y);
    float hilt = min(box(p + vec2(0, 0.44), vec2(0.33, 0.06)), min(box(p + vec2(0, 0.62), vec2(0.06, 0.18)), length(p + vec2(0, 0.82)) - 0.1));
    return vec2(min(blade, hilt), box(p - vec2(0, 0.1), vec2(0.018, 0.44)));
}

vec2 wheel(vec2 p) {
    vec2 spoke = slice(p, 8.0);
    float r = length(p), rims = min(abs(r - 0.62) - 0.07, abs(r - 0.26) - 0.04);
    return vec2(min(rims, min(box(spoke - vec2(0, 0.55), vec2(0.032, 0.29)), length(spoke - vec2(0, 0.85)) - 0.07)), length(spoke - vec2(0, 0.62)) - 0.025);
}

vec2 whirl(vec2 p) {
    float r = length(p), arm = abs(fract(atan(p.x, p.y) * 3.0 / 6.28318 + r * 2.4) - 0.5) / 2.6;
    return vec2(max(arm - 0.085 * sin(clamp((r - 0.14) / 0.82, 0.0, 1.0) * 3.14159) + 0.012, r - 0.94), 1.0);
}

vec2 drop(vec2 p) {
    float d = p.y < -0.25 ? length(p + vec2(0, 0.25)) - 0.58 : lens(p + vec2(0, 0.25), 0.58, 1.15);
    return vec2(d, max(abs(length(p + vec2(0, 0.25)) - 0.34) - 0.04, p.y + 0.3 + p.x * 0.6));
}

// A ring of fangs that point inwards. Only enemies use it.
vec2 maw(vec2 p) {
    vec2 fang = slice(p, 8.0);
    float r = length(p);
    return vec2(max(min(0.82 - r, (abs(fang.x) * 1.5 - fang.y + 0.42) * 0.55), r - 0.86), 1.0);
}

vec2 emblem(int shape, vec2 p) {
    if (shape == 0) return shield(p);
    if (shape == 1) return eye(p);
    if (shape == 2) return flower(p);
    if (shape == 3) return leaf(p);
    if (shape == 4) return moon(p);
    if (shape == 5) return sword(p);
    if (shape == 6) return wheel(p);
    if (shape == 7) return whirl(p);
    if (shape == 8) return drop(p);
    return maw(p);
}
