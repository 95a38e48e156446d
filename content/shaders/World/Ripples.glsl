/*
{ "queue": 3000, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "One",
  "properties": { "_Color": [0.4, 0.95, 0.8, 1] } }
*/
// Ground that glows and ripples where it was touched.
#include "Common"

uniform sampler2D _VectorFieldTexture;  // from the VectorFieldManager; red and green: push, blue: glow
uniform vec4 _Color;

varying vec2 place;

#ifdef VERTEX
void main() {
  const float kCoverage = 10.0, kCells = 32.0;
  vec3 point = toWorld(position);
  place = point.xz / kCoverage + 0.5 / kCells;
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  vec3 cell = texture(_VectorFieldTexture, place).rgb;
  vec2 push = (cell.rg - 0.5) * 4.0;
  result = vec4(_Color.rgb, _Color.a * cell.b * (0.45 + 0.55 * clamp(dot(push, vec2(1.2, 1.6)), -0.8, 1.0)));
}
#endif
