/*
{ "queue": 2990, "cull": "Off", "depthWrite": "Off", "sourceBlend": "Zero", "targetBlend": "One",
  "stencilPass": "Replace", "properties": { "_StencilReference": 1 } }
*/
// Invisible: marks its area in the stencil buffer for models that must stay within it.
#include "Common"

#ifdef VERTEX
void main() { gl_Position = toScreen(toWorld(position)); }
#endif

#ifdef FRAGMENT
void main() { result = vec4(0.0); }
#endif
