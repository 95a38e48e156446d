#pragma once

#include <memory>
#include <string_view>

#include "client/world/camera/GroundCameraDirector.h"

namespace WylCombatSim {
struct SimContextKnob;
}

// Places the camera over a battlefield as the map's settings say, on the local player's side. There is one instance at
// a time.
class CameraToggle : public engine::Component {
 public:
  using Knob = WylCombatSim::SimContextKnob;

  static CameraToggle* Instance();  // null if there is none
  const std::shared_ptr<Knob>& SimKnob() const { return m_simKnob; }

  bool IsZooScene = false;  // a scene without a battle

  void InitializeCameraToggle(std::shared_ptr<Knob> simKnob);
  void HandleLogicInitDone(bool animate);  // called when the battle is about to appear; `animate`: the camera flies in
  void SetupInverseView(const std::shared_ptr<Knob>& simKnob);
  void SetCameraToConfig(bool animate);

  static std::string_view GetCameraConfigName(std::string_view mapName);
  static bool shouldRotate(bool invert, const engine::SceneObject& transform);
  // Turns the camera to the local player's side, for a battle that reuses the loaded scene. `invert`: the battle is
  // seen from the other side.
  static void updateNow(bool invert);

  static void describe(auto& type) { Fields<&CameraToggle::IsZooScene>(type); }

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void SetElasticBorder(const GroundCameraConfig& config);
  void SetFieldOfView();
  void SetAllowedArea(const GroundCameraConfig& config);
  void FlyIn();

  std::shared_ptr<Knob> m_simKnob;
  engine::Ref<engine::Camera> m_GameCamera;
  engine::Ref<GroundCameraDirector> m_cameraDirector;
  float m_wideFieldOfView = 0;    // field of view on screens of 16:9 or wider
  bool m_invertedSwivel = false;  // the battle is seen from the other side
};
