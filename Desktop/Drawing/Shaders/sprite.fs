in vec2 vUv;
in vec4 vColor;
in vec2 vOffHero, vGround;
flat in int vKind;
flat in vec4 vParam;
out vec4 oColor;
uniform float uTime;
uniform sampler2D uNoise, uSolids;
uniform int uSoft;
uniform vec4 uLens;                     // the projection terms that determine depth

#include shapes.glsl
#include light.glsl

// Returns how much a value changes from one pixel to the next, but never 0, because smoothstep needs two different edges.
float perPixel(float v) { return max(fwidth(v), 1e-4); }
float ring(float r, float at, float w) { return 1.0 - smoothstep(0.0, w, abs(r - at)); }

// Additive is 0 for alpha-blended sprites and 1 for those that only add light.
float alpha, additive;
vec3 color;

// Smoke and fire: a round puff eaten away by noise.
void puff(float r, float age, float seed, bool fire) {
    float n = texture(uNoise, vUv * 0.16 + vec2(seed, seed * 1.7 - age * 0.12)).r * 0.75 + texture(uNoise, vUv * 0.30 + seed).a * 0.25;
    float body = 1.0 - r - (n - 0.45) * 0.9, cut = age * 0.85;
    vec2 up = vec2(sin(vParam.x), cos(vParam.x));      // up on the screen, though the puff is turned
    alpha = smoothstep(cut, cut + 0.10, body);
    if (fire) {
        color *= 0.26 + 0.72 * smoothstep(cut + 0.02, cut + 0.6, body) + 0.25 * smoothstep(-0.2, 0.6, dot(vUv, up) + n - 0.5);
        color.g *= color.r > color.b ? 0.55 + 0.45 * smoothstep(cut, cut + 0.5, body) : 1.0;      // redder at its rim
        additive = 0.12;
    } else {
        color *= 0.62 + 0.60 * smoothstep(-0.35, 0.55, dot(vUv, up) * 0.7 + (n - 0.5));
        additive = 0.0;
    }
}

// For a ground indicator, returns this point's distance outside the edge in metres and the fill fraction that reaches it.
vec2 signPlace(float r) {
    float size = vParam.w, w = vParam.z, d, fill;
    if (vKind == 19) { d = r - size; fill = r / size; }                                                  // circle
    else if (vKind == 20) { d = max(r - size, w - r); fill = (r - w) / max(size - w, 0.001); }           // ring
    else if (vKind == 21) { d = max(r - size, (abs(atan(vUv.x, vUv.y)) - w) * r); fill = r / size; }     // arc, w is half its angle
    else {
        fill = vUv.y / size * 0.5 + 0.5;
        if (vKind == 22) d = max(abs(vUv.x) - w, abs(vUv.y) - size);                                     // strip
        else if (vKind == 24) d = length(vec2(vUv.x, max(abs(vUv.y) - size + w, 0.0))) - w;              // dash
        else {                                                                                           // arrow
            float head = min(w * 1.3, size), y = size - vUv.y;
            d = max(abs(vUv.x) - (y < head ? y / head * w : w * 0.55), abs(vUv.y) - size);
            if (y < head) d *= 0.7;
        }
    }
    return vec2(d, fill);
}

// Returns the masks for body, fill, edge and fill front. Fill and edge grow as the attack comes closer; danger.fs colours them.
// The body is 0.5 along the edge and 1 within it. So of overlapping indicators, the common outline differs from the edges inside it.
vec4 dangerMask(float r, float progress) {
    vec2 place = signPlace(r);
    float d = place.x, soft = perPixel(d), behind = (progress - place.y) / perPixel(place.y);      // in pixels
    float width = max(0.045 + 0.06 * progress, 1.4 * soft);
    float inside = 1.0 - smoothstep(-soft, 0.0, d), within = 1.0 - smoothstep(-soft, 0.0, d + width), full = clamp(behind, 0.0, 1.0) * inside;
    float front = full * (1.0 - smoothstep(1.0, 3.5, behind)) * step(progress, 0.995);
    float stripe = vKind == 24 ? step(0.5, fract((vUv.y + abs(vUv.x)) * 0.7 - uTime * 1.5)) * inside * 0.5 : 0.0;
    float fill = max(full * (0.3 + 0.7 * progress), stripe) * vColor.a;
    return vec4((inside + within) * 0.5, fill, (inside - within) * (0.5 + 0.5 * progress), front);
}

// Friendly indicators are drawn in their own colour.
void friendlySign(float r, float progress) {
    vec2 place = signPlace(r);
    float soft = perPixel(place.x), inside = 1.0 - smoothstep(-soft * 0.5, soft * 0.5, place.x);
    alpha = inside * (0.16 + 0.3 * step(place.y, progress) + 0.54 * smoothstep(-0.14, -0.08, place.x));
    color *= 1.1;
    additive = 0.1;
}

// An opaque shape with a dark outline. It is not additive, so it keeps its colour however many overlap.
void inked(int shape, float width) {
    vec2 d = emblem(shape, vUv);
    float soft = length(fwidth(vUv)) * 0.6, body = 1.0 - smoothstep(-soft, soft, d.x);
    alpha = 1.0 - smoothstep(-soft, soft, d.x - width);
    color *= (0.62 + 0.25 * vUv.y + 0.75 * smoothstep(-width * 1.6, -width * 0.6, d.x)) * mix(0.25, 1.0, smoothstep(-soft, soft, d.y));
    color = mix(vec3(0.008, 0.004, 0.016), color, body);
    additive = 0.0;
}

// A dark crust with faint cracks and a thin bright edge, on which red enemies stand out. The crusts are drawn over all the edges,
// and the pattern lies in the world, so that puddles flow together and only their common outline glows.
void spiltLava(float r, float age, bool isEdge) {
    float q = r + (texture(uNoise, vGround * 0.11).r - 0.5) * 0.3, soft = perPixel(q), crustEnd = 0.84 - 0.11 / vParam.w;
    if (isEdge) {
        alpha = (1.0 - smoothstep(0.84 - soft, 0.84, q)) * smoothstep(crustEnd - 0.08, crustEnd - 0.04, q);
        color = mix(vec3(1.35, 0.30, 0.02), vec3(0.75, 0.10, 0.01), age);
    } else {
        float crack = 1.0 - smoothstep(0.02, 0.14, texture(uNoise, vGround * 0.075).b);
        float heat = smoothstep(0.3, 0.75, texture(uNoise, vGround * 0.05 + uTime * 0.02).r);
        alpha = 1.0 - smoothstep(crustEnd - soft, crustEnd, q);
        color = mix(vec3(0.016, 0.006, 0.008), vec3(0.34, 0.04, 0.005), crack * (0.25 + 0.6 * heat));
    }
    alpha *= 1.0 - smoothstep(0.93, 1.0, age);
    additive = 0.0;
}

void onGround(float r, float age, float seed) {
    if (vKind == 25) {                  // rune circle
        float t = atan(vUv.y, vUv.x) + uTime * 0.04 * 6.28318;
        float glyph = step(0.35, fract(t * 24.0 / 6.28318)) * step(0.5, fract(sin(floor(t * 72.0 / 6.28318) * 12.9) * 43758.5));
        alpha = ring(r, 0.96, 0.025) + ring(r, 0.72, 0.02) + glyph * (1.0 - smoothstep(0.05, 0.08, abs(r - 0.84))) + 0.08 * max(1.0 - r, 0.0);
        additive = 0.5;
    } else if (vKind == 26) {           // shock wave
        float n = texture(uNoise, vec2(atan(vUv.y, vUv.x) * 0.478, r * 0.3 + seed)).r, w = min(0.1, 0.3 / vParam.w) * (1.0 - age) + 0.02;
        alpha = smoothstep(1.0 - w * 2.0 - n * 0.12, 0.96, r) * (1.0 - smoothstep(0.96, 1.0, r));
        additive = 0.45;
    } else if (vKind == 27) {           // slash: a crescent that sweeps and frays
        float t = atan(vUv.x, vUv.y) / 1.9, tail = mix(-1.1, 1.5, min(1.0, age * 2.2)) - t;
        float inner = 0.52 + 0.38 * abs(t) + texture(uNoise, vec2(t * 0.12 + seed, r * 1.1)).a * 0.22 + age * 0.18;
        alpha = smoothstep(inner, inner + 0.22, r) * (1.0 - smoothstep(0.955, 1.0, r)) * step(abs(t), 1.0)
            * smoothstep(0.0, 0.06, tail) * (1.0 - smoothstep(0.9, 2.7, tail));
        color += vec3(1.3) * smoothstep(0.86, 0.97, r);
        additive = 0.7;
    } else if (vKind == 28) {           // scorch mark
        alpha = (1.0 - smoothstep(0.45, 0.95, r + (texture(uNoise, vUv * 0.22 + seed).b - 0.3) * 0.35)) * 0.8;
        additive = 0.0;
    } else if (vKind == 29) {           // pool
        float n = texture(uNoise, vUv * 0.35 + vec2(seed, uTime * 0.03)).r, q = r + (n - 0.5) * 0.5;
        alpha = (1.0 - smoothstep(0.70, 0.86, q)) * (0.55 + 0.5 * smoothstep(0.5, 0.86, q));
        additive = 0.35;
    } else if (vKind == 32 || vKind == 33) {
        spiltLava(r, age, vKind == 33);
    } else {                            // contact shadow
        alpha = pow(max(1.0 - r, 0.0), 0.8);
        additive = 0.0;
    }
}

float metres(float depth) {
    float z = depth * 2.0 - 1.0;
    return (uLens.y - z * uLens.w) / (z * uLens.z - uLens.x);
}

void main() {
    float r = length(vUv), age = vParam.y, seed = vParam.z;
#ifdef DANGER_MASK
    oColor = dangerMask(r, age);
    return;
#endif
    vec2 q = abs(vUv);
    color = vColor.rgb;
    alpha = 0.0;
    additive = 1.0;
    if (vKind == 0) alpha = pow(max(1.0 - r, 0.0), 2.0);                     // glow
    else if (vKind == 1) alpha = 1.0 - smoothstep(0.6, 1.0, r);              // dot
    else if (vKind == 2 || vKind == 3) puff(r, age, seed, vKind == 3);
    else if (vKind == 4)                                                     // star
        alpha = pow(max(1.0 - r, 0.0), 3.0) * 2.0 + max(0.0, 1.0 - q.x * 9.0 / max(0.05, 1.0 - q.y)) * (1.0 - q.y)
            + max(0.0, 1.0 - q.y * 9.0 / max(0.05, 1.0 - q.x)) * (1.0 - q.x);
    else if (vKind == 5) {                                                   // splinter
        alpha = 1.0 - smoothstep(0.9, 1.0, q.x * 1.7 + q.y);
        color *= vUv.x + vUv.y * 0.4 > 0.0 ? 1.25 : 0.6;
        additive = 0.0;
    }
    else if (vKind == 10) {                                                  // streak, bright at its end
        float along = vUv.x * 0.5 + 0.5;
        alpha = along * along * pow(max(1.0 - q.y, 0.0), 1.5);
        additive = 0.3;
    }
    else if (vKind == 11) {                                                  // lightning
        alpha = pow(max(1.0 - q.y, 0.0), 3.0) * 0.45 + 1.2 * (1.0 - smoothstep(0.07, 0.20, q.y));
        color = mix(color, vec3(1.7, 2.1, 2.4), 1.0 - smoothstep(0.03, 0.12, q.y));
    }
    else if (vKind == 12) { alpha = pow(max(1.0 - q.y, 0.0), 1.2); additive = 0.7; }      // a piece of a trail
    else if (vKind == 6 || vKind == 31) inked(int(seed + 0.5), min(0.085, 0.06 / vParam.w));
    else if (vKind < 25) friendlySign(r, age);
    else onGround(r, age, seed);
    alpha *= vColor.a;
    if (vKind < 19) alpha *= mix(0.15, 1.0, smoothstep(0.7, 1.7, length(vOffHero)));      // the player shows through
    if (uSoft == 1 && vKind < 5)        // fades out before it meets something solid
        alpha *= clamp((metres(texelFetch(uSolids, ivec2(gl_FragCoord.xy), 0).r) - metres(gl_FragCoord.z)) / (vParam.w * 0.35), 0.0, 1.0);
    oColor = vec4(onlyLight(color * alpha), min(1.0, max(0.0, alpha)) * (1.0 - additive));      // premultiplied
}
