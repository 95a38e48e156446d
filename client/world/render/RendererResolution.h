#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Material.h"

// Belongs on a camera. Renders at a lower resolution if the device's profile asks for it, and even lower while the
// camera moves fast and frames take long; then scales the image up to the screen. Widgets have their own cameras and
// stay sharp. Also keeps the near clip plane as far away as the camera's height allows.
class RendererResolution : public engine::Component {
 public:
  enum class EFrameRate { vSync0, vSync1, vSync2, undefined };

  static RendererResolution* Instance();
  static void Initialize();  // finds the shader
  void Init(engine::Camera* camera);

  static void BlitToNative(engine::RenderTexture& source, const engine::Material* material, int pass);
  // Shrinks the camera's viewport around its center, without distorting the image.
  static void AdjustForAsymetritScale(engine::Camera& camera, float ResolutionScale, float ResolutionScale_vertical);

  float factor_horizontal = 1;  // resolution until there is a profile
  float factor_vertical = 1;
  float factor_downres = 0.907f;  // strength of the reduction while the camera moves
  bool bEnableAsymetrialScaling = false;
  EFrameRate m_FrameSync = EFrameRate::undefined;
  engine::Vector2 final_lowres{1, 1};  // current scale
  float debugScale = 1;                // factor on the resolution, for developers

  static void describe(auto& type) {
    using Self = RendererResolution;
    Fields<&Self::factor_horizontal, &Self::factor_vertical, &Self::factor_downres, &Self::bEnableAsymetrialScaling,
           &Self::m_FrameSync>(type);
  }

 protected:
  void OnCreate() override;
  void OnPreCull() override;
  void OnPostRender() override;
  void OnDestroy() override;

 private:
  float BaseScale() const;
  bool IsReduced() const { return final_lowres.x < 1 || final_lowres.y < 1; }
  void ApplyFrameSync() const;
  void SetNearClip() const;
  void Rescale();

  engine::Ref<engine::Camera> m_sourceCamera;
  engine::Held<engine::RenderTexture> m_mainRT;
  engine::Vector3 lastPos{0};
};
