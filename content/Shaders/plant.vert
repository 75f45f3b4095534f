// Plants, rocks and clouds: they stand still but for the wind.
layout(location = 0) in vec3 corner;
layout(location = 1) in vec3 facing;
layout(location = 2) in vec4 hold;
layout(location = 3) in vec2 depth;
layout(location = 4) in vec3 dye;
layout(location = 5) in vec4 place;     // where, and its size
layout(location = 6) in vec4 nature;    // sine and cosine of its turn, tint, how much it sways
layout(location = 7) in float opened;

#include "plan"
uniform mat4 view;
uniform float time;
uniform vec2 outline;

#include "looks"

vec3 turned(vec3 v) { return vec3(v.x * nature.y + v.z * nature.x, v.y, v.z * nature.y - v.x * nature.x); }

void main()
{
    at = place.xyz + turned(corner) * place.w;
    float wind = sin(time * 1.7 + place.x * .35 + place.z * .22) + .5 * sin(time * 3.1 + place.x * .9);
    at.xz += vec2(.7, -.7) * wind * nature.w * .07 * max(at.y - place.y, 0.);
    gl_Position = view * vec4(at, 1.);
#ifndef DEPTH
    normal = turned(facing);
    vec3 skin = vec3(mod(nature.z, 256.), mod(floor(nature.z / 256.), 256.), floor(nature.z / 65536.)) / 255.;
    vec3 accent = mix(skin, vec3(1., 1., .62), .30), mark = skin * vec3(.72, .78, .80);
    int tint = int(hold.w);
    colour = dye * 2. * (tint == 0 ? vec3(1.) : tint == 1 ? skin : tint == 2 ? accent : mark);
    paint = vec3(depth, smoothstep(.3, .7, textureLod(groundMap, (plan(at) - area.xy) * area.zw, 0.).a));
    look = uvec4(inBytes(vec4(accent, 0.)), inBytes(vec4(mark, 0.)), 0u, inBytes(vec4(1., opened, 0., 0.)));
#endif
#ifdef OUTLINE
    gl_Position.xy += normalize((view * vec4(normal, 0.)).xy + 1e-5) * outline * gl_Position.w;
#endif
}
