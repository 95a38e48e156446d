/*
{ "queue": 3000, "depthTest": "Off", "depthWrite": "Off", "sourceBlend": "One", "targetBlend": "One" }
*/
// How often each pixel is drawn: the brighter, the more often.
#include "Common"

#ifdef VERTEX
void main() { gl_Position = toScreen(toWorld(position)); }
#endif

#ifdef FRAGMENT
void main() { result = vec4(0.1, 0.04, 0.02, 0.0); }
#endif
