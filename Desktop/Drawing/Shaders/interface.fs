// Draws premultiplied sprites and glyph masks in one call, with a dissolve effect that has a glowing edge.
in vec2 vUv;
in vec4 vColor;
flat in float vMode, vBurnt;
out vec4 oColor;
uniform sampler2D uSprites, uGlyphs;
uniform float uUnit;

float hash(vec2 p) {
    p = fract(p * vec2(0.1031, 0.1030));
    p += dot(p, p.yx + 33.33);
    return fract((p.x + p.y) * p.x);
}

float noise(vec2 p) {
    vec2 i = floor(p), f = p - i;
    f *= f * (3.0 - 2.0 * f);
    return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + vec2(1, 1)), f.x), f.y);
}

void main() {
    vec4 t = vMode < 0.5 ? texture(uSprites, vUv) : vec4(texture(uGlyphs, vUv).r);
    oColor = t * vec4(vColor.rgb * vColor.a, vColor.a);
    if (vBurnt > 0.0) {
        vec2 p = gl_FragCoord.xy / uUnit;
        float n = noise(p / 46.0) * 0.6 + noise(p / 15.0) * 0.28 + noise(p / 5.0) * 0.12, left = n - (vBurnt * 1.16 - 0.16);
        if (left < 0.0) discard;
        float heat = clamp(1.0 - left / 0.13, 0.0, 1.0);
        vec3 fire = mix(vec3(1.0, 0.26, 0.05), vec3(1.0, 0.86, 0.4), heat * heat);
        oColor.rgb = mix(oColor.rgb, fire * oColor.a, smoothstep(0.0, 0.7, heat));
    }
}
