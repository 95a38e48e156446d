// Lets a surface dissolve in dots, while that keyword is on.
uniform float StippleTime;  // how much is gone

#if defined(FRAGMENT) && defined(ENABLE_STIPPLE)
// Each of sixteen neighbors on the screen goes at another time.
float dotTime() {
  vec2 cell = mod(floor(gl_FragCoord.xy), 4.0);
  float fine = mod(cell.x + 2.0 * cell.y, 4.0);
  float coarse = mod(floor(cell.x * 0.5) + 2.0 * floor(cell.y * 0.5), 4.0);
  return (fine * 4.0 + coarse + 0.5) / 16.0;
}
#endif

void stipple() {
#if defined(FRAGMENT) && defined(ENABLE_STIPPLE)
  if (dotTime() < StippleTime) discard;
#endif
}
