// Only the light, as if all surfaces were gray.
#include "Light"

varying vec3 worldNormal;
varying vec3 point;

#ifdef VERTEX
void main() {
  worldNormal = normalToWorld(normal);
  point = toWorld(position);
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  vec3 direction = normalize(worldNormal);
  result = vec4(0.5 * (skylight(direction) + sunlight(point, direction) + rimLight(point, direction)), 1.0);
}
#endif
