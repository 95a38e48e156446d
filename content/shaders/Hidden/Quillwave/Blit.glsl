/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off", "properties": { "_MainTex": "White" }, "passes": [{}, {}, {}] }
*/
// Copies a picture over the whole target. The third pass copies only the part _SourceSubRect: x, y, width, height.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _SourceSubRect;

varying vec2 place;

#ifdef VERTEX
void main() {
  place = PASS == 2 ? _SourceSubRect.xy + uv * _SourceSubRect.zw : uv;
  gl_Position = vec4(position.xy, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
void main() { result = vec4(texture(_MainTex, place).rgb, 1.0); }
#endif
