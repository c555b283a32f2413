// Graphics cards differ in what they make of a rounding error: nothing, or a pixel that is no number or endlessly bright. The blur would
// spread such a pixel over a large square, so surfaces and sprites pass here. The order of the arguments matters.
vec3 onlyLight(vec3 c) { return min(vec3(60.0), max(vec3(0.0), c)); }
