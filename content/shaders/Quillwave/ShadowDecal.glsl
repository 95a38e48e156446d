/*
{ "queue": 2600, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_Color": [0.04, 0.07, 0.12, 0.45] } }
*/
// A round shadow on a plane just above the ground, for objects where the sun casts no shadows.
#include "RoundShade"

uniform vec4 _Color;

#ifdef FRAGMENT
void main() { result = vec4(_Color.rgb, _Color.a * shade()); }
#endif
