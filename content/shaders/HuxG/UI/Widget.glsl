// A widget's picture times its colors, cut at the clip region of its panel and at those around it.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _ClipRange0;  // maps the panel's space to -1 to 1 across the region
uniform vec4 _ClipArgs0;   // how steeply widgets fade at its border
uniform vec4 _ClipRange1;
uniform vec4 _ClipArgs1;

varying vec2 place;
varying vec2 place2;
varying vec4 tint;
varying vec4 clip;

#ifdef VERTEX
void main() {
  place = uv;
  place2 = uv2;
  tint = color;
  clip = vec4(position.xy * _ClipRange0.zw + _ClipRange0.xy, position.xy * _ClipRange1.zw + _ClipRange1.xy);
  gl_Position = toScreen(toWorld(position));
}
#endif

#ifdef FRAGMENT
float clipped() {
  vec4 inside = (1.0 - abs(clip)) * vec4(_ClipArgs0.xy, _ClipArgs1.xy);
  return clamp(min(min(inside.x, inside.y), min(inside.z, inside.w)), 0.0, 1.0);
}
#endif
