/*
{ "properties": { "_Color": [0.86, 0.92, 0.94, 1], "_Deep": [0.42, 0.6, 0.68, 1], "_Moves": 1 } }
*/
// A sea of mist, seen from above, on which banks of clouds drift.
#include "InWorld"
#include "Light"
#include "Patterns"

uniform vec4 _Color;
uniform vec4 _Deep;

#ifdef FRAGMENT
// Returns the slope and height of clouds, balls that melt into each other. With less cover they are smaller, with gaps.
vec3 balls(vec2 at, float cover) {
  vec2 corner = floor(at - 0.5), lean = vec2(0.0);
  float all = 1e-4, top = 0.0;
  for (int i = 0; i < 4; ++i) {
    vec2 cell = corner + vec2(i % 2, i / 2);
    float size = random(cell);
    vec2 off = at - cell - 0.5 - 0.4 * (vec2(size, random(cell + 3.0)) - 0.5);
    float radius = cover * (0.5 + 0.32 * size), rise = max(radius * radius - dot(off, off), 0.0);
    lean += off * rise * rise;
    all += rise * rise;
    top = max(top, rise);
  }
  return vec3(lean / all, sqrt(top) * smoothstep(0.3, 0.7, cover));
}

void main() {
  vec2 at = point.xz + _Time.x * vec2(2.2, 0.9);
  float wide = patches(at / 120.0) * 0.65 + patches(at / 47.0 + 9.0) * 0.35;
  vec3 surface = mix(_Deep.rgb, _Color.rgb, 0.5 * floor(smoothstep(0.1, 0.8, wide) * 5.0) / 5.0);
  vec3 large = balls(at / 31.0, smoothstep(0.3, 0.6, wide)), small = balls(at / 15.0 + 5.0, smoothstep(0.34, 0.56, wide));
  vec3 cloud = large + small * 0.55;
  vec3 normal = normalize(cloud.xzy + vec3(0.0, 0.25, 0.0));
  // A few flat tones with hard edges, like everything else in the world.
  float steps = 4.0 * smoothstep(0.1, 0.95, dot(normal, -_SunDirection)), lit = 0.25 * (floor(steps) + smoothstep(0.8, 1.0, fract(steps)));
  surface = mix(surface, mix(_Deep.rgb * 1.12, _Color.rgb, 0.3 + 0.7 * lit), smoothstep(0.16, 0.21, cloud.z));
  vec3 light = skylight(vec3(0.0, 1.0, 0.0)) + _SunColor.rgb * 0.55;  // scatters light, receives no shadows
  result = vec4(inFog(soften(surface * light), point), 1.0);
}
#endif
