#pragma once

#include <cstdint>

#include "client/combat/session/SimulacrumAdmin.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/kernel/Cog.h"

struct EntityConfig;

namespace WylGameplay {

// Tracks each player's hand of cards, as of the last frame, and which card is selected. Main thread only.
class DeployBarManager : public WylCommon::Cog<DeployBarManager>, public IApplySimLogic {
 public:
  static constexpr WylCombatSim::UniqId INVALID_UNIT_ID = WylCommon::HashUtils::INVALID_ID;

  using Knob = WylCombatSim::SimContextKnob;

  void SetCurrentUnitIndex(Knob& knob, std::int32_t playerIdx, std::int32_t index, const EntityConfig* config);
  std::int32_t GetCurrentUnitIndex(const Knob& knob, std::int32_t playerIdx) const;  // -1: none
  const EntityConfig* GetCurrentEntityConfig(const Knob& knob, std::int32_t playerIdx) const;
  std::int32_t GetCurrentPlayerIdx(const Knob& knob) const;  // the last player to select a card; -1: none
  bool validForDeploy(const Knob& knob) const;               // whether a frame has been applied
  // Returns the unit of the next card; INVALID_UNIT_ID if the last frame has none.
  WylCombatSim::UniqId GetPreviewUnitID(const Knob& knob, std::int32_t playerIdx) const;
  // Returns the unit of a card; INVALID_UNIT_ID if the last frame has no such card.
  WylCombatSim::UniqId GetUniqId(const Knob& knob, std::int32_t playerIdx, std::int32_t index) const;
  // Sets the frames and energy that are missing until the card is affordable. Leaves both unchanged if it already is.
  void RemainingTime(const Knob& knob, std::int32_t playerIdx, std::int32_t index, std::int32_t& remainingFrames,
                     float& remainingEnergy) const;

  // Calls `callback` with the index and the data of each slot, until it returns false.
  template <class Callback>
  void IterateDeploySlots(const Knob& knob, std::int32_t playerIdx, Callback&& callback) const {
    const WylCombatSim::LoadoutInfo* loadout = Loadout(knob, playerIdx);
    for (std::int32_t i = 0; loadout && i < loadout->m_numDeploySlotInfos; ++i) {
      if (!callback(i, loadout->m_deploySlotInfos[i])) return;
    }
  }

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void SimLogic_ApplyForeLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame) override;

 private:
  // Returns null if the last frame has no hand for the player.
  static const WylCombatSim::LoadoutInfo* Loadout(const Knob& knob, std::int32_t playerIdx);
  // Returns null if the last frame has no such card.
  static const WylCombatSim::DeploySlotInfo* Slot(const Knob& knob, std::int32_t playerIdx, std::int32_t index);
};

}  // namespace WylGameplay
