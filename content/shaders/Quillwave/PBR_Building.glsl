/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_DiffuseColor": [1, 1, 1, 1],
                  "_HouseColor": [1, 1, 1, 1], "_HouseColorTex": "White", "_HOUSE_COLOR": 0, "_HouseShare": 0.6,
                  "_AdditiveColor": [0, 0, 0, 1], "_AdditiveTex": "White", "_AdditiveTex_ST2": [1, 1, 0, 0],
                  "_AdditiveTex_ST3": [1, 1, 0, 0], "_ADDITIVE_MODE": 0, "_AdditiveModeFresnel": 2,
                  "_enable_stipple": 0, "StippleTime": 0 } }
*/
// What fights, in the light of the world. It can wear its side's color, be covered by a glaze, and dissolve in dots.
#include "Light"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform vec4 _Color;
uniform vec4 _ColorTint;
uniform vec4 _DiffuseColor;
uniform vec4 _HouseColor;
uniform sampler2D _HouseColorTex;  // where it is worn
uniform float _HouseShare;         // how much of it is seen there
uniform vec4 _AdditiveColor;
uniform sampler2D _AdditiveTex;
uniform vec4 _AdditiveTex_ST;
uniform float _AdditiveModeFresnel;
uniform float StippleTime;  // how much is gone

varying vec3 worldNormal;
varying vec3 point;
varying vec2 place;
varying vec4 tint;
varying float shine;

#ifdef VERTEX
void main() {
  worldNormal = normalToWorld(normal);
  point = toWorld(position);
  place = uv;
  tint = vec4(color.rgb, 1.0) * _Color * _ColorTint * _DiffuseColor;
  shine = 1.0 - color.a;
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
// Each of sixteen neighbors on the screen goes at another time.
float dotTime() {
  vec2 cell = mod(floor(gl_FragCoord.xy), 4.0);
  float fine = mod(cell.x + 2.0 * cell.y, 4.0);
  float coarse = mod(floor(cell.x * 0.5) + 2.0 * floor(cell.y * 0.5), 4.0);
  return (fine * 4.0 + coarse + 0.5) / 16.0;
}

void main() {
#ifdef ENABLE_STIPPLE
  if (dotTime() < StippleTime) discard;
#endif
  vec4 surface = texture(_MainTex, place * _MainTex_ST.xy + _MainTex_ST.zw) * tint;
#ifdef _ENABLE_HOUSE_COLOR
  float light = dot(surface.rgb, vec3(0.35, 0.5, 0.15));
  vec3 worn = _HouseColor.rgb * (0.35 + 1.3 * light);
  surface.rgb = mix(surface.rgb, worn, texture(_HouseColorTex, place).r * _HouseShare);
#endif
  vec3 seen = lit(surface.rgb, point, normalize(worldNormal));
  seen += surface.rgb * shine * _timeOfDay * _EmissiveIntensity;
#if defined(_ADDITIVE_MODE_ON) || defined(_ADDITIVE_MODE_FRESNEL_ON)
  vec3 glaze = _AdditiveColor.rgb * texture(_AdditiveTex, place * _AdditiveTex_ST.xy + _AdditiveTex_ST.zw).rgb;
#ifdef _ADDITIVE_MODE_FRESNEL_ON
  float facing = abs(dot(normalize(worldNormal), normalize(_CameraPosition - point)));
  glaze *= pow(1.0 - facing, max(_AdditiveModeFresnel, 0.1));
#endif
  seen += glaze;
#endif
  result = vec4(seen, surface.a);
}
#endif
