uniform vec3 eye, sun, sunColour, shadeColour, haze;
uniform vec2 hazeReach;
uniform float time;
uniform vec3 screen;            // size of the picture in pixels; 1 darkens its corners

// What dissolves does so in grains: no pixel is half there.
float grain()
{
    vec2 cell = mod(floor(gl_FragCoord.xy), 4.);
    return mod(cell.x * 4. + cell.y * 7. + mod(cell.x * cell.y, 2.) * 5., 16.) / 16. + .03;
}

#ifdef SHADOWS
uniform sampler2D shadowMap;
uniform mat4 shadowView;

// 1 in the light, 0 in the shade, soft over three by three texels.
float lightAt(vec3 p)
{
    vec3 q = (shadowView * vec4(p, 1.)).xyz * .5 + .5;
    if (any(lessThan(q.xy, vec2(.002))) || any(greaterThan(q.xy, vec2(.998)))) return 1.;
    vec2 size = vec2(textureSize(shadowMap, 0)), u = q.xy * size - .5, f = fract(u);
    ivec2 b = ivec2(floor(u)) - 1;
    float d = q.z - .0016, sum = 0.;
    for (int y = 0; y < 4; y++)
        for (int x = 0; x < 4; x++)
            sum += (x == 0 ? 1. - f.x : x == 3 ? f.x : 1.) * (y == 0 ? 1. - f.y : y == 3 ? f.y : 1.) * step(d, texelFetch(shadowMap, b + ivec2(x, y), 0).r);
    return sum / 9.;
}
#else
float lightAt(vec3 p) { return 1.; }
#endif

// A locked zone sleeps: grey, pale and a little blue. Then the haze of the distance.
vec3 finish(vec3 c, vec3 p, float open)
{
    float grey = dot(c, vec3(.3, .59, .11));
    c = mix(mix(vec3(.74, .78, .88), vec3(grey) * vec3(.95, .98, 1.08), .5), c, open);
    float far = clamp((distance(p, eye) - hazeReach.x) / (hazeReach.y - hazeReach.x), 0., 1.);
    c = mix(c, haze, far * far * .92);
    vec2 s = gl_FragCoord.xy / screen.xy - vec2(.42, .60);      // warm towards the sun, cool in the corners
    return c * mix(vec3(1.), mix(vec3(1.03, 1.02, .98), vec3(.80, .84, .95), smoothstep(.18, .80, length(s * vec2(.8, 1.)))), screen.z);
}
