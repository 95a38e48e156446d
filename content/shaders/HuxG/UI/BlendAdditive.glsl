/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "depthTest": "LessEqual",
  "sourceBlend": "SourceAlpha", "targetBlend": "One", "properties": { "_MainTex": "White" } }
*/
#include "HuxG/UI/BlendColored"
