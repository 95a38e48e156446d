/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off",
  "properties": { "_CellA": "White", "_CellB": "White", "_CellC": "White", "_CellD": "White", "_BlendSharpness": 0.1, "_Padding": 0.05 } }
*/
// A square of ground that becomes that of its neighbors towards the north (A), the north-east (B) and the east (D). Around it
// its edges go on, so that no other square of the atlas shines in.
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
