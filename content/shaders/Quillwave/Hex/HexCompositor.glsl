/*
{ "cull": "Off", "depthTest": "Off", "depthWrite": "Off",
  "properties": { "_TexM": "White", "_Tex0": "White", "_Tex1": "White", "_Tex2": "White", "_Tex3": "White", "_Tex4": "White", "_Tex5": "White" } }
*/
// One hex of ground, which blends with its neighbors, clockwise from the north-west. At an edge both have an equal share, so
// that hexes beside each other join without a seam.
#include "Common"

uniform sampler2D _TexM, _Tex0, _Tex1, _Tex2, _Tex3, _Tex4, _Tex5;

varying vec2 place;

#ifdef VERTEX
void main() {
  place = uv;
  gl_Position = vec4(position.xy, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
// How much of a neighbor is seen: its direction, in shares of the way from the middle to the edge.
vec4 blend(sampler2D neighbor, vec2 direction) {
  vec2 fromMiddle = (place - 0.5) * vec2(2.0, 2.309401);
  return vec4(texture(neighbor, place).rgb, 0.5 * smoothstep(0.4, 1.0, dot(fromMiddle, direction)));
}

void main() {
  vec4 parts[6] = vec4[6](blend(_Tex0, vec2(-0.5, 0.866025)), blend(_Tex1, vec2(0.5, 0.866025)), blend(_Tex2, vec2(1.0, 0.0)),
                          blend(_Tex3, vec2(0.5, -0.866025)), blend(_Tex4, vec2(-0.5, -0.866025)), blend(_Tex5, vec2(-1.0, 0.0)));
  vec4 sum = vec4(0.0);
  for (int i = 0; i < 6; ++i) sum += vec4(parts[i].rgb * parts[i].a, parts[i].a);
  result = vec4(texture(_TexM, place).rgb * max(1.0 - sum.a, 0.0) + sum.rgb / max(sum.a, 1.0), 1.0);
}
#endif
