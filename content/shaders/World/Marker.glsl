/*
{ "queue": 2800, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "_TargetBlend",
  "properties": { "_ColorTint": [1, 1, 1, 1], "_TargetBlend": 10 } }
*/
// Lines and marks on the ground of the world map, as bright by night as by day. _TargetBlend: 1 adds, 10 covers.
#include "Common"

uniform vec4 _ColorTint;

varying vec4 tint;

#ifdef VERTEX
void main() {
  tint = color * _ColorTint;
  // Moved a little toward the camera, so that uneven ground does not hide them.
  vec3 point = toWorld(position);
  gl_Position = toScreen(point + normalize(_CameraPosition - point) * 0.3);
}
#endif

#ifdef FRAGMENT
void main() { result = tint; }
#endif
