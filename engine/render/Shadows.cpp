#include "engine/render/Shadows.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>

#include "engine/render/Counts.h"
#include "engine/render/DirectionalLight.h"
#include "engine/render/DrawList.h"
#include "engine/render/Globals.h"
#include "engine/render/PassState.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/SceneObject.h"

namespace engine::render {
namespace {

constexpr int kPixels = 2048;         // across the picture that the sun sees
constexpr float kCastersAbove = 100;  // how far towards the sun things still throw their shadows into it

struct SunView {
  SunView() { picture->SetFilter(Texture::Filter::Point); }  // the bytes of a distance have no middle

  Camera camera;  // on no object
  Held<RenderTexture> picture = MakeAsset<RenderTexture>(kPixels, kPixels, 24);
  Held<Material> caster = MakeAsset<Material>(Shader::Find("ShadowCaster"));
  DrawList casters{caster};
};

struct Ball {
  Vector3 center;
  float radius;
};

// Around all that the camera sees up to that distance: the tip of its view and the four far corners.
Ball Around(const Camera& camera, float distance) {
  const float up = std::tan(glm::radians(camera.fieldOfView) / 2);
  const float aside = up * up * (1 + camera.Aspect() * camera.Aspect());
  const float ahead = aside < 1 ? distance * (1 + aside) / 2 : distance;
  const float radius = aside < 1 ? ahead : distance * std::sqrt(aside);
  return {Vector3(glm::inverse(camera.WorldToCamera()) * Vector4(0, 0, ahead, 1)), radius};
}

// It moves by whole pixels, or the edges of shadows would crawl along with the camera.
void Aim(Camera& camera, const Quaternion& sun, const Ball& ball, float pixel) {
  const Matrix toSun = glm::inverse(Compose(Vector3(0), sun, Vector3(1)));
  const Vector3 center(toSun * Vector4(ball.center, 1));
  const float x = std::floor(center.x / pixel) * pixel, y = std::floor(center.y / pixel) * pixel, r = ball.radius;
  camera.SetWorldToCamera(toSun);
  camera.SetProjection(glm::ortho(x - r, x + r, y - r, y + r, center.z - r - kCastersAbove, center.z + r));
}

}  // namespace

void DrawShadows(const Camera& camera) {
  static const int map = Property("_ShadowMap").Id(), toMap = Property("_WorldToShadow").Id(),
                   params = Property("_ShadowParams").Id(), toScreen = Property("_WorldToScreen").Id();
  const DirectionalLight* sun = DirectionalLight::Sun();
  const QualitySettings& quality = QualitySettings::Instance();
  const bool hasShadows = gl::HasDevice() && !camera.isOrthographic && sun &&
                          sun->shadows != DirectionalLight::Shadows::None &&
                          quality.shadows != QualitySettings::Shadows::Off && quality.shadowDistance > 0;
  Globals().SetVector(params, Vector4(0));
  if (!hasShadows) return;

  static auto& view = *new SunView;  // never destroyed: it holds assets
  const Ball ball = Around(camera, std::min(camera.farClip, quality.shadowDistance));
  const float pixel = 2 * ball.radius / kPixels;
  Aim(view.camera, sun->Owner().Rotation(), ball, pixel);
  view.camera.cullingMask = camera.cullingMask;

  RenderTexture::SetActive(view.picture.Get());
  if (!RenderTexture::BindActiveToDraw()) return;
  glViewport(0, 0, kPixels, kPixels);
  PassState::ApplyUsual();
  glClearColor(1, 1, 1, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  const Matrix worldToMap = view.camera.Projection() * view.camera.WorldToCamera();
  Globals().SetMatrix(toScreen, worldToMap);
  view.casters.Collect(view.camera);
  view.casters.Draw();
  counted.casters += view.casters.Count();
  counted.pixels += kPixels * kPixels;

  Globals().SetTexture(map, view.picture);
  Globals().SetMatrix(toMap, worldToMap);
  Globals().SetVector(params, {sun->shadowStrength, pixel, 1.0f / kPixels, 0});
}

}  // namespace engine::render
