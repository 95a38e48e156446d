/*
{ "queue": 3000, "depthTest": "Off", "depthWrite": "Off", "sourceBlend": "One", "targetBlend": "One" }
*/
// How often each pixel is drawn: the brighter, the more often.
#include "Common"

#ifdef VERTEX
void main() { gl_Position = toScreen(toWorld(position)); }
#endif

#ifdef FRAGMENT
uniform vec4 _OverdrawColor;  // of what is drawn once
void main() { result = _OverdrawColor; }
#endif
