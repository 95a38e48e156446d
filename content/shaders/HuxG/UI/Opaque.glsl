/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha", "properties": { "_MainTex": "White" } }
*/
// A texture as it is. Icons are among them, so what is clear in it stays clear.
#include "HuxG/UI/BlendColored"
