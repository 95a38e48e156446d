/*
{ "queue": 2900, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_Color": [0.1, 0.35, 0.5, 1], "_Shallow": [0.3, 0.78, 0.74, 1], "_HorizonColor": [0.75, 0.82, 0.88, 1],
                  "_ShoreTex": "White", "_Reach": 150 } }
*/
// Open water. _ShoreTex holds the distance to land, from -4 to 24; beyond its edges there is open sea. Near land the
// sea bed shows through with caustics on it, and surf runs up the shore. Further out small waves reflect the sun and
// the clouds. At a distance of _Reach the water has faded into the sky, so whatever stands in it further away seems to
// float.
#include "InWorld"
#include "Light"
#include "Patterns"

uniform vec4 _Color;
uniform vec4 _Shallow;
uniform vec4 _HorizonColor;
uniform float _Reach;
uniform sampler2D _ShoreTex;
uniform vec4 _ShoreTex_ST;
uniform sampler2D _WaterCausticsTex;
uniform sampler2D _WaterNoiseTex;

#ifdef FRAGMENT
void main() {
  vec3 seen = point - _CameraPosition;
  float away = length(seen.xz), far = min(away / 150.0, 1.0), haze = min(away / _Reach, 1.0), time = _Time.x;
  vec2 at = point.xz;
  vec2 slope = wave(at, vec2(0.8, 0.6), 2.3, 1.7) + wave(at, vec2(-0.5, 0.87), 1.4, 2.1);
  vec3 normal = normalize(vec3(-slope.x, 10.0 + 200.0 * far, -slope.y));
  float noise = texture(_WaterNoiseTex, at * 0.031 + time * vec2(0.006, 0.004)).r;

  vec2 onPicture = clamp(at * _ShoreTex_ST.xy + _ShoreTex_ST.zw, 0.0, 1.0);
  float land = texture(_ShoreTex, onPicture).r * 28.0 - 4.0 + (noise - 0.5) * 2.4;
  float deep = smoothstep(0.5, 17.0, land);
  vec3 color = mix(_Shallow.rgb, _Color.rgb, deep * (2.0 - deep));
  float body = mix(0.42, 0.94, smoothstep(0.0, 9.0, land));  // opacity of the water; the bed shows through

  vec3 mirrored = reflect(normalize(seen), normal);  // direction of the sky's reflection
  float shine = pow(max(dot(mirrored, -_SunDirection), 0.0), 90.0);
  float low = 1.0 - max(mirrored.y, 0.0), sky = low * low * low;
  vec3 horizon = mix(_HorizonColor.rgb, _FogColor.rgb, _FogColor.a);
  const vec3 kUp = vec3(0.0, 1.0, 0.0);  // clouds leave no shadows here: so wide a surface has to be cheap
  vec3 sun = _SunColor.rgb * max(-_SunDirection.y, 0.0) * 0.85 * clearWay(point, kUp), light = skylight(kUp) + sun;
#ifdef REFLECTIONS
  const float kBlur = 5.0;  // otherwise, waves would cut the edges of clouds into stripes
  vec3 water = mix(color * light, reflection(mirrored, kBlur, horizon), 0.3 * deep + 0.4 * sky) + sun * shine * 0.5;
#else
  vec3 water = mix(color * light, horizon, sky * 0.6) + sun * shine * 0.5;
#endif

  if (land < 12.0) {
    float net = min(texture(_WaterCausticsTex, at * 0.06 + slope * 0.004 + time * 0.007).r,
                    texture(_WaterCausticsTex, at * 0.083 - time * vec2(0.006, 0.009)).r);
    water += sun * net * 0.5 * (1.0 - smoothstep(2.0, 12.0, land));
    // Crests come in, one behind the other, and break up on the way.
    float crest = fract(land * 0.24 + time * 0.11), row = smoothstep(0.0, 0.05, crest) * smoothstep(0.2, 0.12, crest);
    float surf = row * smoothstep(7.0, 2.0, land) * smoothstep(0.42, 0.56, noise + 0.12 * (3.0 - land) * 0.3);
    surf = max(surf, smoothstep(0.75, 0.45, land + 0.35 * sin(time * 0.9 + noise * 9.0)));
    water = mix(water, vec3(0.95, 0.98, 0.97) * light, surf * 0.92);
    body = max(body, surf * 0.92);
  }
  result = vec4(mix(water, horizon, haze * haze), mix(body, 1.0, max(sky, far * far)));
}
#endif
