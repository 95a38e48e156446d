/*
{ "queue": 2600, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_Color": [0.04, 0.07, 0.12, 0.45] } }
*/
// A round shadow on a plane just above the ground, for what stands on it where the sun throws none.
#include "Common"

uniform vec4 _Color;

varying vec2 place;

#ifdef VERTEX
void main() {
  place = uv * 2.0 - 1.0;
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
void main() { result = vec4(_Color.rgb, _Color.a * (1.0 - smoothstep(0.3, 1.0, length(place)))); }
#endif
