#pragma once

#include <cstdint>
#include <memory>

#include "client/core/runtime/Action.h"
#include "client/ui/window/Window.h"
#include "engine/core/Math.h"
#include "engine/render/Camera.h"

struct EntityConfig;
namespace WylCombatSim {
struct SimContextKnob;
}

// The cards from which a battle's player deploys units, and his energy. Each player that shows one has his own.
class CombatDeployBar : public Hux::Window {
 public:
  struct DeployInitInfo : Hux::WindowInitInfo {
    std::shared_ptr<WylCombatSim::SimContextKnob> simKnob;
    engine::Ref<engine::Camera> camera;  // of the battlefield
    std::int32_t playerIdx = 0;
  };

  // A card of a player is selected; index -1 and no unit: none.
  static inline Hux::Action<std::int32_t, std::int32_t, const EntityConfig*> OnSetCurrentButtonIndex;
  // The battlefield is touched while a card is selected.
  static inline Hux::Action<std::int32_t, const engine::Vector3&, bool> OnPressDeploy;
  // The tutorial shows which card goes where, or stops.
  static inline Hux::Action<std::int32_t, const engine::Vector3&, bool> OnNUEAnimation;

  static void Open(std::shared_ptr<WylCombatSim::SimContextKnob> simKnob, std::int32_t playerIdx,
                   engine::Ref<engine::Camera> camera);
  static bool Exists(const WylCombatSim::SimContextKnob& simKnob, std::int32_t playerIndex);
  static void CloseExisting(std::int32_t playerIdx);
};
