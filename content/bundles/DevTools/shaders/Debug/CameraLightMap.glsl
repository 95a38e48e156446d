// The light of light maps. No object has one, so everything is black.
#include "Common"

#ifdef VERTEX
void main() { gl_Position = toScreen(toWorld(position)); }
#endif

#ifdef FRAGMENT
void main() { result = vec4(0.0, 0.0, 0.0, 1.0); }
#endif
