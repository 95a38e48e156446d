/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha" }
*/
#include "HuxG/UI/Widget"

#ifdef FRAGMENT
void main() { result = vec4(tint.rgb, clipped()); }
#endif
