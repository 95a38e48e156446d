/*
 * Works out, from the battle data carried by a mode transition, which map to load, who faces whom,
 * what a victory could bring and how strong the opposing towers are. GetOpponentTowerLevels builds
 * on GetSides, while GetRewardSet asks the battle data for the opponent directly. GetMapName and
 * GetSides need combatData to be set; the rewards and tower levels have fallbacks for a battle
 * without it.
 */
#include "client/combat/session/CombatModeInit.h"

#include <fmt/format.h>

#include "client/modes/GameModeCog.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/world/CombatUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/RemoteLogger.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace WylGameplay {

static constexpr std::string_view kDefaultMap = "GroundA13";

std::string CombatModeInit::GetMapName() const {
  const auto choose = [this](std::string_view choice, std::string_view name) {
    // The line reads BattleKnobId whichever name wins, so even a map override needs combatData.
    const std::string line =
        fmt::format("CombatModeInit.GetMapName() {} name={} battleKnob={}", choice, name, combatData->BattleKnobId);
    engine::log::Info("{}", line);
    RemoteLogger::Log(line);
    return std::string(name);
  };
  if (!MapNameOverride.empty()) return choose("MapNameOverride", MapNameOverride);
  if (!combatData->MapName.empty()) return choose("MapName", combatData->MapName);
  return choose("returning Default", kDefaultMap);
}

CombatModeInit::Sides CombatModeInit::GetSides() const {
  const CombatInstanceData& data = *combatData;
  std::int64_t ownUid = LocalPlayerUtils::uid();
  // Outside team battles, and for spectators of one, this stays null and the sides are derived
  // from AttackerUid below.
  const auto* ownPlayer = data.IsBetweenTeams() ? data.GetPlayerByUid(ownUid) : nullptr;
  if (ownPlayer) return {ownPlayer, data.GetOpponent(ownUid)};
  // Whoever is not the attacker is given the defender's place, spectators included. With attacker
  // 7 and defender 9, a viewer with uid 5 continues as 9, so the opponent is 7.
  if (data.AttackerUid != ownUid) {
    const auto* defender = data.GetOpponent(data.AttackerUid);
    if (!defender) return {};
    ownUid = defender->Uid;
  }
  const auto* opponent = data.GetOpponent(ownUid);
  return {opponent ? data.GetOpponent(opponent->Uid) : nullptr, opponent};
}

CombatRewards::RewardSet CombatModeInit::GetRewardSet() const {
  bool isNPC = false, isRally = false;
  if (combatData && combatData->WorldData) {
    const auto* opponent = combatData->GetOpponent(LocalPlayerUtils::uid());
    isNPC = opponent && opponent->Uid == CombatInstanceData::UID_NPC;
    isRally = combatData->WorldData->combatType == WorldCombatType::Rally;
  }
  // A victory is assumed, because the set shows what can be won. Without world data both flags
  // stay false.
  const auto tags = WorldShared::CombatUtils::GetCombatActionTags(CombatOutcome::Victory, isNPC, isRally, nullptr,
                                                                  /*isReinforcement=*/false);
  return BalanceDataFacade::Instance().Section(&BalanceData::combatRewards).GetRewardSet(tags);
}

std::array<std::int32_t, 3> CombatModeInit::GetOpponentTowerLevels() const {
  if (!combatData || !combatData->WorldData) return {1, 1, 1};
  const auto* opponent = GetSides().opponent;
  if (!opponent) return {1, 1, 1};
  const auto* levels = combatData->WorldData->towerLevels.Find(opponent->ArmyId);
  // Fewer than three stored levels count as none. An opponent with commander level 9 then yields
  // {0, 9, 9}.
  if (!levels || levels->size() < 3) return {0, opponent->CommanderLevel, opponent->CommanderLevel};
  return {(*levels)[0], (*levels)[1], (*levels)[2]};
}

void CombatModeInit::Activate(const TransitionState& state) const {
  if (state.FromModeName == GameModeCog::MODE_COMBAT_LOADER) {
    Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  }
  for (const Object& hidden : {GO_PersistentGeo, GO_Camera, GM_Manager}) {
    if (hidden) hidden->SetActive(true);
  }
}

}  // namespace WylGameplay
