/*
{ "sourceBlend": "_SrcBlend", "targetBlend": "_DstBlend", "depthWrite": "_ZWrite",
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1],
                  "_BlendMode": 0, "_SrcBlend": 1, "_DstBlend": 0, "_ZWrite": 1,
                  "_FadeAmount": 1, "_FadeCenter": [0, 0, 0, 0], "_FadeDistance": 0, "_FireColor": [1, 0.6, 0.2, 1] } }
*/
// Something that burns away or grows out of fire. _FadeAmount: how much of it is there. With a _FadeDistance the change
// spreads from _FadeCenter, otherwise it begins everywhere. _BlendMode: 0 for solid objects.
#include "Light"
#include "Patterns"

uniform float _FadeAmount;
uniform vec4 _FadeCenter;
uniform float _FadeDistance;
uniform vec4 _FireColor;

#ifdef FRAGMENT
vec3 burning(vec3 surface, vec3 point, vec3 normal) {
  vec3 seen = lit(surface, point, normal);
  if (_FadeAmount >= 1.0) return seen;
  float due = patches(point.xz * 1.1 + point.y * vec2(0.9, -0.7));
  if (_FadeDistance > 0.0) due = mix(due, min(distance(point, _FadeCenter.xyz) / _FadeDistance, 1.0), 0.7);
  float left = _FadeAmount - due;
  if (left < 0.0 || _FadeAmount <= 0.0) discard;
  return mix(_FireColor.rgb, seen, smoothstep(0.02, 0.1, left));
}
#define lit(surface, point, normal) burning(surface, point, normal)
#endif
#include "LitSurface"
