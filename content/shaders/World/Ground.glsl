/*
{ "properties": { "_Color": [0.38, 0.56, 0.26, 1], "_Light": [0.44, 0.6, 0.28, 1], "_Dry": [0.55, 0.59, 0.31, 1] } }
*/
// The meadows of the world map. Each hex of the map has a shade of its own, wherever the mesh lies.
#include "Light"
#include "Patterns"

uniform vec4 _Color;
uniform vec4 _Light;
uniform vec4 _Dry;

varying vec3 point;

#ifdef VERTEX
void main() {
  point = toWorld(position);
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  // Column and row of the hex, which is 10 from its middle to its corners, by way of the nearest of three coordinates
  // that add up to 0.
  vec3 at = vec3(point.x * 0.0577350 - point.z * 0.0333333, point.z * 0.0666667, 0.0);
  at.z = -at.x - at.y;
  vec3 hex = floor(at + 0.5), off = abs(hex - at);
  if (off.x > off.y && off.x > off.z) {
    hex.x = -hex.y - hex.z;
  } else if (off.y > off.z) {
    hex.y = -hex.x - hex.z;
  }
  vec2 middle = vec2(17.3205 * (hex.x + hex.y * 0.5), 15.0 * hex.y);

  vec3 surface = mix(_Color.rgb, _Light.rgb, smoothstep(0.35, 0.65, patches(middle / 70.0)));
  surface = mix(surface, _Dry.rgb, 0.7 * smoothstep(0.6, 0.8, patches(middle / 110.0 + 40.0)));
  surface *= 0.97 + 0.06 * random(hex.xy);

  // Tufts of grass, and flowers on some hexes, as long as they are near enough to be told apart.
  vec2 tuft = floor(point.xz / 2.6), inside = fract(point.xz / 2.6) - 0.5;
  inside -= (vec2(random(tuft), random(tuft + 7.0)) - 0.5) * 0.6;
  float near = 1.0 - smoothstep(110.0, 190.0, distance(point, _CameraPosition));
  bool hasFlowers = random(hex.xy + 5.0) > 0.86 && dot(point.xz - middle, point.xz - middle) < 46.0;
  if (dot(abs(inside), vec2(1.6, 1.0)) < (hasFlowers ? 0.19 : 0.13) && random(tuft + 3.0) > (hasFlowers ? 0.25 : 0.72)) {
    vec3 petals = random(tuft + 1.0) > 0.5 ? vec3(0.9, 0.88, 0.8) : vec3(0.92, 0.72, 0.25);
    if (random(hex.xy + 9.0) > 0.5) petals = petals.brg * vec3(0.95, 0.62, 0.9);
    surface = hasFlowers ? mix(surface, petals, max(near, 0.6)) : mix(surface, surface * 1.13, near);
  }

  vec2 aside = abs(point.xz - middle);
  float edge = 8.660254 - max(aside.x, dot(aside, vec2(0.5, 0.8660254)));
  surface *= 1.0 - 0.07 * (1.0 - smoothstep(0.1, 0.35, edge));
  result = vec4(lit(surface, point, vec3(0.0, 1.0, 0.0)), 1.0);
}
#endif
