// Lighting that only some scenes have. Each effect costs nothing until its keyword is on; the game sets the keywords
// for the textures that a scene's SceneHelper has.
#include "Common"

#ifdef FRAGMENT
uniform vec4 _ReflectionTint;  // tint of ambient light; alpha: its strength
uniform sampler2D _ReflectionTex;
uniform float _ReflectionIntensity;
uniform vec4 _ReflectionColor;
uniform float _ReflectionColorLerp;  // how much _ReflectionColor covers the reflection, to hide a change of the sky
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

// Samples a picture of the sky as seen by looking straight up: the horizon is the largest circle that fits.
vec3 ofSky(sampler2D picture, vec3 way, float blur) {
  return textureLod(picture, 0.5 + 0.5 * way.xz / (1.0 + abs(way.y)), blur).rgb;
}

// Returns the reflection in a direction, or `usual` in scenes without reflections.
vec3 reflection(vec3 way, float blur, vec3 usual) {
#ifdef REFLECTIONS
  vec3 seen = mix(ofSky(_ReflectionTex, way, blur), _ReflectionColor.rgb, _ReflectionColorLerp);
  return mix(usual, seen * mix(vec3(1.0), _ReflectionTint.rgb, _ReflectionTint.a), _ReflectionIntensity);
#else
  return usual;
#endif
}

// Returns the color that tints all light at the point.
vec3 stageLight(vec3 point) {
#ifdef STAGE_LIGHTING
  return texture(_StageLightingTex, clamp((point.xz - _StageLightingOrigin.xy) / _StageLightingSize, 0.002, 0.998)).rgb;
#else
  return vec3(1.0);
#endif
}

// Returns how much light passes the leaves overhead. Their texture repeats eight times within that of the clouds.
float canopy(vec3 point) {
#ifdef CANOPY
  return texture(_CanopyTex, point.xz * _CookieTex_ST.xy * 8.0).r;
#else
  return 1.0;
#endif
}

// Returns the color that is painted on surfaces facing up.
vec3 overlay(vec3 point, vec3 normal) {
#ifdef WORLD_OVERLAY
  return mix(vec3(1.0), texture(_WorldOverlayTex, point.xz * _WorldOverlayScale).rgb, max(normal.y, 0.0));
#else
  return vec3(1.0);
#endif
}

// Returns the tint of ambient light by its direction and by the position.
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
