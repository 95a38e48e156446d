/*
{ "queue": 2600, "cull": "Off", "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "OneMinusSourceAlpha",
  "properties": { "_MainTex": "White", "_Color": [0.04, 0.07, 0.12, 0.5], "_Alpha": 1, "_Scale": [1, 1, 1, 1] } }
*/
// A soft shadow on the ground below a figure, where _ContactShadowObj2World places it.
#include "Common"

uniform mat4 _ContactShadowObj2World;
uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform float _Alpha;

varying vec2 place;

#ifdef VERTEX
void main() {
  place = uv;
  vec3 point = (_ContactShadowObj2World * vec4(position, 1.0)).xyz;
  gl_Position = toScreen(vec3(point.x, max(point.y, 0.05), point.z));
}
#endif

#ifdef FRAGMENT
void main() {
  float near = 1.0 - smoothstep(0.25, 1.0, length(place * 2.0 - 1.0));
  result = vec4(_Color.rgb, _Color.a * _Alpha * near * texture(_MainTex, place).a);
}
#endif
