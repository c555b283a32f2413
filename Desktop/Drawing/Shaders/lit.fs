in vec3 vWorld, vNormal, vModel, vLamps;
in vec4 vColor;
in float vGloss, vLava;
flat in vec4 vTint, vLine;
flat in vec2 vRimFade;
out vec4 oColor;
uniform vec3 uCamera, uHero, uSunDir, uSunColor, uSky, uGround, uFog, uFocus, uLavaGlow;
uniform vec2 uFogRange;
uniform mat4 uShadowMatrix;
uniform sampler2DShadow uShadow;
uniform sampler2D uNoise;
uniform float uShadowTexel, uTime;
uniform vec4 uLights[24];       // two entries per light: position and radius, then colour
uniform int uLightCount;

// Screen-door transparency: no sorting, and it works with the depth buffer.
void fade() {
    float f = vRimFade.y;
    if (f == 0.0) return;
    if (f < 0.0) {              // scenery: open a hole where it stands between the camera and the player
        vec3 d = uHero - uCamera;
        float len = length(d);
        d /= len;
        float t = dot(vWorld - uCamera, d);
        f = t > len - 0.6 || vWorld.y < 0.35 ? 0.0 : 0.85 * (1.0 - smoothstep(1.1, 2.3, length(vWorld - uCamera - d * t)));
    }
    if (fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) < f) discard;
}

// Returns the dissolve value of this pixel. Below 0 it is discarded, and near 0 it glows.
float unburnt() {
    if (vLine.a <= 0.0) return 1.0;
    float n = texture(uNoise, vModel.xy * 0.30 + vModel.z * 0.21).r * 0.7 + texture(uNoise, vModel.zy * 0.55).a * 0.3;
    return n - mix(0.1, 0.9, vLine.a);
}

float shadow(vec3 n) {
    vec3 c = (uShadowMatrix * vec4(vWorld + n * 0.035, 1.0)).xyz * 0.5 + 0.5;
    c.z -= 0.0006;
    if (c.z > 1.0 || any(lessThan(c.xy, vec2(0.0))) || any(greaterThan(c.xy, vec2(1.0)))) return 1.0;
    float t = uShadowTexel * 0.9;
    return 0.25 * (texture(uShadow, c + vec3(-t, -t, 0)) + texture(uShadow, c + vec3(t, -t, 0))
        + texture(uShadow, c + vec3(-t, t, 0)) + texture(uShadow, c + vec3(t, t, 0)));
}

#include lava.glsl
#include light.glsl

void main() {
    float left = unburnt();     // before any pixel is discarded, because reading a texture needs its neighbours
    fade();
    if (left < 0.0) discard;
#ifdef OUTLINE
    bool colored = dot(vLine.rgb, vLine.rgb) > 0.0;
    oColor = vec4(colored ? vLine.rgb * 1.1 : vColor.rgb * 0.05 + vec3(0.006, 0.003, 0.012), 1.0);
#else
    vec3 n = normalize(vNormal), view = normalize(uCamera - vWorld), albedo = vColor.rgb * vTint.rgb;
    float far = smoothstep(uFogRange.x, uFogRange.y, length(vWorld.xz - uFocus.xz));
    if (vLava > 0.5) {
        // Puddles on the floor burn and shine. Pools are walls, so they are quieter; the sea, which can fill half the picture, is darkest.
        bool isSea = vWorld.y < -4.0;
        vec3 molten = lava(vWorld.xz * (isSea ? 0.5 : 1.0), isSea ? 1.0 : 0.85);
        if (isSea) molten = min(molten, vec3(0.5, 0.05, 0.02)) * 0.12 + vec3(0.008, 0.003, 0.008);
        else molten *= 0.6;
        if (vWorld.y < -0.2 && !isSea) molten *= vec3(0.9, 0.5, 0.5) / (1.0 + 1.6 * molten.r);
        oColor = vec4(mix(molten * vTint.rgb, uFog, far * 0.9), 1.0);
        return;
    }
    float toSun = dot(n, uSunDir), open = toSun > 0.0 ? shadow(n) : 0.0;
    float band = 0.60 * smoothstep(0.0, 0.14, toSun) + 0.40 * smoothstep(0.40, 0.72, toSun);      // toon shading with two soft steps
    vec3 light = mix(uGround, uSky, n.y * 0.5 + 0.5) + uSunColor * band * open;
    vec3 lamps = vLamps;
    for (int i = 0; i < uLightCount; i++) {
        vec3 d = uLights[i * 2].xyz - vWorld;
        float r = uLights[i * 2].w, q = dot(d, d);
        if (q > r * r) continue;
        float l = sqrt(q), f = 1.0 - l / r;
        lamps += uLights[i * 2 + 1].rgb * f * f * smoothstep(-0.25, 0.5, dot(n, d / max(l, 0.001)));
    }
    light += lamps / (1.0 + 0.4 * max(lamps.r, max(lamps.g, lamps.b)));         // limited, so that many lights do not overexpose
    vec3 c = albedo * light * (1.0 - 0.75 * vColor.a);
    if (vGloss > 0.05) {
        float s = max(dot(n, normalize(uSunDir + view)), 0.0);
        c += vGloss * (uSunColor * (0.25 + 0.75 * open) * (0.20 * smoothstep(0.93, 0.96, s) + 0.07 * smoothstep(0.75, 0.95, s))) * (0.35 + albedo);
    }
    float turned = 1.0 - max(dot(n, view), 0.0), rim = turned * turned * turned * (0.30 + 0.70 * max(n.y, 0.0));
    c += rim * vRimFade.x * (uSky * 1.9 + uSunColor * 0.25 * open) * (0.22 + albedo);
    c += vColor.rgb * vTint.rgb * vColor.a * (1.45 + 0.6 * vColor.a);          // glowing parts feed the bloom, and stand out without it
    c += (albedo + 0.05) * uLavaGlow * (1.0 - smoothstep(-7.0, -0.3, vWorld.y)) * 0.9;      // cliffs are lit from below
    c += vTint.a * (c * 0.9 + vec3(2.2, 2.3, 2.6) * smoothstep(0.3, 0.65, turned));      // hit flash, strongest at the edges
    c += vec3(3.2, 0.9, 0.12) * (1.0 - smoothstep(0.0, 0.12, left));           // the glowing edge of the dissolve
    oColor = vec4(onlyLight(mix(c, uFog, far * (1.0 - 0.7 * vColor.a))), 1.0);
#endif
}
