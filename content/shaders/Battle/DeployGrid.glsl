/*
{ "queue": 2501, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "GridLeftColor": [1, 1, 1, 1], "GridRightColor": [1, 1, 1, 1],
                  "_WorldBattleLineCutoff": 0, "_WorldRadialCutoff": [0, 0, 0, 0] } }
*/
// A grid on the ground within a circle, in the color of the side that may deploy there.
#include "Common"

uniform vec4 _Color;
uniform vec4 _ColorTint;  // red: opacity of the whole grid
uniform vec4 GridLeftColor;
uniform vec4 GridRightColor;
uniform float _WorldBattleLineCutoff;
uniform vec4 _WorldRadialCutoff;  // x and z of the middle, and the radius

varying vec3 point;

#ifdef VERTEX
void main() {
  point = toWorld(position);
  gl_Position = toScreen(point + normalize(_CameraPosition - point) * 0.25);  // keeps pond edges from hiding the grid
}
#endif

#ifdef FRAGMENT
void main() {
  vec4 side = point.x <= _WorldBattleLineCutoff ? GridLeftColor : GridRightColor;
  float way = distance(point.xz, _WorldRadialCutoff.xy);
  float edge = 1.0 - smoothstep(_WorldRadialCutoff.z - 2.0, _WorldRadialCutoff.z, way);
  float near = 0.55 + 0.75 * (1.0 - smoothstep(2.0, 9.0, way));
  result = vec4(side.rgb * _Color.rgb, side.a * _Color.a * _ColorTint.r * edge * near);
}
#endif
