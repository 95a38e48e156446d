/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_MainTex": "White", "_MaskTex": "White" } }
*/
#include "HuxG/UI/Widget"

#ifdef FRAGMENT
uniform sampler2D _MaskTex;

// Draws the widget only where its mask lets it through, and nothing beyond the mask's edges.
void main() {
  result = texture(_MainTex, place) * tint;
  bool isInside = all(equal(place2, clamp(place2, 0.0, 1.0)));
  result.a *= isInside ? texture(_MaskTex, place2).a * clipped() : 0.0;
}
#endif
