// What the sun sees: only how far away it is.
#include "Common"

#ifdef VERTEX
void main() { gl_Position = toScreen(toWorld(position)); }
#endif

#ifdef FRAGMENT
void main() {}
#endif
