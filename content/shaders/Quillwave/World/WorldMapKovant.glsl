/*
{ "sourceBlend": "_SrcBlend", "targetBlend": "_DstBlend", "depthWrite": "_ZWrite",
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1],
                  "_BlendMode": 0, "_SrcBlend": 1, "_DstBlend": 0, "_ZWrite": 1,
                  "_FadeAmount": 1, "_FadeCenter": [0, 0, 0, 0], "_FadeDistance": 0, "_FadeRange": 0,
                  "_FadeVector": [0, 1, 0, 0], "_FadeEdgeColor": [1, 0.6, 0.2, 1], "_LightColor": [1, 0.8, 0.5, 1],
                  "_FadeDisplacement": 0, "_FadeLightShaftDisplace": 0, "_FadeLightShaftOffset": 0 } }
*/
// The Kovant's shaft while it is being built: it grows along _FadeVector from _FadeRange on, with a glowing edge.
#include "Light"
#include "Patterns"

uniform float _FadeAmount;
uniform vec4 _FadeCenter;
uniform float _FadeDistance;
uniform float _FadeRange;
uniform vec4 _FadeVector;
uniform vec4 _FadeEdgeColor;
uniform vec4 _LightColor;
uniform float _FadeDisplacement;       // how uneven the edge is
uniform float _FadeLightShaftDisplace; // how far the light of the edge reaches
uniform float _FadeLightShaftOffset;

#ifdef FRAGMENT
vec3 building(vec3 surface, vec3 point, vec3 normal) {
  vec3 seen = lit(surface, point, normal);
  if (_FadeAmount >= 1.0) return seen;
  float reach = max(_FadeDistance * 0.065, 1.0), along = dot(point - _FadeCenter.xyz, _FadeVector.xyz) - _FadeRange;
  float uneven = (patches(point.xz * 0.5) - 0.5) * _FadeDisplacement * 0.5;
  float left = _FadeAmount * (reach + _FadeDisplacement) - along - uneven;
  if (left < 0.0 || _FadeAmount <= 0.0) discard;
  float edge = 1.0 - smoothstep(0.0, 0.9, left);
  float light = 1.0 - smoothstep(_FadeLightShaftOffset * 0.1, 1.0 + _FadeLightShaftDisplace * 0.01, left);
  return mix(seen + _LightColor.rgb * light * 0.35, _FadeEdgeColor.rgb, edge);
}
#define lit(surface, point, normal) building(surface, point, normal)
#endif
#include "LitSurface"
