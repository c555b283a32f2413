in vec2 vUv;
out vec4 oColor;
uniform sampler2D uSource;
uniform vec2 uTexel;
uniform float uWeight;
void main() {
    vec3 c = vec3(0.0);
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            c += texture(uSource, vUv + uTexel * vec2(x, y)).rgb * (x == 0 ? 2.0 : 1.0) * (y == 0 ? 2.0 : 1.0);
    oColor = vec4(c / 16.0 * uWeight, 0.0);
}
