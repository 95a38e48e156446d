/*
{ "queue": 2990, "depthWrite": "On", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_ColorTint": [1, 1, 1, 1] } }
*/
// A preview of something that is not placed yet: its shape in one color, brighter toward the silhouette.
#include "Common"

uniform vec4 _ColorTint;

varying vec3 worldNormal;
varying vec3 point;
varying vec3 paint;

#ifdef VERTEX
void main() {
  worldNormal = normalToWorld(normal);
  point = toWorld(position);
  paint = color.rgb;
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  vec3 normal = normalize(worldNormal);
  float light = 0.6 + 0.4 * max(dot(normal, -_SunDirection), 0.0);
  float edge = 1.0 - abs(dot(normal, normalize(_CameraPosition - point)));
  vec3 seen = mix(paint, _ColorTint.rgb, 0.65) * light + _ColorTint.rgb * edge * 0.5;
  result = vec4(seen, min(_ColorTint.a + 0.15 + 0.3 * edge, 1.0));
}
#endif
