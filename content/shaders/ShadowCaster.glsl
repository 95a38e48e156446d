// Draws what the sun sees into the shadow map, which holds only depth.
#include "Common"

#ifdef VERTEX
void main() { gl_Position = toScreen(toWorld(position)); }
#endif

#ifdef FRAGMENT
void main() {}
#endif
