// The pieces of the world map's terrain, solid and wet. In a vertex's color the fourth number is 1 where it is solid,
// 0.5 for water and 0.7 for surf. What lies below the ground is drawn as if painted on it, as the ground has no holes.
#include "Light"
#include "Patterns"

varying vec3 worldNormal;
varying vec3 point;
varying vec4 tint;

#ifdef VERTEX
void main() {
  worldNormal = normalToWorld(normal);
  point = toWorld(position);
  tint = color;
  gl_Position = toScreen(point);
  if (point.y < 0.0) {
    float along = _CameraPosition.y / max(_CameraPosition.y - point.y, 1e-4);
    vec4 onGround = toScreen(mix(_CameraPosition, point, along));
    gl_Position.z = onGround.z / onGround.w * gl_Position.w;
  }
}
#endif

#ifdef FRAGMENT
void main() {
  vec3 normal = normalize(worldNormal);
  if (tint.a > 0.9) {
    result = vec4(lit(tint.rgb, point, normal), 1.0);
    return;
  }
  vec2 slope = wave(point.xz, vec2(0.8, 0.6), 23.0, 0.7) + wave(point.xz, vec2(-0.5, 0.87), 14.3, 0.9) +
               wave(point.xz, vec2(0.98, -0.2), 8.9, 1.3);
  normal = normalize(vec3(-slope.x, 30.0, -slope.y));

  // White crests in rows across the wind, each row broken at other places; some are missing.
  vec2 wind = vec2(dot(point.xz, vec2(0.8, 0.6)), dot(point.xz, vec2(-0.6, 0.8)));
  float row = wind.x * 0.07 + sin(wind.y * 0.21) * 0.13 - _Time.x * 0.05;
  float along = wind.y * 0.043 + floor(row + 0.5) * 0.382;
  float crest = smoothstep(0.445, 0.47, abs(fract(row) - 0.5)) * smoothstep(0.72, 0.8, sin(along * 6.2832));
  crest *= step(0.4, fract(sin(floor(along) * 12.9898 + floor(row + 0.5) * 78.233) * 43758.5453));

  vec3 surface = mix(tint.rgb, vec3(0.75, 0.9, 0.92), 0.24 * crest);
  if (tint.a > 0.6) surface *= 0.93 + 0.07 * sin(_Time.x * 1.3 + (point.x + point.z) * 0.35);
  vec3 mirrored = reflect(normalize(point - _CameraPosition), normal);
  float shine = pow(max(dot(mirrored, -_SunDirection), 0.0), 60.0) * 0.4;
  result = vec4(lit(surface, point, normal) + sunlight(point, normal) * shine, 1.0);
}
#endif
