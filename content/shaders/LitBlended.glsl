/*
{ "queue": 3000, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_ColorTint": [1, 1, 1, 1], "_HouseColor": [1, 1, 1, 1] } }
*/
#include "LitSurface"
