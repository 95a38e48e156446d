/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off", "properties": { "_MainTex": "White" } }
*/
// Copies the picture of the background over the part of the target on which the main camera draws: a rectangle in the
// middle, as large as _SourceSubRect.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _SourceSubRect;

varying vec2 place;

#ifdef VERTEX
void main() {
  place = uv;
  gl_Position = vec4(position.xy * (_SourceSubRect.z > 0.0 ? _SourceSubRect.zw : vec2(1.0)), 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
void main() { result = vec4(texture(_MainTex, place).rgb, 1.0); }
#endif
