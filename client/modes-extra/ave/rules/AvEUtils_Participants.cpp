// Runs, squads, and who may do what.
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"

// Gives 0 whatever the run holds, so the result must not be used as a divisor.
std::int32_t AvEUtils::GetParticipantCount(const AvE::AvEData&, std::string_view) { return {}; }
std::int32_t AvEUtils::GetParticipantCount(const std::vector<std::shared_ptr<AvE::InstanceData>>&) { return {}; }
std::int32_t AvEUtils::GetMaxInstanceParticipantCount(std::string_view) { return {}; }
std::int32_t AvEUtils::GetMaxParticipantCount(std::string_view) { return {}; }
bool AvEUtils::IsFull(const AvE::AvEData&, std::string_view) { return {}; }
bool AvEUtils::IsFull(const AvE::AvEData&) { return {}; }
std::vector<AvE::AvEParticipantData> AvEUtils::GetParticipantList(const AvE::AvEData&, std::string_view) { return {}; }
std::string AvEUtils::GetFirstOpenInstanceId(const AvE::AvEData&) { return {}; }

// Fills the result step by step and returns what it has when a step finds nothing, so callers must
// check each field: aveData can be set while joinedInstance and localParticipant are still empty.
AvEUtils::RelevantLocalData AvEUtils::GetRelevantLocalData() {
  RelevantLocalData local;
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  if (!runs) return local;
  const auto shown = AvEStore::Instance().GetState()->InstanceData;
  // The run of the instance on screen takes precedence; only without one does the next run to end
  // count.
  local.aveData = shown ? runs->GetAvEData(shown->aveId) : runs->GetNextEndingAvEData();
  // The null check also covers a manager that knows no such run: the id is then empty and the next
  // line returns.
  const std::string joined = local.aveData ? GetInstanceIdWithLocalParticipant(*local.aveData) : "";
  if (joined.empty()) return local;
  local.joinedInstance = runs->GetInstanceData(joined);
  // `at` relies on the player being among the run's participants, which the id found above stands
  // for. The address points into that container, so the entry must stay in place while it is used.
  local.localParticipant = {local.aveData, &local.aveData->participants.at(LocalPlayerUtils::uid())};
  return local;
}

// The mode counts as active exactly while the store holds an instance, the same condition under
// which ActiveInstanceId returns that instance's id.
bool AvEUtils::IsModeActive() { return AvEStore::Instance().GetState()->InstanceData != nullptr; }
std::string AvEUtils::ActiveInstanceId() {
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  return instance ? instance->_id : "";
}
std::vector<AvEUtils::Run> AvEUtils::GetResolvedAvEs() { return {}; }
AvEUtils::Run AvEUtils::GetMostRecentAvE() { return {}; }
std::int32_t AvEUtils::GetUserRank(const AvE::AvEData&, std::int64_t) { return {}; }
std::int32_t AvEUtils::CompareScores(const AvE::AvEParticipantData&, const AvE::AvEParticipantData&) { return {}; }
bool AvEUtils::HasPermissionToStart() { return {}; }
bool AvEUtils::ShouldShowJoinHint() { return {}; }
std::shared_ptr<SocialActivity::Channel> AvEUtils::GetAvEChatChannel(std::string_view) { return {}; }
std::string AvEUtils::GetSquarePlayerProfilePicture(std::string_view) { return {}; }
