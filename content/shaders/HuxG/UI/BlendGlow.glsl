/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "TargetColor", "targetBlend": "One", "properties": { "_MainTex": "White" } }
*/
// Makes what is behind it brighter, by half at most, without hiding it.
#include "HuxG/UI/Widget"

#ifdef FRAGMENT
void main() {
  result = texture(_MainTex, place) * tint;
  result.rgb *= result.a * clipped() * 0.5;
}
#endif
