// Only the ambient light of the scene.
#include "Light"

varying vec3 worldNormal;

#ifdef VERTEX
void main() {
  worldNormal = normalToWorld(normal);
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
void main() { result = vec4(ambient(normalize(worldNormal)), 1.0); }
#endif
