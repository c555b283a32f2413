// Converts linear light to screen colours and applies lens distortion, blur, bloom, exposure and colour grading.
in vec2 vUv;
out vec4 oColor;
uniform sampler2D uScene, uBloom;
uniform float uBloomAmount, uExposure, uSaturation, uBlur, uPanini, uAspect;
uniform vec4 uGamma, uEdge;

vec3 film(vec3 x) { return clamp((x * (2.51 * x + 0.03)) / (x * (2.43 * x + 0.59) + 0.14), 0.0, 1.0); }

vec3 blurred(vec2 uv) {
    if (uBlur <= 0.0) return texture(uScene, uv).rgb;
    float level = uBlur * 4.5;
    vec2 wide = vec2(1.0 / uAspect, 1.0) * 0.012 * uBlur;
    vec3 c = vec3(0.0);
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            c += min(textureLod(uScene, uv + wide * vec2(x, y), level).rgb, vec3(3.0)) * (x == 0 ? 2.0 : 1.0) * (y == 0 ? 2.0 : 1.0);
    return c / 16.0;
}

void main() {
    vec2 d = vUv - 0.5;
    vec2 uv = 0.5 + d * (1.0 + uPanini * (dot(d, d) - 0.5) * 0.6);
    vec3 c = blurred(uv) + texture(uBloom, uv).rgb * uBloomAmount;
    c = pow(film(c * uExposure * (1.0 - dot(d, d) * 0.75)), vec3(1.0 / 2.2));
    c = pow(c, vec3(1.0) / max(vec3(0.05), vec3(1.0) + uGamma.rgb + uGamma.a));
    float light = dot(c, vec3(0.2126, 0.7152, 0.0722));
    c = mix(vec3(light), c, 1.16 * uSaturation);
    c = mix(c, c * vec3(0.97, 0.95, 1.10) + vec3(0.010, 0.0, 0.024), 1.0 - smoothstep(0.0, 0.5, light));    // violet shadows
    c = mix(c, c * vec3(1.04, 1.01, 0.95), smoothstep(0.45, 1.0, light));                                  // warm highlights
    c = mix(c, uEdge.rgb, uEdge.a * 0.85 * smoothstep(0.08, 0.55, dot(d, d)));
    oColor = vec4(c, dot(c, vec3(0.299, 0.587, 0.114)));                                                   // anti-aliasing reads the brightness
}
