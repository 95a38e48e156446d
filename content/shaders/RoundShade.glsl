// A round shadow on the ground. `shade` returns how dark it is, from 0 at the edge to 1.
#include "Common"

varying vec2 place;

#ifdef VERTEX
void main() {
  place = uv * 2.0 - 1.0;
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
float shade() { return 1.0 - smoothstep(0.3, 1.0, length(place)); }
#endif
