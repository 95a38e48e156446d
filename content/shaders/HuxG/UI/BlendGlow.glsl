/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "TargetColor", "targetBlend": "One", "properties": { "_MainTex": "White", "_ColorTint": [1, 1, 1, 1] } }
*/
// Makes what is behind it brighter, by half at most, without hiding it.
#include "HuxG/UI/Widget"

#ifdef FRAGMENT
uniform vec4 _ColorTint;

void main() {
  result = texture(_MainTex, place) * tint * _ColorTint;
  result.rgb *= result.a * clipped() * 0.5;
}
#endif
