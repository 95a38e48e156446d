// Surface normals in the world: red is to the right, green is up, blue is ahead.
#include "Common"

varying vec3 worldNormal;

#ifdef VERTEX
void main() {
  worldNormal = normalToWorld(normal);
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
void main() { result = vec4(normalize(worldNormal) * 0.5 + 0.5, 1.0); }
#endif
