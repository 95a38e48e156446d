// A lit surface seen through mist. Included by shaders that differ only in how they blend.
#include "Light"

#ifdef FRAGMENT
vec3 inMist(vec3 surface, vec3 point, vec3 normal);
#define lit inMist
#endif
#include "LitSurface"

#ifdef FRAGMENT
#undef lit
uniform vec4 _Mist;  // color of the mist; alpha: its density

vec3 inMist(vec3 surface, vec3 point, vec3 normal) {
  if (_Color.a <= 0.0) discard;  // otherwise, invisible parts would hide what is behind them
  return mix(lit(surface, point, normal), _Mist.rgb, _Mist.a);
}
#endif
