/*
{ "queue": 2800, "depthTest": "_DepthTest", "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_ColorTint": [1, 1, 1, 1], "_DepthTest": 4 } }
*/
// Marks where a building will stand: a frame with a paler tint inside.
#include "Common"

uniform vec4 _ColorTint;

varying vec2 place;
varying vec2 size;  // in the world

#ifdef VERTEX
void main() {
  place = uv;
  size = vec2(length(_ObjectToWorld[0].xyz), length(_ObjectToWorld[2].xyz));
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
void main() {
  vec2 inwards = min(place, 1.0 - place) * size;
  float frame = 1.0 - smoothstep(0.16, 0.2, min(inwards.x, inwards.y));
  result = vec4(_ColorTint.rgb, min(_ColorTint.a * mix(0.7, 1.8, frame), 1.0));
}
#endif
