#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/combat/session/SimulacrumAdmin.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/kernel/Cog.h"

struct EntityConfig;
namespace WylCombatSim {
class DeployPreview;
}

namespace WylGameplay {

// A pending deploy. Its preview stays until the simulation has the units.
struct DeployEntry {
  bool LogicSnapshot(const WylCombatSim::SimLogicFrame& frame);  // whether the entry is still needed

  std::shared_ptr<WylCombatSim::DeployPreview> m_deployPreview;  // null for other players' deploys
  std::int32_t PlayerIndex = 0;
  std::int32_t DeployDeckIndex = 0;
  // The entry is removed once this many frames have not listed its deploy as pending.
  std::int32_t m_minFrames = WylCombatSim::SimContextKnob::DESIRE_NUM_FRAMES + 1;
};

// Keeps the previews of units that were deployed on this device until the simulation shows the units themselves.
class EntityDeployManager : public WylCommon::Cog<EntityDeployManager>, public IApplySimLogic {
 public:
  void addEntry(std::shared_ptr<WylCombatSim::DeployPreview> deployPreview, const EntityConfig& config,
                std::int32_t playerIdx, std::int32_t deployBarIndex);
  const std::vector<DeployEntry>& Entries() const { return m_entries; }

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob& knob,
                                       const WylCombatSim::SimLogicFrame& frame) override;

 private:
  void OnKnobEvent(WylCombatSim::SimContextKnob& knob, WylCombatSim::enSimContextEvents event);

  std::vector<DeployEntry> m_entries;
};

}  // namespace WylGameplay
