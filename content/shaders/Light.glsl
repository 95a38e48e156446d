// The light of the world by the time of day, for what stands in a scene. A shader gives each pixel its color, its place
// and its normal to `lit`. In scenes that set no time of day, all inputs below are 0 and change nothing.
#include "Common"

uniform float _timeOfDay;      // from 0, day, to 1, night
uniform vec4 _ReflectionTint;  // of the light from all around
uniform float _VerticalLightBoostMultiplier;
uniform float _EmissiveIntensity;
uniform float _VFXTime;

uniform sampler2D _CookieTex;  // the shadows of clouds
uniform vec4 _CookieTex_ST;
uniform float _CookieScroll;
uniform float _CookieWindMultiplier;

uniform sampler2D _ShadowMap;  // how far away from the sun it is light
uniform mat4 _WorldToShadow;
uniform vec4 _ShadowParams;  // how dark shadows are, and the size of the map's pixels in the world and on the map

uniform vec4 _RimWrapParams;  // how much sun gets around corners, and the strength of the rim light
uniform vec4 _RimColor;
uniform vec4 _RimUpDir;
uniform float _RimLerpHeight;
uniform float _RimNormalLift;
uniform float _RimFresnelMin;
uniform float _RimFresnelMax;
uniform float _RimFresnelExp;

uniform vec4 _FogColor;
uniform float _FogHeightStart;
uniform float _FogHeightEnd;
uniform float _FogHeightExponent;
uniform float _FogDepthNear;
uniform float _FogDepthFar;
uniform float _FogDepthExponent;

uniform sampler2D _DynamicDecalTexture;  // what glows on the ground
uniform vec4 _DynamicDecalCoords;        // where on the ground it lies, and its size

#ifdef FRAGMENT
// Where `at` lies between two values: 0 at the first, 1 at the second.
float between(float first, float second, float at, float exponent) {
  float way = second - first;
  float share = clamp((at - first) / (abs(way) > 1e-4 ? way : 1e-4), 0.0, 1.0);
  return pow(max(share, 1e-4), exponent);
}

// While day and night meet, the sun is low and red, and so is the haze.
float lowSun() { return 4.0 * _timeOfDay * (1.0 - _timeOfDay); }

float clouds(vec3 point) {
  vec2 wind = vec2(1.0, 0.6) * _VFXTime * _CookieScroll * (1.0 + _CookieWindMultiplier);
  return texture(_CookieTex, point.xz * _CookieTex_ST.xy + _CookieTex_ST.zw + wind).r;
}

float isClear(vec2 place, float depth) {
  vec3 steps = texture(_ShadowMap, place).rgb;
  return step(depth, dot(steps, vec3(1.0, 1.0 / 255.0, 1.0 / 65025.0)));
}

// 1: nothing stands between the sun and the point. Between the pixels of the map, shadows fade.
float clearWay(vec3 point, vec3 normal) {
  if (_ShadowParams.x <= 0.0) return 1.0;
  vec3 at = (_WorldToShadow * vec4(point + normal * _ShadowParams.y * 1.5, 1.0)).xyz * 0.5 + 0.5;
  float pixel = _ShadowParams.z, depth = at.z - 0.0005;
  vec2 cell = at.xy / pixel - 0.5, part = fract(cell), first = (floor(cell) + 0.5) * pixel;
  vec2 next = first + pixel;
  float clear = mix(mix(isClear(first, depth), isClear(vec2(next.x, first.y), depth), part.x),
                    mix(isClear(vec2(first.x, next.y), depth), isClear(next, depth), part.x), part.y);
  vec2 edge = smoothstep(0.8, 1.0, abs(at.xy * 2.0 - 1.0));
  return mix(1.0, max(clear, max(edge.x, edge.y)), _ShadowParams.x);
}

vec3 sunlight(vec3 point, vec3 normal) {
  float direct = max(dot(normal, -_SunDirection), 0.0);
  if (direct > 0.0) direct *= clearWay(point, normal);
  float share = mix(_RimWrapParams.x, 1.0, direct);
  share *= mix(1.0, _VerticalLightBoostMultiplier, max(normal.y, 0.0) * _ReflectionTint.a);
#ifndef TIER_3_OPTIMIZATIONS
  share *= clouds(point);
#endif
  return _SunColor.rgb * mix(vec3(1.0), vec3(1.8, 1.05, 0.6), lowSun()) * share;
}

vec3 ambient(vec3 normal) {
  return mix(_AmbientEquator.rgb, normal.y > 0.0 ? _AmbientSky.rgb : _AmbientGround.rgb, abs(normal.y));
}

vec3 skylight(vec3 normal) {
  return ambient(normal) * mix(vec3(1.0), _ReflectionTint.rgb, _ReflectionTint.a) * mix(vec3(1.0), vec3(1.15, 0.98, 1.0), lowSun());
}

// A bright edge on what the camera sees from the side. From as high as the map is seen, there are no edges.
vec3 rimLight(vec3 point, vec3 normal) {
#if defined(USE_NEW_WORLD_LIGHT_MODEL) || defined(TIER_2_OPTIMIZATIONS) || defined(TIER_3_OPTIMIZATIONS)
  return vec3(0.0);
#else
  vec3 lifted = normalize(normal + _RimUpDir.xyz * _RimNormalLift);
  float turned = 1.0 - max(dot(lifted, normalize(_CameraPosition - point)), 0.0);
  float edge = between(_RimFresnelMin, _RimFresnelMax, turned, _RimFresnelExp);
  float up = 0.5 + 0.5 * dot(normal, _RimUpDir.xyz);
  return _RimColor.rgb * edge * up * between(0.0, _RimLerpHeight, point.y, 1.0) * _RimWrapParams.y;
#endif
}

vec3 fogColor() { return _FogColor.rgb * mix(vec3(1.0), vec3(1.75, 1.0, 0.72), lowSun()); }

vec3 inFog(vec3 color, vec3 point) {
  float far = between(_FogDepthNear, _FogDepthFar, distance(point, _CameraPosition), _FogDepthExponent);
  float low = between(_FogHeightStart, _FogHeightEnd, point.y, _FogHeightExponent);
  return mix(color, fogColor(), (1.0 - (1.0 - far) * (1.0 - low)) * _FogColor.a);
}

vec3 groundMarks(vec3 point, vec3 normal) {
  vec2 size = _DynamicDecalCoords.zw;
  if (size.x <= 0.0 || normal.y < 0.5) return vec3(0.0);
  vec2 place = (point.xz - _DynamicDecalCoords.xy) / max(size.x, size.y);  // the picture's longer side is full
  return texture(_DynamicDecalTexture, clamp(place, 0.0, 1.0)).rgb;
}

// Bright colors keep their shades: instead of being cut off at 1 they come near to it.
vec3 soften(vec3 color) {
  const float kFrom = 0.75;
  vec3 above = max(color - kFrom, 0.0) / (1.0 - kFrom);
  return min(color, kFrom) + (1.0 - kFrom) * (1.0 - exp(-above));
}

// Cameras without perspective show models among widgets, where there is neither night nor fog.
bool isAmongWidgets() {
  return vec3(_WorldToScreen[0].w, _WorldToScreen[1].w, _WorldToScreen[2].w) == vec3(0.0);
}

vec3 lit(vec3 surface, vec3 point, vec3 normal) {
  if (isAmongWidgets()) return surface * (ambient(normal) + _SunColor.rgb * max(dot(normal, -_SunDirection), 0.0));
  vec3 light = skylight(normal) + sunlight(point, normal) + rimLight(point, normal) + groundMarks(point, normal);
  return inFog(soften(surface * light), point);
}
#endif
