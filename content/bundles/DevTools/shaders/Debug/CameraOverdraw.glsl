/*
{ "queue": 3000, "depthTest": "Off", "depthWrite": "Off", "sourceBlend": "One", "targetBlend": "One" }
*/
// Overdraw: the more often a pixel is drawn, the brighter it is.
#include "Common"

#ifdef VERTEX
void main() { gl_Position = toScreen(toWorld(position)); }
#endif

#ifdef FRAGMENT
uniform vec4 _OverdrawColor;  // added by each draw
void main() { result = _OverdrawColor; }
#endif
