/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1] } }
*/
// An opaque surface in the light of sun and sky.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform vec4 _Color;

varying vec3 worldNormal;
varying vec2 place;
varying vec4 tint;

#ifdef VERTEX
void main() {
  worldNormal = normalToWorld(normal);
  place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
  tint = color * _Color;
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
void main() {
  vec4 surface = texture(_MainTex, place) * tint;
  result = vec4(surface.rgb * sunAndSky(normalize(worldNormal)), 1.0);
}
#endif
