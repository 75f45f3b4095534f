in vec2 uv;
out vec4 result;
uniform vec3 top, bottom;

void main()
{
    result = vec4(mix(bottom, top, smoothstep(.2, 1., uv.y)), 1.);
}
