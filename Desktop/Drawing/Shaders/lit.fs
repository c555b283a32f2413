in vec3 vWorld, vNormal, vModel, vLamps, vShadow;
in vec4 vColor;
in float vGloss, vLava;
flat in vec4 vTint, vLine;
flat in vec2 vRimFade;
out vec4 oColor;
uniform vec3 uCamera, uHero, uSunDir, uSunColor, uSky, uGround, uFog, uFocus, uLavaGlow;
uniform vec2 uFogRange;
uniform sampler2DShadow uShadow;
uniform sampler2D uNoise;
uniform float uShadowTexel, uTime;
uniform vec4 uLights[24];       // two entries per light: see RenderQueue.Pack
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

float shadow() {
    float t = uShadowTexel * 0.9;
    vec3 c = vec3(vShadow.xy, min(vShadow.z, 1.0));     // Beyond the map's far end, too, nothing is in shadow.
    return 0.25 * (texture(uShadow, c + vec3(-t, -t, 0)) + texture(uShadow, c + vec3(t, -t, 0))
        + texture(uShadow, c + vec3(-t, t, 0)) + texture(uShadow, c + vec3(t, t, 0)));
}

// How far this pixel is beyond the reach of a light: the squared distance less the squared radius, without the part that all lights share.
float beyond(int i) { return dot(uLights[i * 2].xyz, vWorld) + uLights[i * 2].w; }

void shine(int i, float reach, vec3 n, inout vec3 lamps) {
    if (beyond(i) >= reach) return;
    vec3 d = uLights[i * 2].xyz * -0.5 - vWorld;
    float l = length(d), f = max(0.0, 1.0 - l * uLights[i * 2 + 1].w);
    lamps += uLights[i * 2 + 1].rgb * f * f * smoothstep(-0.25, 0.5, dot(n, d / max(l, 0.001)));
}

// PERF: four at a time, because most lights are out of reach; and without a loop, in which some graphics cards would read the lights anew for
// every pixel. Unused lights are all 0, and never in reach.
void shineFour(int i, vec3 n, inout vec3 lamps) {
    float reach = -dot(vWorld, vWorld);
    if (min(min(beyond(i), beyond(i + 1)), min(beyond(i + 2), beyond(i + 3))) >= reach) return;
    shine(i, reach, n, lamps);
    shine(i + 1, reach, n, lamps);
    shine(i + 2, reach, n, lamps);
    shine(i + 3, reach, n, lamps);
}

float fog(vec2 away) { return smoothstep(uFogRange.x, uFogRange.y, length(away)); }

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
    vec3 albedo = vColor.rgb * vTint.rgb;
    vec2 away = vWorld.xz - uFocus.xz;
    if (vLava > 0.5) {
        // Puddles on the floor burn and shine. Pools are walls, so they are quieter; the sea, which can fill half the picture, is darkest.
        bool isSea = vWorld.y < -4.0;
        vec3 molten = lava(vWorld.xz * (isSea ? 0.5 : 1.0), isSea ? 1.0 : 0.85);
        if (isSea) molten = min(molten, vec3(0.5, 0.05, 0.02)) * 0.12 + vec3(0.008, 0.003, 0.008);
        else molten *= 0.6;
        if (vWorld.y < -0.2 && !isSea) molten *= vec3(0.9, 0.5, 0.5) / (1.0 + 1.6 * molten.r);
        oColor = vec4(mix(molten * vTint.rgb, uFog, fog(away) * 0.9), 1.0);
        return;
    }
    vec3 n = normalize(vNormal), view = normalize(uCamera - vWorld);
    float toSun = dot(n, uSunDir), open = toSun > 0.0 ? shadow() : 0.0;
    float band = 0.60 * smoothstep(0.0, 0.14, toSun) + 0.40 * smoothstep(0.40, 0.72, toSun);      // toon shading with two soft steps
    vec3 light = mix(uGround, uSky, n.y * 0.5 + 0.5) + uSunColor * band * open;
    vec3 lamps = vLamps;
    if (uLightCount > 0) shineFour(0, n, lamps);
    if (uLightCount > 4) shineFour(4, n, lamps);
    if (uLightCount > 8) shineFour(8, n, lamps);
    light += lamps / (1.0 + 0.4 * max(lamps.r, max(lamps.g, lamps.b)));         // limited, so that many lights do not overexpose
    vec3 c = albedo * light * (1.0 - 0.75 * vColor.a);
    if (vGloss > 0.05) {
        float s = max(dot(n, normalize(uSunDir + view)), 0.0);
        c += vGloss * (uSunColor * (0.25 + 0.75 * open) * (0.20 * smoothstep(0.93, 0.96, s) + 0.07 * smoothstep(0.75, 0.95, s))) * (0.35 + albedo);
    }
    float turned = 1.0 - max(dot(n, view), 0.0), rim = turned * turned * turned * (0.30 + 0.70 * max(n.y, 0.0));
    c += rim * vRimFade.x * (uSky * 1.9 + uSunColor * 0.25 * open) * (0.22 + albedo);
    c += albedo * vColor.a * (1.45 + 0.6 * vColor.a);       // glowing parts feed the bloom, and stand out without it
    if (vWorld.y < -0.3) c += (albedo + 0.05) * uLavaGlow * (1.0 - smoothstep(-7.0, -0.3, vWorld.y)) * 0.9;      // cliffs are lit from below
    if (vTint.a > 0.0) c += vTint.a * (c * 0.9 + vec3(2.2, 2.3, 2.6) * smoothstep(0.3, 0.65, turned));      // hit flash, strongest at the edges
    if (vLine.a > 0.0) c += vec3(3.2, 0.9, 0.12) * (1.0 - smoothstep(0.0, 0.12, left));      // the glowing edge of the dissolve
    if (dot(away, away) > uFogRange.x * uFogRange.x) c = mix(c, uFog, fog(away) * (1.0 - 0.7 * vColor.a));
    oColor = vec4(onlyLight(c), 1.0);
#endif
}
