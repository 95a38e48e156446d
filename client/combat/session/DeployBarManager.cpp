/*
 * Answers questions about each player's hand from the last applied simulation frame, to which the
 * knob's user data holds only a pointer. Card lookups go through Loadout and then Slot, which
 * check the indices and return null, so that the getters can turn a missing hand or card into an
 * invalid id. The selection is stored separately for each player and is not compared with the
 * hand. All of this state belongs to the knob, which is why the methods take one.
 */
#include "client/combat/session/DeployBarManager.h"

#include <cmath>

#include "client/combat/scene/EntityConfigManager.h"
#include "client/kernel/CogManager.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

namespace WylGameplay {

void DeployBarManager::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->AttachEarlobe(this);
}

void DeployBarManager::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->DetachEarlobe(this);
}

void DeployBarManager::SimLogic_ApplyForeLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame) {
  // Only the address is kept, so the frame has to stay alive while the getters read it.
  knob.userData.deployBarInfo.cachedRef_lastAppliedLogicFrame = &frame;
}

// ---- The selected card

void DeployBarManager::SetCurrentUnitIndex(Knob& knob, std::int32_t playerIdx, std::int32_t index,
                                           const EntityConfig* config) {
  DeployBarInfo& bar = knob.userData.deployBarInfo;
  bar.m_currentPlayerIdx = playerIdx;
  bar.m_currentUnitIndex[playerIdx] = index;
  // The config may be null and is stored as it is, so a null from GetCurrentEntityConfig does not
  // prove that the player has selected nothing. GetCurrentUnitIndex can tell the two cases apart.
  bar.m_currentEntityConfig[playerIdx] = config;
}

std::int32_t DeployBarManager::GetCurrentUnitIndex(const Knob& knob, std::int32_t playerIdx) const {
  const std::int32_t* index = engine::FindByKey(knob.userData.deployBarInfo.m_currentUnitIndex, playerIdx);
  return index ? *index : DeployBarInfo::INVALID_UNIT_INDEX;
}

const EntityConfig* DeployBarManager::GetCurrentEntityConfig(const Knob& knob, std::int32_t playerIdx) const {
  return engine::FindByKey(knob.userData.deployBarInfo.m_currentEntityConfig, playerIdx);
}

std::int32_t DeployBarManager::GetCurrentPlayerIdx(const Knob& knob) const {
  return knob.userData.deployBarInfo.m_currentPlayerIdx;
}

// ---- The hand

bool DeployBarManager::validForDeploy(const Knob& knob) const {
  return knob.userData.deployBarInfo.cachedRef_lastAppliedLogicFrame != nullptr;
}

const WylCombatSim::LoadoutInfo* DeployBarManager::Loadout(const Knob& knob, std::int32_t playerIdx) {
  const WylCombatSim::SimLogicFrame* frame = knob.userData.deployBarInfo.cachedRef_lastAppliedLogicFrame;
  // The limit is the number of loadouts that the frame reports, so a player index beyond it yields
  // no hand.
  if (!frame || playerIdx < 0 || playerIdx >= frame->simBlob.playerFrameDataInfo.m_numLoadouts) return nullptr;
  return &frame->simBlob.playerFrameDataInfo.m_loadouts[playerIdx];
}

const WylCombatSim::DeploySlotInfo* DeployBarManager::Slot(const Knob& knob, std::int32_t playerIdx,
                                                           std::int32_t index) {
  const WylCombatSim::LoadoutInfo* loadout = Loadout(knob, playerIdx);
  if (!loadout || index < 0 || index >= loadout->m_numDeploySlotInfos) return nullptr;
  return &loadout->m_deploySlotInfos[index];
}

WylCombatSim::UniqId DeployBarManager::GetPreviewUnitID(const Knob& knob, std::int32_t playerIdx) const {
  const WylCombatSim::LoadoutInfo* loadout = Loadout(knob, playerIdx);
  return loadout ? loadout->m_deployPreview : INVALID_UNIT_ID;
}

WylCombatSim::UniqId DeployBarManager::GetUniqId(const Knob& knob, std::int32_t playerIdx, std::int32_t index) const {
  const WylCombatSim::DeploySlotInfo* slot = Slot(knob, playerIdx, index);
  return slot ? slot->m_unitID : INVALID_UNIT_ID;
}

void DeployBarManager::RemainingTime(const Knob& knob, std::int32_t playerIdx, std::int32_t index,
                                     std::int32_t& remainingFrames, float& remainingEnergy) const {
  const WylCombatSim::DeploySlotInfo* slot = Slot(knob, playerIdx, index);
  // The negated comparison also catches NaN, along with zero and negative fractions. The outputs
  // then keep the caller's values, so callers should initialize them.
  if (!slot || !(slot->m_prepFraction > 0)) return;
  const EntityConfig* config = EntityConfigManager::Instance().GetEntityConfigByID(slot->m_unitID);
  if (!config) return;
  // The fraction is the share of the cost that is still missing: 0.25 of a card that costs 4 is 1
  // energy.
  remainingEnergy = slot->m_prepFraction * config->DeployCost;
  const float seconds = remainingEnergy / knob.GetCurrentEnergyRate();
  // Rounding up counts a partial frame as a whole one, so that the wait is never too short: 12.1
  // frames become 13.
  remainingFrames = engine::Saturate<std::int32_t>(std::ceil(seconds * Knob::TARGET_FPS));
}

}  // namespace WylGameplay
