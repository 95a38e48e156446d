/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off",
  "properties": { "_CellA": "White", "_CellB": "White", "_CellC": "White", "_CellD": "White", "_BlendSharpness": 0.1, "_Padding": 0.05 } }
*/
// One square of the terrain atlas (C), blended with its neighbors to the north (A), north-east (B) and east (D). Its
// edges continue into the padding, so that no other square of the atlas bleeds in.
#include "Common"

uniform sampler2D _CellA, _CellB, _CellC, _CellD;
uniform float _BlendSharpness;
uniform float _Padding;

varying vec2 place;

#ifdef VERTEX
void main() {
  place = (uv - _Padding) / (1.0 - 2.0 * _Padding);
  gl_Position = vec4(position.xy, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
void main() {
  vec2 at = clamp(place, 0.0, 1.0);
  vec2 share = smoothstep(_BlendSharpness, 1.0 - _BlendSharpness, at);
  vec4 south = mix(texture(_CellC, at), texture(_CellD, at), share.x);
  vec4 north = mix(texture(_CellA, at), texture(_CellB, at), share.x);
  result = mix(south, north, share.y);
}
#endif
