/*
{ "properties": { "_Moves": 1 } }
*/
// Land and water of the world map's terrain. The alpha of a vertex color is 1 for land, 0.5 for water and 0.7 for surf.
// What is below the ground is drawn as if painted on it, because the ground has no holes.
#include "Light"
#include "Patterns"

uniform sampler2D _WaterNoiseTex;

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
// Software renderers execute both sides of each branch, so the lighting, which costs most, comes after the branches.
void main() {
  vec3 normal = normalize(worldNormal), surface = tint.rgb;
  float shine = 0.0;
  if (tint.a <= 0.9) {
    vec2 slope = wave(point.xz, vec2(0.8, 0.6), 23.0, 0.7) + wave(point.xz, vec2(-0.5, 0.87), 14.3, 0.9);
    normal = normalize(vec3(-slope.x, 24.0, -slope.y));

    // Wide patches of darker and lighter water, with crests on the lighter ones: crisp in front, soft behind.
    float wide = texture(_WaterNoiseTex, point.xz * 0.0042 + _Time.x * vec2(0.002, 0.0012)).r;
    float fine = texture(_WaterNoiseTex, point.xz * 0.017 - _Time.x * vec2(0.003, 0.005)).r;
    float crest = smoothstep(0.61, 0.62, fine) * smoothstep(0.7, 0.62, fine) * smoothstep(0.55, 0.68, wide);
    surface = mix(tint.rgb * (0.88 + 0.22 * wide), vec3(0.75, 0.9, 0.92), 0.2 * crest);
    if (tint.a > 0.6) surface = mix(tint.rgb, vec3(1.0), 0.35 * smoothstep(0.45, 0.7, fine + 0.12 * sin(_Time.x * 0.9 + wide * 20.0)));
    vec3 mirrored = reflect(normalize(point - _CameraPosition), normal);
    shine = pow(max(dot(mirrored, -_SunDirection), 0.0), 60.0) * 0.4;
  }
  vec3 sun = sunlight(point, normal);
  result = vec4(litBy(sun, surface, point, normal) + sun * shine, 1.0);
}
#endif
