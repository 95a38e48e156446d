/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off",
  "properties": { "_SkyColor": [0.25, 0.45, 0.75, 1], "_NightColor": [0.03, 0.06, 0.15, 1],
                  "_HorizonColor": [0.75, 0.82, 0.88, 1], "_GroundColor": [0.6, 0.66, 0.7, 1] } }
*/
// The sky above the horizon, and haze below it. Where the world has fog, the horizon has its color.
#include "Light"

uniform vec4 _SkyColor;
uniform vec4 _NightColor;
uniform vec4 _HorizonColor;
uniform vec4 _GroundColor;

varying vec3 farPoint;

#ifdef VERTEX
void main() {
  vec4 seen = _ScreenToWorld * vec4(position.xy, 1.0, 1.0);
  farPoint = seen.xyz / seen.w - _CameraPosition;
  gl_Position = vec4(position.xy, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
void main() {
  float height = normalize(farPoint).y;
  vec3 horizon = mix(_HorizonColor.rgb, _FogColor.rgb, _FogColor.a);
  vec3 far = mix(height > 0.0 ? _SkyColor.rgb : _GroundColor.rgb, _NightColor.rgb, _timeOfDay);
  result = vec4(mix(horizon, far, pow(abs(height), height > 0.0 ? 0.5 : 2.0)), 1.0);
}
#endif
