#pragma once

#include <memory>

#include "client/world/input/InputListening.h"
#include "engine/render/Camera.h"

namespace WylCombatSim {
struct SimContextKnob;
}

// Component on the root of a battle's scene. Opens the battle's windows, and turns taps into positions on the ground.
class CombatUIManager : public engine::Component, public InputListening {
 public:
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;

  static const Vector3 INVALID_POS;
  static inline const engine::Plane UpPlane{{0, 1, 0}, 0};  // the ground

  engine::LayerMask m_groundMask;

  void Initialize(std::shared_ptr<WylCombatSim::SimContextKnob> knob);
  Vector3 GetGroundPos(Vector2 screenPoint) const;  // INVALID_POS where there is no ground
  void OnTap(Vector2 screenPoint) { Handle(screenPoint, /*tap=*/true); }
  void OnPress(Vector2 screenPoint) { Handle(screenPoint, /*tap=*/false); }

  static void describe(auto& type) { Fields<&CombatUIManager::m_groundMask>(type); }

 protected:
  void OnDestroy() override { StopListening(); }

 private:
  void Handle(Vector2 screenPoint, bool tap);

  std::shared_ptr<WylCombatSim::SimContextKnob> m_simKnob;
  engine::Ref<engine::Camera> m_gameCamera;
};
