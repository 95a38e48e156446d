/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off",
  "properties": { "_TexM": "White", "_Tex0": "White", "_Tex1": "White", "_Tex2": "White", "_Tex3": "White", "_Tex4": "White", "_Tex5": "White" } }
*/
// One hex of ground, which blends with its neighbors, clockwise from the north-west. Where two or three meet, all
// have an equal share, so that they join without a seam.
#include "WholeTarget"

uniform sampler2D _TexM, _Tex0, _Tex1, _Tex2, _Tex3, _Tex4, _Tex5;

#ifdef FRAGMENT
// A neighbor's color, and how much it counts beside the middle's 1: as much at their edge, which is seen a little further in.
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
