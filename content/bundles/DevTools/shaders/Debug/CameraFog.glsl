// Only the fog: black where there is none.
#include "InWorld"
#include "Light"

#ifdef FRAGMENT
void main() { result = vec4(inFog(vec3(0.0), point), 1.0); }
#endif
