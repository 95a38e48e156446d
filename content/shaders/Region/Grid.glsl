/*
{ "queue": 2790, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_MainTex": "White", "_SecondaryTex": "White", "_ColorTint": [1, 1, 1, 1] } }
*/
// The grid of cells for buildings, one cell for each repetition of the main texture. Black cells of the secondary
// texture are occupied: _OVERLAY_MULTIPLY shades them, otherwise they are left out.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform sampler2D _SecondaryTex;
uniform vec4 _ColorTint;

varying vec2 place;
varying vec2 whole;

#ifdef VERTEX
void main() {
  whole = uv;
  place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
void main() {
  vec2 fromLine = abs(fract(place - 0.5) - 0.5), blur = fwidth(place);
  vec2 line = 1.0 - smoothstep(vec2(0.02), 0.02 + blur * 1.5, fromLine);
  float shade = 0.4 * max(line.x, line.y) * texture(_MainTex, place).a;
#ifdef _SECONDTEX_ENABLED
  float taken = 1.0 - texture(_SecondaryTex, whole).r;
#ifdef _OVERLAY_MULTIPLY
  shade = max(shade, 0.5 * taken);
#else
  shade *= 1.0 - taken;
#endif
#endif
  result = vec4(_ColorTint.rgb, _ColorTint.a * shade);
}
#endif
