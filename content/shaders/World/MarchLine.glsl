/*
{ "queue": 2810, "depthWrite": "Off", "cull": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_MainTex": "White", "_ColorTint": [1, 1, 1, 1], "_Repeat": 12, "_Speed": 6 } }
*/
// The line of a march on the map: a row of signs that moves in the army's direction.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _ColorTint;
uniform float _Repeat;  // how long a sign is
uniform float _Speed;   // units per second

varying vec2 place;
varying vec4 tint;

#ifdef VERTEX
void main() {
  place = vec2(uv.x / _Repeat, uv.y);
  tint = color * _ColorTint;
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
void main() { result = texture(_MainTex, place - vec2(fract(_Time.x * _Speed / _Repeat), 0.0)) * tint; }
#endif
