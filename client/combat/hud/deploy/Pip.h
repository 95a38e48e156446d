#pragma once

#include <cstdint>

#include "engine/scene/Component.h"
#include "toolkit/core/Widget.h"

namespace WylCombatSim {
struct SimContextKnob;
}

// Shows one slot of a cover, which shelters units: in the color of the occupying unit's side, or white while free.
class Pip : public engine::Component {
 public:
  void ClearPipState();
  void SetPipStateOn(const WylCombatSim::SimContextKnob& simKnob, bool on, std::int32_t playerIdx);

  static void describe(auto& type) { Fields<&Pip::m_texture>(type); }

 protected:
  void OnStart() override { m_texture->SetEnabled(true); }

 private:
  engine::Routine UpdatePending();

  engine::Ref<toolkit::Widget> m_texture;
  engine::Color m_pendingColor{1, 1, 1, 1};
  engine::RoutineHandle m_pending;
};
