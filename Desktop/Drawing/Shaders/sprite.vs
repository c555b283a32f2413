// Draws all transparent sprites, both alpha-blended and additive: billboards, streaks and ground decals.
uniform sampler2D uData;
uniform int uBase;
uniform mat4 uViewProj;
uniform vec3 uRight, uUp, uCamera, uHero;
out vec2 vUv, vOffHero;      // vOffHero is the apparent offset from the player, in metres
out vec2 vGround;
out vec4 vColor;
flat out int vKind;
flat out vec4 vParam;

vec4 data(int i) { return texelFetch(uData, ivec2(i & 1023, i >> 10), 0); }
const vec2 corner[6] = vec2[](vec2(-1, -1), vec2(1, -1), vec2(1, 1), vec2(-1, -1), vec2(1, 1), vec2(-1, 1));

void main() {
    int r = uBase + gl_InstanceID * 3;
    vec4 a = data(r), color = data(r + 1), b = data(r + 2);      // position and size, colour and alpha, axis and kind
    vec2 c = corner[gl_VertexID];
    vec3 w;
    int kind = int(b.w + 0.5);
    float s = sin(b.x), k = cos(b.x), pull = 0.0;
    vUv = c;
    if (kind >= 19) {                   // on the ground; b.x is the heading, b.y the fill or age, b.z a second size
        vec2 q = c * vec2(kind >= 22 && kind < 25 ? b.z : a.w, a.w);
        if (kind < 25) vUv = q;         // indicators use coordinates in metres
        w = a.xyz + vec3(k * q.x + s * q.y, 0.0, -s * q.x + k * q.y);
    } else if (kind >= 10) {            // from a to a + axis, turned to the camera
        vec3 dir = b.xyz, side = normalize(cross(dir, uCamera - a.xyz) + 1e-6);
        w = a.xyz + dir * (c.x * 0.5 + 0.5) + side * c.y * a.w;
    } else {                            // billboard; b.x is the rotation, b.y the age, b.z the seed
        vec2 q = vec2(k * c.x - s * c.y, s * c.x + k * c.y);
        w = a.xyz + (uRight * q.x + uUp * q.y) * a.w;
        pull = min(a.w * 0.8, distance(a.xyz, uCamera) * 0.5);
        color.a *= smoothstep(1.5, 4.0, distance(a.xyz, uCamera));      // fades out close to the camera
    }
    vec3 ahead = cross(uRight, uUp), sight = w - uCamera;
    vec3 beside = sight * (dot(uHero - uCamera, ahead) / max(dot(sight, ahead), 0.01)) + uCamera - uHero;
    vOffHero = dot(uHero - uCamera, ahead) > 1.0 ? vec2(dot(beside, uRight), dot(beside, uUp) * 0.8) : vec2(9.0);
    vGround = w.xz;
    vColor = color;
    vKind = kind;
    vParam = vec4(b.xyz, a.w);
    gl_Position = uViewProj * vec4(w, 1.0);
    if (pull > 0.0) {                   // so that smoke is not cut off by the floor
        vec4 near = uViewProj * vec4(w + normalize(uCamera - w) * pull, 1.0);
        gl_Position.z = near.z / near.w * gl_Position.w;
    }
}
