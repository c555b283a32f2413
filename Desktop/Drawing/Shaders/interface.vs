layout(location = 0) in vec2 aPos;
layout(location = 1) in vec2 aUv;        // texels, so that the glyph atlas may grow
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec4 aMode;      // x: 0 for a sprite, 1 for a glyph; y: dissolve amount
uniform vec2 uScreen;
uniform sampler2D uSprites, uGlyphs;
out vec2 vUv;
out vec4 vColor;
flat out float vMode, vBurnt;
void main() {
    vMode = aMode.x;
    vBurnt = aMode.y / 255.0;
    vUv = aUv / vec2(aMode.x < 0.5 ? textureSize(uSprites, 0) : textureSize(uGlyphs, 0));
    vColor = aColor;
    gl_Position = vec4(aPos.x / uScreen.x * 2.0 - 1.0, 1.0 - aPos.y / uScreen.y * 2.0, 0.0, 1.0);
}
