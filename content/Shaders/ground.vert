layout(location = 0) in vec3 corner;
layout(location = 1) in vec3 facing;

uniform mat4 view;

out vec3 at;
out vec3 normal;

void main()
{
    at = corner;
    normal = facing;
    gl_Position = view * vec4(at, 1.);
}
