/*
{ "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1],
                  "_StreakVector": [0, 0, 0, 0] } }
*/
// Quillwave/PBR for something that rushes along: its rear is stretched along `_StreakVector`, which points back along
// the movement of the last frames.
#include "Light"

uniform vec4 _StreakVector;

#ifdef VERTEX
vec3 streaked(vec3 place) {
  const float kFrames = 4.0, kMiddle = 0.5;  // length of the streak in frames; distance behind the center at half of it
  float way = length(_StreakVector.xyz);
  float behind = way > 1e-5 ? max(dot(place - _ObjectToWorld[3].xyz, _StreakVector.xyz / way), 0.0) : 0.0;
  return place + _StreakVector.xyz * kFrames * behind / (behind + kMiddle);
}
#define toWorld(place) streaked(toWorld(place))
#endif
#include "LitSurface"
