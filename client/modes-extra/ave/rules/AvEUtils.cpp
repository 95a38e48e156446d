/*
 * Reads the map on display, the members of a run or a map, and the local player's units there.
 * Nothing is cached or changed: the answers come from the store, the player's own data or the
 * record passed in. The unit queries share LocalParticipant, which turns both a missing map and a
 * player who is not on it into null, so that only what the player has outside of the run counts.
 */
#include "client/modes-extra/ave/rules/AvEUtils.h"

#include <algorithm>

#include "client/army/units/LocalUnitUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/ave/AvEData.h"
#include "client/session/LocalPlayerUtils.h"

bool AvEUtils::IsModeActive() { return AvEStore::Instance().GetState()->InstanceData != nullptr; }

std::string AvEUtils::ActiveInstanceId() {
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  return instance ? instance->_id : "";
}

const AvE::InstanceParticipantData* AvEUtils::GetParticipant(const AvE::InstanceData& instance, std::int64_t uid) {
  // find() adds no entry for a stranger, and the result points into the map's own record.
  const auto found = instance.participants.find(uid);
  return found == instance.participants.end() ? nullptr : &found->second;
}

bool AvEUtils::IsLocalPlayerParticipating(const AvE::InstanceData& instance) {
  return GetParticipant(instance, LocalPlayerUtils::uid()) != nullptr;
}

std::string AvEUtils::GetInstanceIdWithLocalParticipant(const AvE::AvEData& run) {
  const auto found = run.participants.find(LocalPlayerUtils::uid());
  // A participant whose instanceId is empty gets the same answer as a stranger.
  return found == run.participants.end() ? "" : found->second.instanceId;
}

const AvE::NodeData* AvEUtils::FindStartNode(const AvE::InstanceData& instance) {
  const auto found = std::ranges::find(instance.nodes, AvE::NodeType::Start, &AvE::NodeData::type);
  return found == instance.nodes.end() ? nullptr : &*found;
}

std::int32_t AvEUtils::GetLastObservedTS(const AvE::InstanceData& instance) { return instance.startTS; }

static const AvE::InstanceParticipantData* LocalParticipant(const AvE::InstanceData* instance) {
  return instance ? AvEUtils::GetParticipant(*instance, LocalPlayerUtils::uid()) : nullptr;
}

bool AvEUtils::DoesLocalPlayerHaveUnitUnlocked(const AvE::InstanceData* instance, std::string_view unitId) {
  if (LocalUnitUtils::GetUnitAccessState(unitId) == LocalUnitUtils::AccessState::Enabled) return true;
  const auto* player = LocalParticipant(instance);
  // An entry is enough, whatever level it holds.
  return player && player->unlocks.Find(unitId);
}

std::int32_t AvEUtils::GetLocalPlayerBaseUnitLevel(const AvE::InstanceData* instance, std::string_view unitId) {
  const auto* player = LocalParticipant(instance);
  const std::int32_t* unlocked = player ? player->unlocks.Find(unitId) : nullptr;
  // The higher level wins: 9 outside and 12 from the run give 12, but 15 and 12 give 15.
  return std::max(LocalUnitUtils::GetUnitLevel(unitId), unlocked ? *unlocked : 0);
}

std::int32_t AvEUtils::GetLocalPlayerBuff(const AvE::InstanceData* instance, std::string_view unitId) {
  const auto* player = LocalParticipant(instance);
  const std::int32_t* buff = player ? player->buffs.Find(unitId) : nullptr;
  return buff ? *buff : 0;
}
