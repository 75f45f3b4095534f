in vec2 uv;
out vec4 result;
uniform sampler2D picture;

void main()
{
    result = vec4(texture(picture, uv).rgb, 1.);
}
