// Patterns over wide surfaces. A place has the same patches in every frame; waves move.
#include "Common"

#ifdef FRAGMENT
float random(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }

// Wide patches, each between 0 and 1.
float patches(vec2 at) {
  vec2 cell = floor(at), part = smoothstep(0.0, 1.0, fract(at));
  return mix(mix(random(cell), random(cell + vec2(1.0, 0.0)), part.x),
             mix(random(cell + vec2(0.0, 1.0)), random(cell + vec2(1.0, 1.0)), part.x), part.y);
}

// The slope of one train of waves.
vec2 wave(vec2 at, vec2 direction, float length, float speed) {
  return direction * cos(dot(at, direction) * 6.2832 / length + _Time.x * speed);
}
#endif
