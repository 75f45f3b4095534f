layout(location = 0) in vec3 corner;
layout(location = 1) in vec3 facing;
layout(location = 2) in float part;

uniform mat4 view;

out vec3 at;
out vec3 normal;
flat out int kind;

void main()
{
    at = corner;
    normal = facing;
    kind = int(part + .5);
    gl_Position = view * vec4(at, 1.);
}
