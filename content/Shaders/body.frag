in vec3 at;
in vec3 normal;
in vec3 colour;
in vec2 paint;
flat in vec3 accent;
flat in vec3 mark;
flat in vec4 flash;
flat in vec3 body;
in float open;
out vec4 result;

#include "common"
uniform vec4 hero;      // where the player stands, and the radius of the hole in what hides him; 0 for none

float inside(float depth)
{
    float edge = max(fwidth(depth), 1e-4) * .7;
    return smoothstep(-edge, edge, depth);
}

// Scenery dissolves close to the camera and where it stands before the player.
float solid()
{
    if (hero.w == 0. || body.y == 0. || at.y < 2.) return body.x;
    vec3 way = hero.xyz - eye, p = at - eye;
    float reach = length(way), along = dot(p, way) / reach;
    float left = smoothstep(.58, .70, length(p) / reach);
    float behind = smoothstep(reach - 2.6, reach - 1.2, along);
    left = min(left, max(behind, smoothstep(hero.w * .65, hero.w, length(p - way * along / reach))));
    return min(left, body.x);
}

float grain()
{
    vec2 cell = mod(floor(gl_FragCoord.xy), 4.);
    return mod(cell.x * 4. + cell.y * 7. + mod(cell.x * cell.y, 2.) * 5., 16.) / 16. + .03;
}

void main()
{
    float whole = solid();
    if (whole < 1. && whole < grain()) discard;

    vec3 base = mix(mix(colour, accent, inside(paint.x)), mark, inside(paint.y));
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
    result = vec4(finish(mix(c, flash.rgb, flash.a), at, open), 1.);
#endif
}
