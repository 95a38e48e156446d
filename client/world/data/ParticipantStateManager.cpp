/*
 * Collects the battles that screens ask about and keeps the health of their fighters. UpdateStates
 * only queues ids; Update sends them as one query per frame, and OnLiveScore merges the reply into
 * the stored states, drops old ones and reports changes. GetEntityHealth reads those states and
 * falls back to the health on the continent.
 */
#include "client/world/data/ParticipantStateManager.h"

#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Time.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/GroupData.h"
#include "client/sdk/hub/Hub.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"

using Hux::Zentro::Hub;

void ParticipantStateManager::UpdateStates(const std::vector<std::string>& battleIds) {
  m_queries.insert(m_queries.end(), battleIds.begin(), battleIds.end());
}

void ParticipantStateManager::Update() {
  const auto context = WorldManager::PrimaryContinentContext();
  // Without a continent the queued ids stay where they are and are sent once there is one.
  if (m_queries.empty() || !context) return;
  CombatLiveScoreQuery query;
  query.cidContinent = context->continent().CID();
  for (std::string& battleId : std::exchange(m_queries, {})) {
    auto& battleIds = query.listUuidBattleKnobIds;
    // Several screens may ask for the same battle: b1, b2, b1 becomes b1, b2.
    if (!engine::Contains(battleIds, battleId)) battleIds.push_back(std::move(battleId));
  }
  Hub::Find<CombatManager>()->FetchLiveScore(query, {this, &ParticipantStateManager::OnLiveScore});
}

void ParticipantStateManager::OnLiveScore(const std::string& error,
                                          const std::shared_ptr<CombatLiveScoreReply>& reply) {
  if (!error.empty() || !reply) return;
  const std::int64_t now = Hux::Time::NowMS();
  bool changed = false;
  for (const auto& entry : reply->GetLiveScoreEntries()) {
    if (!entry) continue;
    for (const CombatLiveScoreEntry::PlayerEntry& player : entry->combatantStatus) {
      const auto uid = engine::TextToInteger<std::int64_t>(player.uidPlayer);
      // Ids arrive as text, and a player whose id is not a number is skipped.
      if (!uid) continue;
      ParticipantState* state = Find(entry->identityInfo.uuidBattleKnobId, *uid);
      if (!state) {
        state = &m_participantStates.emplace_back(entry->identityInfo.uuidBattleKnobId, *uid, 0.0f, now);
        // Set here because a new state starts at 0, so a reported health of 0 would not count as a
        // change below.
        changed = true;
      }
      // The |= runs the assignment even if changed is already true; a short-circuiting || would
      // leave the old health in place.
      changed |= engine::SetIfChanged(state->health, player.commanderHealth);
    }
  }
  // Age counts from the first receipt, not the last update, so a state can be dropped right after
  // it was refreshed. The next reply then creates it anew.
  std::erase_if(m_participantStates, [&](const auto& state) { return now - state.tsMS > kMaxStateMS; });
  if (changed) engine::NotifyAll("ParticipantStateManager.onParticipantStateChanged", onParticipantStateChanged);
}

bool ParticipantStateManager::IsOut(WorldShared::ParticipantState state) {
  using enum WorldShared::ParticipantState;
  return state == Defeated || state == Exhausted;
}

// The result points into the vector, so it must not be used after a state is added or erased.
ParticipantStateManager::ParticipantState* ParticipantStateManager::Find(std::string_view battleId, std::int64_t uid) {
  return engine::FindIf(m_participantStates,
                        [&](const ParticipantState& state) { return state.uid == uid && state.battleId == battleId; });
}

float ParticipantStateManager::GetEntityHealth(const WorldShared::ContinentContext& context,
                                               WorldShared::EntityData& entity) {
  auto* manager = Hub::Find<ParticipantStateManager>();
  // Works without a manager too, and an entity outside a battle is never looked up.
  const ParticipantState* state =
      manager && !entity.combatId.empty() ? manager->Find(entity.combatId, entity.uid) : nullptr;
  return state ? state->health : WorldShared::EntityUtils::GetHealth(context, entity);
}
