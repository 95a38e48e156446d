// What every shader can use. Space is left-handed: x right, y up, z forward.

// Set for each object, camera and frame.
#ifdef INSTANCED  // many copies of a mesh in one call
#ifdef VERTEX
layout(location = 5) in mat4 _ObjectToWorld;
#endif
#else
uniform mat4 _ObjectToWorld;
#endif
uniform mat4 _WorldToScreen;  // screen coordinates go from -1 to 1
uniform mat4 _ScreenToWorld;
uniform vec3 _CameraPosition;
uniform vec4 _Time;          // x: seconds of game time; the rest is unused
uniform vec3 _SunDirection;  // direction in which the light travels
uniform vec4 _SunColor;      // times its intensity
uniform float _TextureLimit;  // number of the finest mipmap levels that textures in the world skip
uniform vec4 _AmbientSky;    // ambient light from above, from the side and from below
uniform vec4 _AmbientEquator;
uniform vec4 _AmbientGround;

#ifdef VERTEX
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 uv2;
layout(location = 4) in vec4 color;

#ifdef INSTANCED  // the last row of a copy's matrix holds its owner's color
#define houseColor vec3(_ObjectToWorld[0].w, _ObjectToWorld[1].w, _ObjectToWorld[2].w)
#else
#define houseColor _HouseColor.rgb
#endif

vec3 toWorld(vec3 point) { return (_ObjectToWorld * vec4(point, 1.0)).xyz; }
vec4 toScreen(vec3 worldPoint) { return _WorldToScreen * vec4(worldPoint, 1.0); }

// Converts a normal from the object's space to the world. Also correct for stretched objects.
vec3 normalToWorld(vec3 direction) {
  mat3 turn = mat3(_ObjectToWorld);
  vec3 stretch = vec3(dot(turn[0], turn[0]), dot(turn[1], turn[1]), dot(turn[2], turn[2]));
  return normalize(turn * (direction / max(stretch, vec3(1e-12))));
}
#endif

#ifdef FRAGMENT
out vec4 result;
#endif
