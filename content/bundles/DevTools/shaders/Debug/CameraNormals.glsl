// Which way surfaces look: to the right is red, up is green, ahead is blue.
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
