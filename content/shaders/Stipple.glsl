// Lets a surface dissolve in dots: while ENABLE_STIPPLE is on, with the time; with FADES_AWAY, far from the camera.
uniform float StippleTime;  // how much is gone
uniform float _FadeDistStart;
uniform float _FadeDistEnd;

#if defined(FRAGMENT) && (defined(ENABLE_STIPPLE) || defined(FADES_AWAY))
// Each of sixteen neighbors on the screen goes at another time.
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
