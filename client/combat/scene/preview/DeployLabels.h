#pragma once

#include <cstdint>

#include "engine/scene/SceneObject.h"
#include "toolkit/sprites/Image.h"

struct EntityConfig;
namespace WylGameplay {
class AssetCache;
}

namespace WylCombatSim {

struct SimContextKnob;

// The name and the level of a unit that is about to be deployed.
struct DeployLabel {
  static engine::SceneObject* Create(const SimContextKnob& knob, engine::SceneObject& target,
                                     const EntityConfig& config, std::int32_t playerIdx,
                                     WylGameplay::AssetCache& assetCache);  // null if there is no HealthBarWindow
};

// A clock that runs until a unit is deployed.
class DeployTimer : public engine::Component {
 public:
  engine::Ref<toolkit::Image> m_wipeTexture, m_clockTexture;

  void StartTimer(float deployTime, float startDelay);  // seconds

  static void describe(auto& type) { Fields<&DeployTimer::m_wipeTexture, &DeployTimer::m_clockTexture>(type); }

 protected:
  void OnCreate() override { ShowClock(false); }

 private:
  void OnUpdate() override;
  void ShowClock(bool show);

  float m_timeElapsed = 0, m_deployTime = 0, m_startDelay = 0;
};

}  // namespace WylCombatSim

// A number that rises and fades: the energy that a unit has cost.
class EnergySpendBehaviour : public engine::Component {
 public:
  void init(int amount);

 private:
  void OnUpdate() override;

  float m_timeout = 1;  // seconds left
};
