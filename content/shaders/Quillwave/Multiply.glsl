/*
{ "queue": 2600, "depthWrite": "Off", "sourceBlend": "TargetColor", "targetBlend": "Zero",
  "properties": { "_Color": [0.35, 0.4, 0.5, 1], "_Intensity": 1 } }
*/
// A round shade on the ground, which leaves the colors below it as they are, only darker.
#include "Common"

uniform vec4 _Color;
uniform float _Intensity;

varying vec2 place;

#ifdef VERTEX
void main() {
  place = uv * 2.0 - 1.0;
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
void main() {
  float near = 1.0 - smoothstep(0.3, 1.0, length(place));
  result = vec4(mix(vec3(1.0), _Color.rgb, near * _Intensity), 1.0);
}
#endif
