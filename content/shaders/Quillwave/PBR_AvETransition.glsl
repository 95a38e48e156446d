/*
{ "queue": 2950, "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1],
                  "_Mist": [0.66, 0.76, 0.81, 0.62] },
  "passes": [{ "sourceBlend": "Zero", "targetBlend": "One" }, { "depthWrite": "Off" }] }
*/
// What appears out of the mist: its color's alpha says how much of it is there. The first pass finds out what is in
// front, so that nobody sees into it.
#include "InMist"
