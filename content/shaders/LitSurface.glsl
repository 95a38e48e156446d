// A texture and a color in the light of the world. For shaders that differ only in how they blend.
#include "Light"
#include "Stipple"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform vec4 _Color;
uniform vec4 _ColorTint;
uniform vec4 _HouseColor;  // of those whose thing it is, in place of `_Color` while that keyword is on

varying vec3 worldNormal;
varying vec3 point;
varying vec2 place;
varying vec4 tint;
varying float shine;

#ifdef VERTEX
void main() {
  worldNormal = normalToWorld(normal);
  point = toWorld(position);
  place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
#ifdef _ENABLE_HOUSE_COLOR
  tint = vec4(color.rgb * houseColor, _Color.a) * _ColorTint;
#else
  tint = vec4(color.rgb, 1.0) * _Color * _ColorTint;
#endif
  shine = 1.0 - color.a;
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  stipple();
  vec4 surface = texture(_MainTex, place) * tint;
  vec3 seen = lit(surface.rgb, point, normalize(worldNormal));
  result = vec4(seen + surface.rgb * shine * _timeOfDay * _EmissiveIntensity, surface.a);
}
#endif
