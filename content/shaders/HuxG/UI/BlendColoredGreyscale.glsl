/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha", "properties": { "_MainTex": "White" } }
*/
#include "HuxG/UI/Widget"

#ifdef FRAGMENT
void main() {
  result = texture(_MainTex, place) * tint;
  result.rgb = vec3(dot(result.rgb, vec3(0.299, 0.587, 0.114)));
  result.a *= clipped();
}
#endif
