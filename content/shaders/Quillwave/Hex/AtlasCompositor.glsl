/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off", "properties": { "_MainTex": "White" } }
*/
// Draws a hex into an atlas, without its corners, because the neighboring hexes of the atlas reach into them.
// _OffsetScale: position of the hex, then how many fit into a row and into a column.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _OffsetScale;

varying vec2 place;

#ifdef VERTEX
void main() {
  place = uv;
  gl_Position = vec4((_OffsetScale.xy + uv / _OffsetScale.zw) * 2.0 - 1.0, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
void main() {
  vec2 fromMiddle = abs(place - 0.5);
  if (fromMiddle.x > 0.5 || fromMiddle.y > 0.5 - 0.5 * fromMiddle.x) discard;
  result = texture(_MainTex, place);
}
#endif
