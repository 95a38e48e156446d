/*
{ "queue": 3000, "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "stencilTest": "_StencilTest",                            // 8: always; 3: only within a StencilQuad
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ClipRange0": [0, 0, 0, 0], "_ClipArgs0": [10000, 10000, 0, 0],
                  "_StencilTest": 8, "_StencilReference": 1 } }
*/
// A model among widgets. It has its own light, which does not dim at night, and is clipped like the list that
// contains it. DESATURATE_DIFFUSE_TEXTURE makes it gray.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform vec4 _Color;
uniform vec4 _HouseColor;  // the owner's color, in place of `_Color` while _ENABLE_HOUSE_COLOR is on
uniform vec4 _ClipRange0;  // maps world positions to -1 to 1 across the clip region
uniform vec4 _ClipArgs0;   // how steeply it fades at the border

varying vec3 worldNormal;
varying vec2 place;
varying vec4 tint;
varying vec2 clip;

#ifdef VERTEX
void main() {
  vec3 world = toWorld(position);
  worldNormal = normalToWorld(normal);
  place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
#ifdef _ENABLE_HOUSE_COLOR
  tint = color * _HouseColor;
#else
  tint = color * _Color;
#endif
  clip = world.xy * _ClipRange0.zw + _ClipRange0.xy;
  gl_Position = toScreen(world);
}
#endif

#ifdef FRAGMENT
const vec3 kLampDirection = vec3(0.51, -0.62, 0.6);

vec3 lamps(vec3 normal) {
  vec3 around = mix(vec3(0.42, 0.45, 0.48), normal.y > 0.0 ? vec3(0.5, 0.58, 0.68) : vec3(0.3, 0.28, 0.25), abs(normal.y));
  return around + vec3(0.85, 0.79, 0.68) * max(dot(normal, -kLampDirection), 0.0);
}

void main() {
  vec2 inside = (1.0 - abs(clip)) * _ClipArgs0.xy;
  float seen = clamp(min(inside.x, inside.y), 0.0, 1.0);
  if (seen <= 0.0) discard;
  vec4 surface = texture(_MainTex, place) * tint;
#ifdef DESATURATE_DIFFUSE_TEXTURE
  surface.rgb = vec3(dot(surface.rgb, vec3(0.299, 0.587, 0.114))) * vec3(0.55, 0.6, 0.65);
#endif
  result = vec4(surface.rgb * lamps(normalize(worldNormal)), seen);
}
#endif
