// A texture times a color, lit by the world. Included by shaders that differ only in how they blend.
#include "Light"
#include "Stipple"

uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform vec4 _Color;
uniform vec4 _ColorTint;
uniform vec4 _HouseColor;  // the owner's color, in place of `_Color` while _ENABLE_HOUSE_COLOR is on

varying vec3 worldNormal;
varying vec3 point;
varying vec2 place;
varying vec4 tint;
varying float shine;

#ifdef VERTEX
// Returns how far waves push cloth at a distance of `loose` from the hem where it is fastened. Each object is at a
// different point of its waves.
float wave(float loose) {
  vec2 home = vec2(_ObjectToWorld[3].x, _ObjectToWorld[3].z);
  return sin(_Time.x * 4.5 - loose * 1.4 + dot(home, vec2(0.7, 0.9))) * min(loose, 4.0);
}

// The paint of vertices whose alpha is 2.5: one of four colors by the object's position, so that neighbors differ.
vec3 ownPaint() {
  float kind = 4.0 * fract(dot(vec2(_ObjectToWorld[3].x, _ObjectToWorld[3].z), vec2(0.793, 0.902)));
  return kind < 1.0 ? vec3(1.0, 0.59, 0.38) : kind < 2.0 ? vec3(0.42, 0.74, 0.74) : kind < 3.0 ? vec3(1.09, 0.86, 0.5)
                                                                                               : vec3(0.66, 0.8, 0.42);
}

void main() {
  worldNormal = normalToWorld(normal);
  point = toWorld(position);
  float loose = max(color.a - 3.0, 0.0), waving = wave(loose);
  point += vec3(0.0, 0.08, 0.12) * waving;
  place = uv * _MainTex_ST.xy + _MainTex_ST.zw;
#ifdef _ENABLE_HOUSE_COLOR
  tint = vec4(color.rgb * houseColor, _Color.a) * _ColorTint;
#else
  tint = vec4(color.rgb, 1.0) * _Color * _ColorTint;
#endif
  tint.rgb *= 1.0 + 0.06 * waving;
  if (abs(color.a - 2.5) < 0.1) tint.rgb *= ownPaint();
  shine = max(1.0 - color.a, 0.0);
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  stipple(point);
  vec4 surface = texture(_MainTex, place, _TextureLimit) * tint;
  vec3 seen = lit(surface.rgb, point, normalize(worldNormal));
  result = vec4(seen + surface.rgb * shine * _timeOfDay * _EmissiveIntensity, surface.a);
}
#endif
