/*
{ "queue": 3100, "cull": "Off", "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_Color": [1, 1, 1, 0.8], "_Clearing": [14, 46, 0, 0] } }
*/
// Wisps of cloud in one layer of the sky. They drift over the land, whatever moves the layer itself, and leave the middle
// of it free: _Clearing says from which distance on they begin, and from which on they are whole.
#include "Patterns"

uniform vec4 _Color;
uniform vec4 _Clearing;

varying vec3 point;
varying vec2 away;

#ifdef VERTEX
void main() {
  point = toWorld(position);
  away = point.xz - toWorld(vec3(0.0)).xz;
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  vec2 at = point.xz / 30.0 + _Time.x * vec2(0.03, 0.012);
  float thickness = patches(at) * 0.6 + patches(at * 2.3 + 7.0) * 0.28 + patches(at * 5.1) * 0.12;
  float clearing = smoothstep(_Clearing.x, _Clearing.y, length(away));
  float nearness = smoothstep(2.0, 30.0, distance(point, _CameraPosition));
  float alpha = smoothstep(0.42, 0.72, thickness) * clearing * nearness;
  result = vec4(_Color.rgb * min(_AmbientSky.rgb + _SunColor.rgb * 0.6, 1.0), _Color.a * alpha);
}
#endif
