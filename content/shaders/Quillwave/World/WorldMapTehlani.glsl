/*
{ "sourceBlend": "_SrcBlend", "targetBlend": "_DstBlend", "depthWrite": "_ZWrite",
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1],
                  "_BlendMode": 0, "_SrcBlend": 1, "_DstBlend": 0, "_ZWrite": 1,
                  "_FadeAmount": 1, "_FadeCenter": [0, 0, 0, 0], "_FadeDistance": 0, "_FadeLutTex": "White",
                  "_FireColor": [1, 0.6, 0.2, 1], "_FireGradientTex": "White", "_FireTex": "White" } }
*/
// The sacred tree while it burns away or, with REGROWTH, grows out of a soft light. _FadeAmount: how much of the tree
// is there. With a _FadeDistance the change spreads from _FadeCenter, otherwise it begins everywhere.
#include "Light"
#include "Patterns"

uniform float _FadeAmount;
uniform vec4 _FadeCenter;
uniform float _FadeDistance;
uniform sampler2D _FadeLutTex;
uniform vec4 _FireColor;
uniform sampler2D _FireGradientTex;
uniform sampler2D _FireTex;

#ifdef FRAGMENT
vec3 changing(vec3 surface, vec3 point, vec3 normal) {
  vec3 seen = lit(surface, point, normal);
  if (_FadeAmount >= 1.0) return seen;
  float due = patches(point.xz * 0.9 + point.y * vec2(0.7, -0.5));
  if (_FadeDistance > 0.0) due = mix(due, min(distance(point, _FadeCenter.xyz) / _FadeDistance, 1.0), 0.7);
  float left = _FadeAmount * 1.02 - due * texture(_FadeLutTex, vec2(_FadeAmount, 0.5)).r;
  if (left < 0.0 || _FadeAmount <= 0.0) discard;
  float rim = 1.0 - smoothstep(0.0, 0.22, left);
  vec3 fire = _FireColor.rgb * texture(_FireGradientTex, vec2(rim, 0.5)).rgb * texture(_FireTex, point.xz * 0.1).rgb;
#ifdef REGROWTH
  return seen + fire * rim * 0.9;
#else
  return mix(seen * mix(0.3, 1.0, _FadeAmount), fire * 1.3, rim * rim);
#endif
}
#define lit(surface, point, normal) changing(surface, point, normal)
#endif
#include "LitSurface"
