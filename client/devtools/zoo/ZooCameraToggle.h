#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/SettingsRows.h"
#include "engine/core/Math.h"
#include "engine/render/Camera.h"

class CombatCameraIntroOutroManager;
class GroundCameraDirector;

// How far a finger that has come to rest must go to drag the viewer's camera again, squared, in pixels.
inline constexpr float kZooDragSqrThreshold = 800;

// Shows what stands in the viewer as the cameras of battles, the map and the town see it, or as it was found: one after
// another, by the table ZooCameraConfig.
class ZooCameraToggle : public engine::Component {
 public:
  using Vector3 = engine::Vector3;

  static inline Hux::Action<const std::optional<std::string>&> OnSetCamera;  // to that one; none: as it was found

  void Init();  // once; a second call does nothing
  void InitializeCameraToggle(engine::Camera* camera);
  void OnClick();             // to the next one
  int GetCurrentIx() const;  // -1: as it was found
  void SetCameraToConfig(const ZooCameraConfig& config);
  void SetCameraToConfig();
  void PingText(const std::string& text);  // for two seconds
  static Vector3 vecFromStringArray(const std::vector<std::string>& numbers);  // throws without three numbers

  static void describe(auto& type) { type.method("CycleCamera", &ZooCameraToggle::OnClick); }

 protected:
  void OnDestroy() override;

 private:
  struct Area {
    engine::Vector2 center, min, max;
  };
  static Area AreaOf(const ZooCameraConfig& config);
  ZooCameraConfig DescribeView() const;
  bool TakeSettings(const ZooCameraConfig& config, const Area& area);  // false: it is placed by hand
  void PlaceByHand(const ZooCameraConfig& config, const Area& area);
  void HandleSetCamera(const std::optional<std::string>& id);

  std::vector<std::string> m_cameraConfigs;
  engine::Ref<engine::Camera> m_GameCamera;
  ZooCameraConfig m_originalView;
  engine::Ref<GroundCameraDirector> m_cameraDirector;
  engine::Ref<engine::SceneObject> m_label;
  int m_CameraIndex = 0;
  engine::Ref<CombatCameraIntroOutroManager> m_introOutroManager;
};
