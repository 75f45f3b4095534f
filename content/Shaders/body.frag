in vec3 at;
in vec3 normal;
in vec3 colour;
in vec3 paint;
flat in uvec4 look;                     // as in looks.glsl
out vec4 result;

#include "common"
#include "sight"
vec4 fromBytes(uint c) { return vec4(uvec4(c, c >> 8, c >> 16, c >> 24) & 255u) / 255.; }

float inside(float depth)
{
    float edge = max(fwidth(depth), 1e-4) * .7;
    return smoothstep(-edge, edge, depth);
}

void main()
{
    vec4 flash = fromBytes(look.z), body = fromBytes(look.w);
    float open = paint.z, whole = body.x, beside = besideHole(at, body.y);
#ifdef OUTLINE
    if (beside < 0. || whole < 1.) discard; // it would darken what dissolves
#else
    if (beside < 0. || whole < 1. && whole < grain()) discard;
#endif

    vec3 base = mix(mix(colour, fromBytes(look.x).rgb, inside(paint.x)), fromBytes(look.y).rgb, inside(paint.y));
#ifdef OUTLINE
    result = vec4(finish(base * base * .24 + vec3(.05, .02, .06), at, mix(.55, 1., open)), 1.);
#else
    vec3 n = normalize(normal), toEye = normalize(eye - at);
    float bend = dot(n, sun) * .5 + .5;
    float lit = smoothstep(.42, .56, bend) * .75 + smoothstep(.78, .9, bend) * .25;
    if (lit > 0.) lit *= mix(.22, 1., lightAt(at + n * .12));
    vec3 sky = mix(shadeColour * .86, shadeColour * 1.08, n.y * .5 + .5);
    vec3 c = base * (sky + (sunColour * 1.06 - shadeColour) * lit);
    float rim = smoothstep(.58, .78, 1. - max(dot(n, toEye), 0.)) * smoothstep(.1, .6, n.y * .6 + .4);
    float shine = dot(n, normalize(toEye + sun));
    c += rim * sunColour * .16 + smoothstep(.965, .985, shine) * .10;
    c += body.z * sunColour * (smoothstep(.80, .97, shine) * .45 + smoothstep(.3, .9, 1. - abs(shine - .62) * 5.) * .18);
    c = mix(c, flash.rgb, flash.a) * (beside < HoleRim ? .78 : 1.);
    result = vec4(finish(c, at, open), 1.);
#endif
}
