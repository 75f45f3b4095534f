in vec2 spot;
out vec4 result;

#include "common"

void main()
{
    result = vec4(shadeColour * .35, .42 * smoothstep(1., .45, length(spot)));
}
