// How much fog lies before things: none is black.
#include "Light"

varying vec3 point;

#ifdef VERTEX
void main() {
  point = toWorld(position);
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() { result = vec4(inFog(vec3(0.0), point), 1.0); }
#endif
