/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha", "properties": { "_MainTex": "White" } }
*/
#include "HuxG/UI/Widget"

#ifdef FRAGMENT
// A texture as it is. Icons are among them, so what is clear in it stays clear.
void main() {
  result = texture(_MainTex, place) * tint;
  result.a *= clipped();
}
#endif
