/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha", "properties": { "_MainTex": "White" } }
*/
#include "HuxG/UI/Widget"

#ifdef FRAGMENT
// Glyphs have more pixels in their texture than on the screen. Four samples for each pixel of the screen use them all.
void main() {
  vec2 right = dFdx(place) * 0.25, up = dFdy(place) * 0.25;
  vec4 picture = texture(_MainTex, place + right + up) + texture(_MainTex, place + right - up) +
                 texture(_MainTex, place - right + up) + texture(_MainTex, place - right - up);
  result = picture * 0.25 * tint;
  result.a *= clipped();
}
#endif
