in vec3 at;
in vec3 normal;
out vec4 colour;
uniform sampler2D fields, pathMap, cliffMap, glowMap, marks;
#include "common"
#include "plan"
#include "sight"

// How far a ledge is from its hole. It ends where the player stands, and is narrow: a low ledge hides no more than feet, and
// stays whole.
float besideLedgesHole(vec3 p)
{
    float beside = besideHole(p, 1.) + hero.w * .3, behind = dot(p.xz - hero.xz, normalize(hero.xz - eye.xz)) + .3;
    float corner = max(1. - abs(beside - behind) / 2.4, 0.);
    return max(beside, behind) + corner * corner * .6;
}

float edge(float d, float soft) { return smoothstep(soft, -soft, d); }

vec3 top(vec2 p, vec3 grass, vec4 far) {
    vec2 q = p / 16.;
    vec4 mark = texture(marks, q);
    float broad = texture(marks, q * .23).a, fine = mark.a;
    float wobble = (fine - .5) * 1.1;

    // meadow: two soft tones, a third where flowers and moss like to be, then blades
    vec3 light = mix(grass, vec3(1., 1., .62), .2), dark = grass * vec3(.80, .87, .84);
    vec3 c = mix(grass, dark, smoothstep(.515, .545, broad + (fine - .5) * .1) * .62);
    c = mix(c, light, smoothstep(.435, .41, broad + (fine - .5) * .1) * .8);
    vec4 way = textureLod(pathMap, (p - area.xy) * area.zw, 0.);
    vec3 path = way.rgb;
    c = mix(c, mix(grass, path, .45), edge(far.b + wobble, .12) * .75);
    float bare = edge(far.r + wobble * .7 - .35, .1);
    float blades = way.a * (1. - bare);
    c = mix(c, c * 1.16 + .03, mark.r * .75 * blades);
    c = mix(c, c * vec3(.76, .84, .78), mark.g * .7 * blades);

    // path: a dark lip of grass, a warm edge, a light middle, pebbles
    float d = far.r + wobble * .7;
    c = mix(c, grass * vec3(.70, .78, .68), edge(abs(d - .12) - .13, .05) * .85);
    vec3 trail = mix(path * vec3(.90, .84, .80), path, edge(d + .55 + wobble * .4, .1));
    trail = mix(trail, path * 1.05 + .035, edge(d + 1.5 + wobble * 1.6, .22) * .8);
    trail = mix(trail, path * vec3(.80, .74, .70), mark.b * .8);
    c = mix(c, trail, edge(d, .05));

    // wet sand around water, and a soft shade under ledges
    float w = far.g + wobble * .35;
    c = mix(c, mix(path, vec3(1., .95, .8), .25), edge(w - .75, .06));
    c = mix(c, path * vec3(.78, .72, .68), edge(w - .22, .06));
    return c * mix(.80, 1., smoothstep(0., 1.1, abs(far.a)));
}

vec3 water(vec2 p, vec3 sky, float d) {
    vec2 q = p / 16.;
    float a = texture(marks, q * .9 + vec2(time * .010, 0.)).a, b = texture(marks, q * 1.3 - vec2(time * .008, time * .006)).a;
    float hot = smoothstep(.15, .35, sky.r - sky.g);                                        // lava is no darker where it is deep
    vec3 shallow = mix(sky, mix(vec3(.75, 1., .95), vec3(1., .86, .30), hot), .45), deep = sky * mix(vec3(.72, .92, .98), vec3(1., .96, .9), hot);
    vec3 c = mix(shallow, deep, smoothstep(-.5, -3., d + (a - .5) * 2.));
    c = mix(c, mix(vec3(1.), vec3(1., .9, .4), hot), smoothstep(.022, .010, abs(a - b)) * .30 * smoothstep(-.3, -1.2, d));     // ripples of light
    float foam = d + .32 + (a - .5) * .7 + sin(time * 1.4) * .05;
    return mix(c, mix(vec3(.96, 1., 1.), vec3(1., .9, .5), hot), max(edge(-foam, .05), edge(abs(foam + .42) - .06, .04) * .6));
}

void main()
{
    vec2 p = plan(at);
#ifdef DEEP
    // the sea of clouds far below
    float a = texture(marks, p / 60. + vec2(time * .002, 0.)).a;
    float near = smoothstep(hazeReach.y * 2., hazeReach.y * .9, distance(at, eye));        // towards the horizon there is only haze
    colour = vec4(mix(haze, vec3(1.), smoothstep(.47, .53, a) * .55 * near), 1.);
#else
    float beside = at.y > .6 ? besideLedgesHole(at) : 9.;
    if (beside < 0.) discard;
    vec2 uv = (p - area.xy) * area.zw;
    vec4 ground = texture(groundMap, uv);
    vec3 c;
    float under = 0.;       // the ground beneath a ledge, which is only seen through the hole: dark it would look like a pit
#ifdef WATER
    c = water(p, texture(glowMap, uv).rgb, texture(fields, uv).g);
#endif
#ifdef CLIFF
    vec3 rock = texture(cliffMap, uv).rgb;
    float band = texture(marks, vec2(p.x * .05, at.y * .11)).a;
    c = mix(rock, rock * 1.22 + .03, smoothstep(.48, .52, band)) * mix(.62, 1., smoothstep(-7., 0., at.y));
    vec3 lip = top(p, ground.rgb, vec4(9.));
    c = mix(c, at.y > .3 ? rock * 1.15 : lip, smoothstep(.45, .6, normal.y));
    float side = smoothstep(.40, .62, dot(normalize(normal), sun) * .5 + .5);
    c *= mix(vec3(.66, .64, .80), vec3(1.), side);
    c = mix(c, haze, smoothstep(-3., -15., at.y));
#endif
#ifdef TOP
    vec4 far = texture(fields, uv);
    float inner = -far.a;
    bool isLedge = at.y > .3;
    if (isLedge) far.a = 9.;        // it throws no shade on itself
    else under = smoothstep(0., .8, inner);
    c = top(p, ground.rgb, far);
    c = mix(c, c * vec3(1.10, 1.08, .98) + .03, clamp(at.y / 3., 0., 1.));      // higher is lighter
    // stones along the rim, and under it for whom the hole takes it away: from behind nothing else tells of the step
    float stones = edge(isLedge ? inner - .87 : abs(inner - .2) - .22, .05);
    if (stones > 0.) c = mix(c, textureLod(cliffMap, uv, 0.).rgb * 1.15, stones);
#endif

    float lit = 1.;
#ifdef SHADOWS
    // shadows of small clouds wander over the land
    lit = lightAt(at) * (1. - .34 * smoothstep(.55, .66, textureLod(marks, p / 110. + vec2(time * .004, time * .003), 2.).a));
    lit = max(lit, under);
#endif
    c *= mix(shadeColour, sunColour, lit) * (beside < HoleRim ? .78 : 1.);
    colour = vec4(finish(c, at, smoothstep(.3, .7, ground.a)), 1.);
#endif
}
