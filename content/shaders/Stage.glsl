// What only some scenes have. Each costs nothing until its word is on, which the game sees to: SceneHelper has the textures.
#include "Common"

#ifdef FRAGMENT
uniform vec4 _ReflectionTint;  // of the light from all around
uniform sampler2D _ReflectionTex;
uniform float _ReflectionIntensity;
uniform vec4 _ReflectionColor;
uniform float _ReflectionColorLerp;  // how much that color hides the change from one sky to another
uniform sampler2D _StageLightingTex;
uniform vec4 _StageLightingOrigin;
uniform float _StageLightingSize;
uniform sampler2D _CanopyTex;
uniform vec4 _CookieTex_ST;
uniform sampler2D _WorldOverlayTex;
uniform float _WorldOverlayScale;
uniform sampler2D _EnvCUBELightProbe;
uniform sampler2D _EnvironmentGradientTex;
uniform vec4 _EnvironmentGradientTex_ST;

// A picture of the sky shows it as one sees it on one's back: the horizon is the largest circle that fits.
vec3 ofSky(sampler2D picture, vec3 way, float blur) {
  return textureLod(picture, 0.5 + 0.5 * way.xz / (1.0 + abs(way.y)), blur).rgb;
}

// What a mirror shows that way; `usual` where there is nothing to be mirrored.
vec3 reflection(vec3 way, float blur, vec3 usual) {
#ifdef REFLECTIONS
  vec3 seen = mix(ofSky(_ReflectionTex, way, blur), _ReflectionColor.rgb, _ReflectionColorLerp);
  return mix(usual, seen * mix(vec3(1.0), _ReflectionTint.rgb, _ReflectionTint.a), _ReflectionIntensity);
#else
  return usual;
#endif
}

// The color that all light has there.
vec3 stageLight(vec3 point) {
#ifdef STAGE_LIGHTING
  return texture(_StageLightingTex, clamp((point.xz - _StageLightingOrigin.xy) / _StageLightingSize, 0.002, 0.998)).rgb;
#else
  return vec3(1.0);
#endif
}

// What leaves overhead let through: eight of their pictures are as wide as one of the clouds'.
float canopy(vec3 point) {
#ifdef CANOPY
  return texture(_CanopyTex, point.xz * _CookieTex_ST.xy * 8.0).r;
#else
  return 1.0;
#endif
}

// The paint on all that looks up.
vec3 overlay(vec3 point, vec3 normal) {
#ifdef WORLD_OVERLAY
  return mix(vec3(1.0), texture(_WorldOverlayTex, point.xz * _WorldOverlayScale).rgb, max(normal.y, 0.0));
#else
  return vec3(1.0);
#endif
}

// How the light from all around differs by where it comes from, and where it goes.
vec3 environment(vec3 point, vec3 normal) {
  vec3 color = vec3(1.0);
#ifdef LIGHT_PROBE
  color *= 2.0 * ofSky(_EnvCUBELightProbe, normal, 4.0);
#endif
#ifdef ENVIRONMENT_GRADIENT
  color *= texture(_EnvironmentGradientTex, point.xz * _EnvironmentGradientTex_ST.xy + _EnvironmentGradientTex_ST.zw).rgb;
#endif
  return color;
}
#endif
