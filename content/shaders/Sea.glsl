/*
{ "queue": 2900, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_Color": [0.1, 0.35, 0.5, 1], "_HorizonColor": [0.75, 0.82, 0.88, 1] } }
*/
// Open water: clear near the shore, with small waves that catch the sun, and a far edge that melts into the sky.
#include "Light"
#include "Patterns"

uniform vec4 _Color;
uniform vec4 _HorizonColor;

varying vec3 point;

#ifdef VERTEX
void main() {
  point = toWorld(position);
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  vec3 seen = point - _CameraPosition;
  float far = clamp(length(seen.xz) / 150.0, 0.0, 1.0);
  vec2 slope = wave(point.xz, vec2(0.8, 0.6), 2.3, 1.7) + wave(point.xz, vec2(-0.5, 0.87), 1.4, 2.1) +
               wave(point.xz, vec2(0.98, -0.2), 0.9, 2.9);
  vec3 normal = normalize(vec3(-slope.x, 14.0 + 250.0 * far, -slope.y));

  vec3 mirrored = reflect(normalize(seen), normal);
  float shine = pow(max(dot(mirrored, -_SunDirection), 0.0), 90.0);
  float sky = pow(1.0 - max(mirrored.y, 0.0), 3.0);
  vec3 horizon = mix(_HorizonColor.rgb, _FogColor.rgb, _FogColor.a);
  vec3 sun = sunlight(point, normal);
  vec3 water = mix(_Color.rgb * (skylight(normal) + sun), horizon, sky * 0.6) + sun * shine * 0.5;
  result = vec4(mix(water, horizon, far * far), mix(0.68, 1.0, max(sky, far)));
}
#endif
