/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha", "properties": { "_MainTex": "White" } }
*/
#include "HuxG/UI/Widget"

#ifdef FRAGMENT
// Draws the magenta parts of a picture in the widget's color, and the others as they are.
void main() {
  result = texture(_MainTex, place);
  float magenta = max(0.0, min(result.r, result.b) - result.g);
  result.rgb += magenta * (tint.rgb - vec3(1.0, 0.0, 1.0));
  result.a *= tint.a * clipped();
}
#endif
