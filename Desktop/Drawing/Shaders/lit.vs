// Draws all meshes. Each instance has seven texels: tint and flash; first matrix, rim, outline width, fade; outline colour and dissolve;
// then direction with level, and colour, for each of two lamps.
layout(location = 0) in vec3 aPos;
layout(location = 1) in vec4 aNormal;    // w: material
layout(location = 2) in vec4 aHull;      // w: gloss
layout(location = 3) in vec4 aColor;     // w: glow
layout(location = 4) in vec4 aSkin;      // two joints and the weight of the first
uniform sampler2D uData;
uniform int uBase;
uniform mat4 uViewProj;
uniform float uHull;
uniform vec3 uCamera;
uniform mat4 uShadowMatrix;
out vec3 vWorld, vNormal, vModel, vLamps, vShadow;
out vec4 vColor;
out float vGloss, vLava;
flat out vec4 vTint, vLine;
flat out vec2 vRimFade;

vec4 data(int i) { return texelFetch(uData, ivec2(i & 1023, i >> 10), 0); }

// A lamp at its lowest level of 0.3 adds nothing. Its light wraps a little round the body.
vec3 lamp(int at, vec3 normal) {
    vec4 ray = data(at);
    float level = max(ray.w - 0.3, 0.0);
    vec3 color = data(at + 1).rgb;
    return color * color * level * level * smoothstep(-0.3, 0.8, -dot(normal, ray.xyz));
}

void main() {
    int r = uBase + gl_InstanceID * 7;
    vec4 tint = data(r), extra = data(r + 1);
    int b0 = int(extra.x) + int(aSkin.x + 0.5) * 3, b1 = int(extra.x) + int(aSkin.y + 0.5) * 3;
    vec4 m0 = data(b0), m1 = data(b0 + 1), m2 = data(b0 + 2);
    if (aSkin.z < 254.5) {
        float k = aSkin.z / 255.0;
        m0 = mix(data(b1), m0, k);
        m1 = mix(data(b1 + 1), m1, k);
        m2 = mix(data(b1 + 2), m2, k);
    }
    vec4 p = vec4(aPos, 1.0);
    vec3 w = vec3(dot(m0, p), dot(m1, p), dot(m2, p));
    vec3 h = vec3(dot(m0.xyz, aHull.xyz), dot(m1.xyz, aHull.xyz), dot(m2.xyz, aHull.xyz));
    w += normalize(h + vec3(0, 1e-5, 0)) * uHull * extra.z * distance(w, uCamera);      // constant outline width on screen
    vWorld = w;
    vModel = aPos;
    vNormal = vec3(dot(m0.xyz, aNormal.xyz), dot(m1.xyz, aNormal.xyz), dot(m2.xyz, aNormal.xyz));
    vec3 normal = normalize(vNormal + vec3(0, 1e-5, 0));
    vLamps = lamp(r + 3, normal) * 0.4 + lamp(r + 5, normal) * 0.3;
    vShadow = (uShadowMatrix * vec4(w + normal * 0.035, 1.0)).xyz * 0.5 + vec3(0.5, 0.5, 0.4994);
    vTint = tint;
    vLine = data(r + 2);
    vRimFade = vec2(extra.y, extra.w);
    vGloss = aHull.w;
    vLava = aNormal.w;
    vColor = vec4(pow(aColor.rgb, vec3(2.2)), aColor.a);
    gl_Position = uViewProj * vec4(w, 1.0);
#ifdef SHADOW
    // What is half gone casts no shadow. Deciding it here keeps it in one draw call with the others of its kind.
    if (vLine.w >= 0.5 || vRimFade.y >= 0.5) gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
#endif
#ifdef OUTLINE
    // Push the outline behind the mesh, so that it shows mainly around the outer silhouette.
    vec4 back = uViewProj * vec4(w + normalize(w - uCamera) * 0.12, 1.0);
    gl_Position.z = back.z / back.w * gl_Position.w;
#endif
}
