/*
{ "queue": 3000, "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1] } }
*/
#include "Flat"
