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

#include "looks"

const int Looks = 72;

vec4 figure(int texel) { return texelFetch(figures, ivec2(texel, int(row + .5)), 0); }

// A row of the matrix that carries the corner.
vec4 carrier(int line) { return mix(figure(int(hold.x) * 3 + line), figure(int(hold.y) * 3 + line), hold.z / 255.); }

void main()
{
    vec4 x = carrier(0), y = carrier(1), z = carrier(2), point = vec4(corner, 1.);
    at = vec3(dot(x, point), dot(y, point), dot(z, point));
    gl_Position = view * vec4(at, 1.);
#ifndef DEPTH
    float ahead = max(-figure(Looks + 2).a, 0.); // as deep as if it stood so much nearer to the eye
    gl_Position.z += (gl_Position.z - gl_Position.w) * ahead / max(gl_Position.w - ahead, 1.);
    normal = normalize(vec3(dot(x.xyz, facing), dot(y.xyz, facing), dot(z.xyz, facing)));
    vec4 skin = figure(Looks), second = figure(Looks + 1), third = figure(Looks + 2), flashes = figure(Looks + 3), cover = figure(Looks + 4);
    int tint = int(hold.w);
    vec3 c = dye * 2. * (tint == 0 ? vec3(1.) : tint == 1 ? skin.rgb : tint == 2 ? second.rgb : third.rgb);
    const vec3 Grey = vec3(.3, .59, .11);
    colour = mix(vec3(dot(c, Grey)), c, cover.a) * cover.rgb;
    vec3 accent = mix(vec3(dot(second.rgb, Grey)), second.rgb, cover.a) * cover.rgb;
    vec3 mark = mix(vec3(dot(third.rgb, Grey)), third.rgb, cover.a) * cover.rgb;
    look = uvec4(inBytes(vec4(accent, 0.)), inBytes(vec4(mark, 0.)), inBytes(vec4(flashes.rgb, skin.a)), inBytes(vec4(second.a, third.a, flashes.a, 0.)));
    paint = vec3(depth, smoothstep(.3, .7, textureLod(groundMap, (plan(at) - area.xy) * area.zw, 0.).a));
#endif
#ifdef OUTLINE
    gl_Position.xy += normalize((view * vec4(normal, 0.)).xy + 1e-5) * outline * gl_Position.w;
#endif
}
