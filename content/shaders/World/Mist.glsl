/*
{ "properties": { "_Color": [0.86, 0.92, 0.94, 1], "_Deep": [0.42, 0.6, 0.68, 1], "_Moves": 1 } }
*/
// A sea of mist, seen from above. Slow swells roll over it, each a step of paint lighter than the one below.
#include "Light"
#include "Patterns"

uniform vec4 _Color;
uniform vec4 _Deep;

varying vec3 point;

#ifdef VERTEX
void main() {
  point = toWorld(position);
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  vec2 drift = _Time.x * vec2(2.2, 0.9);
  float height = patches((point.xz + drift) / 190.0) * 0.55 + patches((point.xz - drift * 0.6) / 83.0 + 9.0) * 0.3 +
                 patches((point.xz + drift * 1.7) / 37.0 + 40.0) * 0.15;
  float steps = height * 9.0, edge = fract(steps);
  float tone = (floor(steps) + smoothstep(0.82, 1.0, edge)) / 9.0;
  vec3 surface = mix(_Deep.rgb, _Color.rgb, smoothstep(0.25, 0.75, tone));
  vec3 light = skylight(vec3(0.0, 1.0, 0.0)) + _SunColor.rgb * 0.55;  // it throws back what falls into it; no shadow lies on it
  result = vec4(inFog(soften(surface * light), point), 1.0);
}
#endif
