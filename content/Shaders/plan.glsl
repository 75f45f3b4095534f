uniform sampler2D groundMap;    // ground colour, and how open it is
uniform vec4 area;              // of the plan: left, bottom, 1 / width, 1 / height

// Right and up as the player sees them: the plan lies turned by 45 degrees.
vec2 plan(vec3 p) { return vec2(p.x - p.z, p.x + p.z) * .70710678; }
