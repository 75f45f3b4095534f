uniform vec4 hero;              // where the player stands, and the radius of the hole through which he is seen
const float HoleRim = .12;      // a darker line around it

// How far a point is from a hole that may be only partly open. Negative inside. It is cut along the line of sight, so that
// no insides show.
float besideHole(vec3 p, float open)
{
    if (hero.w * open == 0.) return 9.;
    vec3 way = hero.xyz - eye, there = p - eye;
    return distance(there * dot(way, way) / dot(there, way), way) - hero.w * open * (2. - open);
}
