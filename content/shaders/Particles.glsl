/*
{ "queue": 3000, "cull": "Off", "depthWrite": "Off", "sourceBlend": "SourceAlpha", "targetBlend": "_TargetBlend",
  "stencilTest": "_StencilTest",
  "properties": { "_MainTex": "White", "_Color": [1, 1, 1, 1], "_TargetBlend": 10,
                  "_StencilTest": 8, "_StencilReference": 1 } }
*/
// Squares and ribbons that face the camera. `uv2` is a corner's offset from `position`. A ribbon has its direction in
// place of the normal, and its corners on either side. _TargetBlend: 1 adds, 10 covers. _StencilTest: 8 draws
// everywhere, 3 only within a StencilQuad.
#include "Common"

uniform sampler2D _MainTex;
uniform vec4 _Color;

varying vec2 place;
varying vec4 tint;

#ifdef VERTEX
vec3 unproject(vec2 screenPoint) {
  vec4 point = _ScreenToWorld * vec4(screenPoint, 0.0, 1.0);
  return point.xyz / point.w;
}

void main() {
  place = uv;
  tint = color * _Color;
  vec3 center = toWorld(position);
  vec3 origin = unproject(vec2(0.0));
  vec3 right = normalize(unproject(vec2(0.1, 0.0)) - origin);
  vec3 up = normalize(unproject(vec2(0.0, 0.1)) - origin);
  float scale = length(_ObjectToWorld[0].xyz);
  vec3 corner = right * uv2.x + up * uv2.y;
  if (dot(normal, normal) > 0.0) {
    vec3 side = cross(mat3(_ObjectToWorld) * normal, cross(right, up));
    corner = side / max(length(side), 1e-6) * uv2.y;
  }
  gl_Position = toScreen(center + corner * scale);
}
#endif

#ifdef FRAGMENT
void main() { result = texture(_MainTex, place, _TextureLimit) * tint; }
#endif
