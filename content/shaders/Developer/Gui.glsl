/*
{ "queue": 4000, "cull": "Off", "depthTest": "Off", "depthWrite": "Off",
  "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha", "properties": { "_MainTex": "White" } }
*/
// The developers' tools, drawn flat on the screen, regardless of the camera.
#include "Common"

uniform sampler2D _MainTex;

varying vec2 place;
varying vec4 tint;

#ifdef VERTEX
void main() {
  place = uv;
  tint = color;
  gl_Position = vec4(toWorld(position).xy, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
void main() { result = texture(_MainTex, place) * tint; }
#endif
