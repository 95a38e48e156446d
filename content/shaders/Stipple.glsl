// Dissolves a surface in dots: with ENABLE_STIPPLE by StippleTime, with FADES_AWAY by the distance to the camera.
uniform float StippleTime;  // from 0, whole, to 1, gone
uniform float _FadeDistStart;
uniform float _FadeDistEnd;

#if defined(FRAGMENT) && (defined(ENABLE_STIPPLE) || defined(FADES_AWAY))
// Returns when a pixel disappears, from 0 to 1. Each pixel in a block of 4 by 4 has a different time.
float dotTime() {
  vec2 cell = mod(floor(gl_FragCoord.xy), 4.0);
  float fine = mod(cell.x + 2.0 * cell.y, 4.0);
  float coarse = mod(floor(cell.x * 0.5) + 2.0 * floor(cell.y * 0.5), 4.0);
  return (fine * 4.0 + coarse + 0.5) / 16.0;
}
#endif

void stipple(vec3 point) {
#if defined(FRAGMENT) && defined(ENABLE_STIPPLE)
  if (dotTime() < StippleTime) discard;
#endif
#if defined(FRAGMENT) && defined(FADES_AWAY)
  if (dotTime() < smoothstep(_FadeDistStart, _FadeDistEnd, distance(point, _CameraPosition))) discard;
#endif
}
