/*
{ "queue": 2501, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "GridLeftColor": [1, 1, 1, 1], "GridRightColor": [1, 1, 1, 1],
                  "_WorldBattleLineCutoff": 0, "_WorldRadialCutoff": [0, 0, 0, 0] } }
*/
// Squares on the ground, in the color of the side that may deploy there, within a circle.
#include "Common"

uniform vec4 _Color;
uniform vec4 _ColorTint;  // how much of all is seen
uniform vec4 GridLeftColor;
uniform vec4 GridRightColor;
uniform float _WorldBattleLineCutoff;
uniform vec4 _WorldRadialCutoff;  // x and z of the middle, and the radius

varying vec3 point;

#ifdef VERTEX
void main() {
  point = toWorld(position);
  gl_Position = toScreen(point + normalize(_CameraPosition - point) * 0.25);  // over the edge of a pond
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
