/*
{ "queue": 2950, "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1],
                  "_Mist": [0.66, 0.76, 0.81, 0.62] },
  "passes": [{ "sourceBlend": "Zero", "targetBlend": "One" }, { "depthWrite": "Off" }] }
*/
// Something that appears out of the mist; the alpha of its color says how much of it is visible. The first pass writes
// only depth, so that its inside does not show through.
#include "InMist"
