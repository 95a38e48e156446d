/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off",
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1] } }
*/
// Copies a texture over the whole target.
#include "WholeTarget"

uniform sampler2D _MainTex;
uniform vec4 _Color;

#ifdef FRAGMENT
void main() { result = texture(_MainTex, place) * _Color; }
#endif
