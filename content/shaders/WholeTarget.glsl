// Vertex stage for shaders that cover the whole render target: `place` goes from 0 to 1 across it.
#include "Common"

varying vec2 place;

#ifdef VERTEX
void main() {
  place = uv;
  gl_Position = vec4(position.xy, 0.0, 1.0);
}
#endif
