/*
{ "queue": 2900, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_FogHexMask": "White", "_FogHexMask_ST": [0, 0, 0, 0], "_Color": [1, 1, 1, 1], "_Deep": [0.8, 0.88, 0.93, 1] } }
*/
// Clouds over what a squad has not explored yet. Red in the mask is their density. _FogHexMask_ST turns world x and z
// into coordinates of the mask: two factors, then two offsets. The mask's rows count from the top.
#include "InWorld"
#include "Light"
#include "Patterns"

uniform sampler2D _FogHexMask;
uniform vec4 _FogHexMask_ST;
uniform vec4 _Color;
uniform vec4 _Deep;

#ifdef FRAGMENT
void main() {
  vec2 place = point.xz * _FogHexMask_ST.xy + _FogHexMask_ST.zw;
  place.y = 1.0 - place.y;
  vec2 beyond = max(-place, place - 1.0);  // distance beyond the edge of the map
  float thick = max(texture(_FogHexMask, place).r, smoothstep(0.0, 0.05, max(beyond.x, beyond.y)));
  vec2 drift = _Time.x * vec2(1.5, 0.6);
  float puffs = patches((point.xz + drift) / 41.0) * 0.6 + patches((point.xz - drift * 0.7) / 17.0 + 7.0) * 0.4;
  float height = thick + (puffs - 0.5) * 0.55;
  float cover = smoothstep(0.44, 0.47, height);
  if (cover <= 0.0) discard;
  float swell = patches((point.xz + drift * 1.3) / 130.0) * 0.6 + puffs * 0.4;
  float steps = swell * 6.0;
  float tone = (floor(steps) + smoothstep(0.8, 1.0, fract(steps))) / 6.0;
  float rim = 1.0 - smoothstep(0.5, 0.72, height);  // the light catches the clouds' edges
  vec3 surface = mix(_Deep.rgb, _Color.rgb, max(smoothstep(0.2, 0.75, tone), rim));
  vec3 light = skylight(vec3(0.0, 1.0, 0.0)) + _SunColor.rgb * 0.6;  // clouds receive no shadows
  result = vec4(inFog(soften(surface * light), point), cover * _Color.a);
}
#endif
