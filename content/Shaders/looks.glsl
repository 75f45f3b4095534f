// What body.frag wants to know of a corner. Each line of it costs time for each triangle, so what is one for all corners is packed.
out vec3 at;
out vec3 normal;
out vec3 colour;
out vec3 paint;                         // inside the accent and the mark paint, and how open the place is
flat out uvec4 look;                    // accent; mark; flash and its share; how solid, how far its hole is open, gloss

uint inBytes(vec4 c)
{
    uvec4 bytes = uvec4(clamp(c, 0., 1.) * 255. + .5);
    return bytes.x | bytes.y << 8 | bytes.z << 16 | bytes.w << 24;
}
