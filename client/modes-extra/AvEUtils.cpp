/*
 * Answers questions about the player's units in a run by combining his usual units with his entry
 * among the participants. Without a run or an entry, the usual values apply and the buff is 0.
 */
#include "client/modes-extra/AvEUtils.h"

#include <algorithm>

#include "client/army/units/LocalUnitUtils.h"
#include "client/modes-extra/AvEData.h"
#include "client/session/LocalPlayerUtils.h"

// The result points into the instance, so it is valid only as long as that lives and the entry
// stays.
static const AvE::InstanceParticipantData* LocalParticipant(const AvE::InstanceData* instance) {
  if (!instance) return nullptr;
  const auto found = instance->participants.find(LocalPlayerUtils::uid());
  return found == instance->participants.end() ? nullptr : &found->second;
}

bool AvEUtils::DoesLocalPlayerHaveUnitUnlocked(const AvE::InstanceData* instance, std::string_view unitId) {
  if (LocalUnitUtils::GetUnitAccessState(unitId) == LocalUnitUtils::AccessState::Enabled) return true;
  const auto* player = LocalParticipant(instance);
  // The presence of an entry counts, not its level.
  return player && player->unlocks.Find(unitId);
}

std::int32_t AvEUtils::GetLocalPlayerBaseUnitLevel(const AvE::InstanceData* instance, std::string_view unitId) {
  const auto* player = LocalParticipant(instance);
  const std::int32_t* unlocked = player ? player->unlocks.Find(unitId) : nullptr;
  // The higher level wins: with 3 elsewhere and 5 in the run the result is 5, with 7 and 5 it is
  // 7. The buff is not included.
  return std::max(LocalUnitUtils::GetUnitLevel(unitId), unlocked ? *unlocked : 0);
}

std::int32_t AvEUtils::GetLocalPlayerBuff(const AvE::InstanceData* instance, std::string_view unitId) {
  const auto* player = LocalParticipant(instance);
  const std::int32_t* buff = player ? player->buffs.Find(unitId) : nullptr;
  return buff ? *buff : 0;
}
