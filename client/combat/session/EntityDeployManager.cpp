/*
 * Keeps the previews of requested deploys until the simulation has taken them over. addEntry
 * stores an entry, and each applied frame then asks the entries through LogicSnapshot whether they
 * are still needed and erases those that are not. The death of a knob empties the list as well.
 */
#include "client/combat/session/EntityDeployManager.h"

#include "client/combat/scene/preview/DeployPreview.h"
#include "client/combat/session/PlayerManager.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/CogManager.h"
#include "engine/core/Log.h"

namespace WylGameplay {

bool DeployEntry::LogicSnapshot(const WylCombatSim::SimLogicFrame& frame) {
  const WylCombatSim::DeployInfo& deploys = frame.simBlob.entityDeployInfo.deploys[PlayerIndex];
  for (std::int32_t i = 0; i < deploys.numDeploys; ++i) {
    if (i >= deploys.NUM_SLOTS) {
      engine::log::Error("LogicSnapshot slotIdx={} out of range deployBarIndices.Length={} PlayerIndex={}", i,
                         deploys.NUM_SLOTS, PlayerIndex);
      continue;
    }
    if (deploys.deployBarIndices[i] == DeployDeckIndex) return true;
  }
  // Counts the frames that do not list the slot, whether before or after the deploy is under way,
  // and is never reset here. From 6, two frames before the listing leave 4, so the fourth frame
  // after it drops the entry. Calling this more than once a frame would shorten the wait.
  return --m_minFrames > 0;
}

void EntityDeployManager::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->AttachEarlobe(this);
  mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>()->noticeKnobEvent += {this, &EntityDeployManager::OnKnobEvent};
}

void EntityDeployManager::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>()->noticeKnobEvent -= {this, &EntityDeployManager::OnKnobEvent};
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->DetachEarlobe(this);
}

void EntityDeployManager::OnKnobEvent(WylCombatSim::SimContextKnob&, WylCombatSim::enSimContextEvents event) {
  if (event == WylCombatSim::SIMCTXT_Death) m_entries.clear();  // the next battle reuses the slot numbers
}

void EntityDeployManager::addEntry(std::shared_ptr<WylCombatSim::DeployPreview> deployPreview,
                                   const EntityConfig& config, std::int32_t playerIdx, std::int32_t deployBarIndex) {
  m_entries.push_back({std::move(deployPreview), playerIdx, deployBarIndex});
  // The entry is kept for any player, but the deploy sound is queued just for the local one.
  if (playerIdx != PlayerManager::GetInstance()->UnsafeLocalPlayerIndex()) return;
  if (auto* audio = AudioManager::GetInstance()) audio->Queue(config, "deploy");
}

void EntityDeployManager::SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob&,
                                                          const WylCombatSim::SimLogicFrame& frame) {
  std::erase_if(m_entries, [&](DeployEntry& entry) { return !entry.LogicSnapshot(frame); });
}

}  // namespace WylGameplay
