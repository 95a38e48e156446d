/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1],
                  "_StreakVector": [0, 0, 0, 0] } }
*/
// As Quillwave/PBR, while it rushes along: what looks back is pulled out along `_StreakVector`, the way of the last frames.
#include "Light"

uniform vec4 _StreakVector;

#ifdef VERTEX
vec3 streaked(vec3 place) {
  const float kFrames = 6.0;  // that are seen at once
  float way = length(_StreakVector.xyz);
  float back = way > 1e-5 ? max(dot(normalToWorld(normal), _StreakVector.xyz / way), 0.0) : 0.0;
  return place + _StreakVector.xyz * back * kFrames;
}
#define toWorld(place) streaked(toWorld(place))
#endif
#include "LitSurface"
