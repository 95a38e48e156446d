/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off",
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1] } }
*/
// Copies a texture over the whole target.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _Color;

varying vec2 place;

#ifdef VERTEX
void main() {
  place = uv;
  gl_Position = vec4(position.xy, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
void main() { result = texture(_MainTex, place) * _Color; }
#endif
