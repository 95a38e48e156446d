// The pieces of the world map's terrain, solid and wet. In a vertex's color the fourth number is 1 where it is solid,
// 0.5 for water and 0.7 for surf. What lies below the ground is drawn as if painted on it, as the ground has no holes.
#include "Common"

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
// The slope of one train of waves.
vec2 wave(vec2 direction, float length, float speed) {
  return direction * cos(dot(point.xz, direction) * 6.2832 / length + _Time.x * speed);
}

void main() {
  vec3 normal = normalize(worldNormal);
  vec3 surface = tint.rgb;
  float shine = 0.0;
  if (tint.a < 0.9) {
    vec2 slope = wave(vec2(0.8, 0.6), 9.0, 1.1) + wave(vec2(-0.5, 0.87), 6.1, 1.4) + wave(vec2(0.98, -0.2), 4.3, 1.9);
    normal = normalize(vec3(-slope.x, 16.0, -slope.y));
    vec3 mirrored = reflect(normalize(point - _CameraPosition), normal);
    shine = pow(max(dot(mirrored, -_SunDirection), 0.0), 60.0) * 0.4;
    surface *= 1.0 + 0.03 * (slope.x + slope.y);
    if (tint.a > 0.6) surface *= 0.93 + 0.07 * sin(_Time.x * 1.3 + (point.x + point.z) * 0.35);
  }
  result = vec4(surface * sunAndSky(normal) + _SunColor.rgb * shine, 1.0);
}
#endif
