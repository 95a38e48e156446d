/*
{ "queue": 2600, "depthWrite": "Off", "sourceBlend": "TargetColor", "targetBlend": "Zero",
  "properties": { "_Color": [0.35, 0.4, 0.5, 1], "_Intensity": 1 } }
*/
// A round shadow on the ground that only darkens the colors below it.
#include "RoundShade"

uniform vec4 _Color;
uniform float _Intensity;

#ifdef FRAGMENT
void main() { result = vec4(mix(vec3(1.0), _Color.rgb, shade() * _Intensity), 1.0); }
#endif
