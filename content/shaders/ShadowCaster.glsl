// What the sun sees: how far away it is, from 0 to 1, in three steps of a byte.
#include "Common"

#ifdef VERTEX
void main() { gl_Position = toScreen(toWorld(position)); }
#endif

#ifdef FRAGMENT
void main() {
  vec3 steps = fract(gl_FragCoord.z * vec3(1.0, 255.0, 65025.0));
  result = vec4(steps.xy - steps.yz / 255.0, steps.z, 1.0);
}
#endif
