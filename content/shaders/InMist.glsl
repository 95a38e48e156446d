// A surface in the light of the world, which is seen through mist. For shaders that differ only in how they blend.
#include "Light"

#ifdef FRAGMENT
vec3 inMist(vec3 surface, vec3 point, vec3 normal);
#define lit inMist
#endif
#include "LitSurface"

#ifdef FRAGMENT
#undef lit
uniform vec4 _Mist;  // its color, and how thick it is

vec3 inMist(vec3 surface, vec3 point, vec3 normal) {
  if (_Color.a <= 0.0) discard;  // what is not there yet hides nothing
  return mix(lit(surface, point, normal), _Mist.rgb, _Mist.a);
}
#endif
