// Creatures and all else that moves: joints, colours and skins stand in a picture, a row for each.
layout(location = 0) in vec3 corner;
layout(location = 1) in vec3 facing;
layout(location = 2) in vec4 hold;      // two joints, weight of the second in 255ths, tint
layout(location = 3) in vec2 depth;     // inside the accent and the mark paint
layout(location = 4) in vec3 dye;       // half of the colour, so that tints can be lightened
layout(location = 5) in float row;

#include "plan"
uniform mat4 view;
uniform sampler2D figures;
uniform vec2 outline;                   // width on the screen

out vec3 at;
out vec3 normal;
out vec3 colour;
out vec2 paint;
flat out vec3 accent;
flat out vec3 mark;
flat out vec4 flash;                    // colour and share
flat out vec3 body;                     // how solid, whether it dissolves before the player, gloss
out float open;

const int Looks = 72;

vec4 figure(int texel) { return texelFetch(figures, ivec2(texel, int(row + .5)), 0); }

vec3 follow(int joint, vec4 point)
{
    return vec3(dot(figure(joint * 3), point), dot(figure(joint * 3 + 1), point), dot(figure(joint * 3 + 2), point));
}

vec3 held(vec4 point)
{
    vec3 first = follow(int(hold.x), point);
    return hold.z > 0. ? mix(first, follow(int(hold.y), point), hold.z / 255.) : first;
}

void main()
{
    at = held(vec4(corner, 1.));
    gl_Position = view * vec4(at, 1.);
#ifndef DEPTH
    normal = normalize(held(vec4(facing, 0.)));
    vec4 skin = figure(Looks), second = figure(Looks + 1), third = figure(Looks + 2), flashes = figure(Looks + 3), cover = figure(Looks + 4);
    int tint = int(hold.w);
    vec3 c = dye * 2. * (tint == 0 ? vec3(1.) : tint == 1 ? skin.rgb : tint == 2 ? second.rgb : third.rgb);
    const vec3 Grey = vec3(.3, .59, .11);
    colour = mix(vec3(dot(c, Grey)), c, cover.a) * cover.rgb;
    accent = mix(vec3(dot(second.rgb, Grey)), second.rgb, cover.a) * cover.rgb;
    mark = mix(vec3(dot(third.rgb, Grey)), third.rgb, cover.a) * cover.rgb;
    paint = depth;
    flash = vec4(flashes.rgb, skin.a);
    body = vec3(second.a, third.a, flashes.a);
    open = smoothstep(.3, .7, textureLod(groundMap, (plan(at) - area.xy) * area.zw, 0.).a);
#endif
#ifdef OUTLINE
    gl_Position.xy += normalize((view * vec4(normal, 0.)).xy + 1e-5) * outline * gl_Position.w;
#endif
}
