/*
{ "queue": 2501, "depthWrite": "Off", "sourceBlend": "Zero", "targetBlend": "SourceColor",
  "stencilTest": "NotEqual", "stencilPass": "Replace", "stencilReference": 1 }
*/
// The shadow of something that moves, flattened onto level ground. The stencil keeps it from darkening any pixel twice.
#include "Light"

varying vec3 point;

#ifdef VERTEX
void main() {
  point = toWorld(position);
  point.xz -= _SunDirection.xz / min(_SunDirection.y, -0.2) * max(point.y, 0.0);
  point.y = 0.05;
  gl_Position = toScreen(point);
}
#endif

#ifdef FRAGMENT
void main() {
  const vec3 kUp = vec3(0.0, 1.0, 0.0);
  vec3 sky = skylight(kUp), sun = sunlight(point, kUp);
  float shade = min((1.0 - _ShadowParams.x) / max(clearWay(point, kUp), 1e-3), 1.0);  // ground may be in shadow already
  result = vec4((sky + sun * shade) / (sky + sun), 1.0);
}
#endif
