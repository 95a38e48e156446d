/*
{ "queue": 2990, "cull": "Off", "depthWrite": "Off", "sourceBlend": "Zero", "targetBlend": "One",
  "stencilPass": "Replace", "properties": { "_StencilReference": 1 } }
*/
// Is not seen, but marks its place for models that are to stay within it.
#include "Common"

#ifdef VERTEX
void main() { gl_Position = toScreen(toWorld(position)); }
#endif

#ifdef FRAGMENT
void main() { result = vec4(0.0); }
#endif
