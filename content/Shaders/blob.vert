// Round soft shadows on the ground.
layout(location = 0) in vec2 corner;
layout(location = 1) in vec4 place;     // where on the ground, and its radius

uniform mat4 view;

out vec2 spot;

void main()
{
    spot = corner;
    gl_Position = view * vec4(place.xyz + vec3(corner.x, 0., corner.y) * place.w, 1.);
    gl_Position.z -= .0006 * gl_Position.w;  // over the ground
}
