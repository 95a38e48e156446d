/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off" }
*/
// The hexes of a map, drawn into the mask of its fog. Their places are on the mask already, from -1 to 1.
#include "Common"

varying vec4 tint;

#ifdef VERTEX
void main() {
  tint = color;
  gl_Position = vec4(position.xy, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
void main() { result = tint; }
#endif
