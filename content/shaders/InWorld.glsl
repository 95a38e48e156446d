// Vertex stage for surfaces in the world whose fragment stage needs only `point`, the position in the world.
#include "Common"

varying vec3 point;

#ifdef VERTEX
void main() {
  point = toWorld(position);
  gl_Position = toScreen(point);
}
#endif
