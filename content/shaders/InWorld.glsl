// What stands in the world and needs to know no more of itself than `point`, its place there.
#include "Common"

varying vec3 point;

#ifdef VERTEX
void main() {
  point = toWorld(position);
  gl_Position = toScreen(point);
}
#endif
