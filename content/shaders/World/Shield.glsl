/*
{ "queue": 3000, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_ColorTint": [0.55, 0.9, 1, 1] } }
*/
// A dome of light, brightest where it is seen from the side and where it meets the ground.
#include "Common"

uniform vec4 _ColorTint;

varying vec3 worldNormal;
varying vec3 point;
varying float low;

#ifdef VERTEX
void main() {
  worldNormal = normalToWorld(normal);
  point = toWorld(position);
  low = 1.0 - color.a;
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  float aside = 1.0 - abs(dot(normalize(worldNormal), normalize(_CameraPosition - point)));
  float breath = 0.85 + 0.15 * sin(_Time.x * 1.5 + point.y * 0.4);
  result = vec4(_ColorTint.rgb, _ColorTint.a * breath * (0.08 + 0.6 * aside * aside + 0.4 * low * low));
}
#endif
