in vec2 at;
in vec2 uv;
in vec4 colour;
out vec4 result;

uniform sampler2D picture;
#ifdef CLIPPED
uniform vec4 bounds;                    // lower left and upper right corner
uniform vec4 rounded;                   // middle and half size
uniform float radius;
uniform vec4 fade;                      // upper and lower end, and how far it fades from each
uniform float sharpness;                // pixels for each unit

// how much of a pixel is within, with a soft edge of one pixel
float within(vec2 middle, vec2 half_size, float round_by)
{
    vec2 way = abs(at - middle) - half_size + round_by;
    float outside = length(max(way, 0.)) + min(max(way.x, way.y), 0.) - round_by;
    return clamp(.5 - outside * sharpness, 0., 1.);
}
#endif

void main()
{
    bool is_grey = uv.x > 1.5;          // beside its sheet: without its colours
    result = texture(picture, is_grey ? uv - vec2(2., 0.) : uv);
    if (is_grey)
        result.rgb = vec3(dot(result.rgb, vec3(.3, .59, .11)));
    result *= colour;
#ifdef CLIPPED
    result *= within((bounds.xy + bounds.zw) * .5, (bounds.zw - bounds.xy) * .5, 0.) * within(rounded.xy, rounded.zw, radius)
        * (fade.z > 0. ? clamp((fade.x - at.y) / fade.z, 0., 1.) : 1.) * (fade.w > 0. ? clamp((at.y - fade.y) / fade.w, 0., 1.) : 1.);
#endif
}
