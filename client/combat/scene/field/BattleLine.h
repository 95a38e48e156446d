#pragma once

#include <vector>

#include "engine/render/LineRenderer.h"
#include "engine/scene/SceneObject.h"

namespace WylCombatSim {
struct SimContextKnob;
}

// A line that shows how far a side may deploy. It glides across the battlefield.
class BattleLine : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> NoDeployArea;  // visible while the side's player drags a unit's card
  engine::Ref<engine::SceneObject> LineObject;

  void SetLinePos(const WylCombatSim::SimContextKnob& knob, int side, float x, float y);

  static void describe(auto& type) { Fields<&BattleLine::NoDeployArea, &BattleLine::LineObject>(type); }

 protected:
  void OnCreate() override;

 private:
  void OnUpdate() override;

  std::vector<engine::Held<engine::Material>> m_materials;
  engine::Vector3 pos{0};
  engine::Ref<engine::TrailRenderer> m_trail;
  float m_lastPosX = 0;
  bool m_lastDir = true;
};
