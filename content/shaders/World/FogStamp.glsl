/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off" }
*/
// Draws the hexes of a map into the mask of its fog. Vertices are in the mask's coordinates already, from -1 to 1.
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
