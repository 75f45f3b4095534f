layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 tint;      // multiplied with its alpha, as all pictures are

uniform mat4 view;

out vec2 at;
out vec2 uv;
out vec4 colour;

void main()
{
    at = corner.xy;
    uv = place;
    colour = tint;
    gl_Position = view * vec4(corner, 1.);
}
