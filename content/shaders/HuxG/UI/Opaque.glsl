/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha", "properties": { "_MainTex": "White" } }
*/
// A texture as it is. Its transparent parts stay transparent, because icons use this shader, too.
#include "HuxG/UI/BlendColored"
