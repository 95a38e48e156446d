/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off",
  "properties": { "_TexM": "White", "_Tex0": "White", "_Tex1": "White", "_Tex2": "White", "_Tex3": "White", "_Tex4": "White", "_Tex5": "White" } }
*/
// One hex of ground, blended with its neighbors, whose textures are listed clockwise from the north-west. Where two or
// three hexes meet, all have the same weight, so that no seam shows.
#include "WholeTarget"

uniform sampler2D _TexM, _Tex0, _Tex1, _Tex2, _Tex3, _Tex4, _Tex5;

#ifdef FRAGMENT
// Returns the neighbor's color times its weight, and the weight. The hex itself has a weight of 1. The neighbor reaches
// that at 0.9 of the way to the border, because the atlas cuts off the rest.
vec4 neighbor(sampler2D ground, vec2 direction) {
  vec2 fromMiddle = (place - 0.5) * vec2(2.0, 2.309401);
  float weight = smoothstep(0.3, 0.9, dot(fromMiddle, direction));
  return vec4(texture(ground, place).rgb * weight, weight);
}

void main() {
  vec4 sum = vec4(texture(_TexM, place).rgb, 1.0) + neighbor(_Tex0, vec2(-0.5, 0.866025)) + neighbor(_Tex1, vec2(0.5, 0.866025)) +
             neighbor(_Tex2, vec2(1.0, 0.0)) + neighbor(_Tex3, vec2(0.5, -0.866025)) + neighbor(_Tex4, vec2(-0.5, -0.866025)) +
             neighbor(_Tex5, vec2(-1.0, 0.0));
  result = vec4(sum.rgb / sum.a, 1.0);
}
#endif
