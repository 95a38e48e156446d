#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/SettingsRows.h"
#include "engine/core/Math.h"
#include "engine/render/Camera.h"

class CombatCameraIntroOutroManager;
class GroundCameraDirector;

// Squared distance, in pixels, that a resting finger must move before it drags the viewer's camera again.
inline constexpr float kZooDragSqrThreshold = 800;

// Switches the viewer's camera between the original view and the views in the table ZooCameraConfig, such as the
// camera's views of battles, the map and the town.
class ZooCameraToggle : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  // Call this to switch to a view by its id, or to the original view if there is no id.
  static inline Hux::Action<const std::optional<std::string>&> OnSetCamera;

  void Init();  // only the first call has an effect
  void InitializeCameraToggle(engine::Camera* camera);
  void OnClick();            // switches to the next view
  int GetCurrentIx() const;  // -1: the original view
  void SetCameraToConfig(const ZooCameraConfig& config);
  void SetCameraToConfig();
  void PingText(const std::string& text);                                      // shows the text for two seconds
  static Vector3 vecFromStringArray(const std::vector<std::string>& numbers);  // throws unless there are three numbers

  static void describe(auto& type) { type.method("CycleCamera", &ZooCameraToggle::OnClick); }

 protected:
  void OnDestroy() override;

 private:
  struct Area {
    engine::Vector2 center, min, max;
  };
  static Area AreaOf(const ZooCameraConfig& config);
  ZooCameraConfig DescribeView() const;
  // Uses the camera settings that the view refers to. Returns false if it refers to none; then call ApplyOwnSettings.
  bool ApplyNamedSettings(const ZooCameraConfig& config, const Area& area);
  void ApplyOwnSettings(const ZooCameraConfig& config, const Area& area);
  void HandleSetCamera(const std::optional<std::string>& id);

  std::vector<std::string> m_cameraConfigs;
  engine::Ref<engine::Camera> m_GameCamera;
  ZooCameraConfig m_originalView;
  engine::Ref<GroundCameraDirector> m_cameraDirector;
  engine::Ref<engine::SceneObject> m_label;
  int m_CameraIndex = 0;
  engine::Ref<CombatCameraIntroOutroManager> m_introOutroManager;
};
