// A texture times a color, unlit. Included by shaders that differ only in how they blend.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform vec4 _Color;

varying vec2 place;
varying vec4 tint;

#ifdef VERTEX
void main() {
  place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
  tint = color * _Color;
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
void main() { result = texture(_MainTex, place) * tint; }
#endif
