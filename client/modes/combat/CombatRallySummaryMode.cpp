/*
 * Carries the player from one battle of a rally to the next. Entering the mode takes the finished
 * battle from the transition data, publishes it through CombatManager and opens the summary.
 * Update then searches for a further battle and asks to join it. The reply either leaves the join
 * flag set, which stops the search, or adds the battle to the ignored ones so that the search goes
 * on without it. What happens to windows and battlefield on the way out depends on whether a
 * battle follows.
 */
#include "client/modes/combat/CombatRallySummaryMode.h"

#include "client/army/rallies/RallySummaryStore.h"
#include "client/combat/hud/results/CombatRallySummaryPopup.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/modes/GameModeCog.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/SharedHUD.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"

namespace WylGameplay {

using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;

engine::Routine CombatRallySummaryMode::OnTransitioningIn(TransitionStatePtr state) {
  m_init = state->Data.As<CombatRallySummaryInit>();
  m_hasJoinedCombat = false;
  // Assigning a new set also forgets the failed joins of an earlier visit, so those battles can be
  // tried again.
  m_known = {m_init.CombatContext->m_combatModeInit->combatData->BattleKnobId};
  Hub::Find<CombatManager>()->CachedCombatContext = m_init.CombatContext;
  Dispatcher::Dispatch(InitRallySummaryMode());
  co_await m_hud.ShowShared(HomeButtonType::World);
  CombatRallySummaryPopup::Open();
}

// ---- The next battle

WylStateMachine::State::Result CombatRallySummaryMode::Update(float dt) {
  const auto rally = RallySummaryStore::Instance().GetState();
  // JoinCombat raises the flag before its request goes out, so no second request follows while a
  // reply is pending.
  if (!m_hasJoinedCombat && !rally->HasOutcome() && !GameModeCog::IsTransitioning()) {
    const std::string next = FindNextLocalCombatOnHex(*rally, Hub::Find<CombatManager>()->Combats(), m_known);
    if (!next.empty() && !Hub::Find<CombatManager>()->IsFetching(next)) JoinCombat(next);
  }
  return GameMode::Update(dt);
}

std::string CombatRallySummaryMode::FindNextLocalCombatOnHex(
    const RallySummaryState& rally, const std::vector<std::shared_ptr<const CombatInstanceData>>& battles,
    const std::set<std::string>& shownCombats) {
  for (const auto& battle : battles) {
    const bool isHere = battle->WorldData && battle->WorldData->pos == rally.Pos;
    if (isHere && !shownCombats.contains(battle->BattleKnobId) && battle->GetPlayerByUid(LocalPlayerUtils::uid())) {
      return battle->BattleKnobId;
    }
  }
  // No listed battle fits, so the base's own battle counts, without a check that the player takes
  // part. An empty combatId comes back as it is, which Update reads as nothing to join.
  const bool isBase = rally.Entity && rally.Entity->type == WorldShared::EntityType::Base;
  return isBase && !shownCombats.contains(rally.Entity->combatId) ? rally.Entity->combatId : "";
}

void CombatRallySummaryMode::JoinCombat(const std::string& battleKnobId) {
  m_hasJoinedCombat = true;
  Dispatcher::Dispatch(RallySummaryToCombatTransitionStart());
  const auto onReply = [this, battleKnobId](bool hasJoined) {
    m_hasJoinedCombat = hasJoined;
    if (hasJoined) return;
    // Otherwise the next Update would find the same battle and request it again.
    m_known.insert(battleKnobId);
    // The player goes on waiting, unless they have left meanwhile.
    const bool isStillHere =
        GameModeCog::GetInstance()->GetCurrentStateName() == GameModeCog::MODE_COMBAT_RALLY_SUMMARY;
    if (isStillHere) Dispatcher::Dispatch(InitRallySummaryMode());
  };
  Hub::Find<CombatManager>()->JoinCombat({.BattleKnobId = battleKnobId, .Callback = onReply});
}

// ---- Leaving the mode

void CombatRallySummaryMode::Unregister(TransitionStatePtr state) {
  // The player's next battle keeps the summary open, and closes the HUD when it begins. Before other modes and battles,
  // all windows close here.
  const bool isNext =
      state->ToModeName == GameModeCog::MODE_COMBAT && RallySummaryStore::Instance().GetState()->DidAutoJoin;
  auto* windows = Hux::WindowManager::Instance();
  if (windows && !isNext) windows->CloseAll();
}

// Unloads the battlefield, unless the next battle uses it.
engine::Routine CombatRallySummaryMode::OnTransitioningOut(TransitionStatePtr state) {
  if (state->ToModeName != GameModeCog::MODE_COMBAT) {
    Hub::Find<CombatManager>()->CachedCombatContext = nullptr;
    m_init.CombatContext->UnloadScene();
  }
  // Must come after UnloadScene, which is reached through m_init.
  m_init = {};
  co_return;
}

}  // namespace WylGameplay
