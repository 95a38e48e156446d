// Runs, squads and permissions.
#include <algorithm>
#include <iterator>

#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/Channel.h"
#include "client/social/chat/Utils.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"

// ---- Squad sizes

std::int32_t AvEUtils::GetParticipantCount(const AvE::AvEData& run, std::string_view instanceId) {
  // Goes through all participants of the run at each call, as the run keeps them by uid and not by
  // squad.
  return static_cast<std::int32_t>(
      std::ranges::count_if(run.participants, [&](const auto& each) { return each.second.instanceId == instanceId; }));
}

// Counts from the instances' own participants, not from the run, and follows each pointer
// unchecked.
std::int32_t AvEUtils::GetParticipantCount(const std::vector<std::shared_ptr<AvE::InstanceData>>& instances) {
  std::size_t sum = 0;
  for (const auto& instance : instances) sum += instance->participants.size();
  return static_cast<std::int32_t>(sum);
}

// Gives 0 for an unknown configuration, which makes IsFull true for all of its squads.
std::int32_t AvEUtils::GetMaxInstanceParticipantCount(std::string_view aveConfigId) {
  const auto* difficulty = GetDifficultyConfig(aveConfigId);
  return difficulty ? difficulty->participantCount : 0;
}

std::int32_t AvEUtils::GetMaxParticipantCount(std::string_view aveConfigId) {
  const auto* difficulty = GetDifficultyConfig(aveConfigId);
  // Squad size times number of squads: 5 players in each of 4 squads make 20.
  return difficulty ? difficulty->participantCount * difficulty->instanceCount : 0;
}

// Uses >= so that a squad with more players than allowed counts as full too.
bool AvEUtils::IsFull(const AvE::AvEData& run, std::string_view instanceId) {
  return GetParticipantCount(run, instanceId) >= GetMaxInstanceParticipantCount(run.aveConfigId);
}

bool AvEUtils::IsFull(const AvE::AvEData& run) {
  // These two checks only write to the log. The result is true in both cases anyway: without a
  // difficulty the limit is 0 and each squad is full, and without instances there is no open one
  // to find.
  if (!GetDifficultyConfig(run.aveConfigId)) {
    engine::log::Error("IsFull diffcultyConfig == null id={}", run.aveConfigId);
  } else if (run.instanceIds.empty()) {
    engine::log::Error("IsFull instanceIds == null");
  }
  return GetFirstOpenInstanceId(run).empty();
}

std::vector<AvE::AvEParticipantData> AvEUtils::GetParticipantList(const AvE::AvEData& run,
                                                                  std::string_view instanceId) {
  std::vector<AvE::AvEParticipantData> list;
  for (const auto& [uid, participant] : run.participants) {
    // An empty instanceId selects the participants of all squads. The entries are copied, so
    // changing the list leaves the run as it is.
    if (instanceId.empty() || participant.instanceId == instanceId) list.push_back(participant);
  }
  return list;
}

// Takes the squads in the order of instanceIds, so earlier ones fill up first. An empty result
// means that no squad has room, which is how IsFull tests the whole run.
std::string AvEUtils::GetFirstOpenInstanceId(const AvE::AvEData& run) {
  const std::string* openInstanceId =
      engine::FindIf(run.instanceIds, [&](const std::string& id) { return !IsFull(run, id); });
  return openInstanceId ? *openInstanceId : "";
}

// ---- Current run and map

AvEUtils::RelevantLocalData AvEUtils::GetRelevantLocalData() {
  RelevantLocalData local;
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  if (!runs) return local;
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  // The run of the open map comes first. Without an open map, the run that ends next is used.
  local.aveData = instance ? runs->GetAvEData(instance->aveId) : runs->GetNextEndingAvEData();
  const std::string joined = local.aveData ? GetInstanceIdWithLocalParticipant(*local.aveData) : "";
  if (joined.empty()) return local;
  // This is the squad that the player joined, which can differ from the map that is open while
  // looking at another squad.
  local.joinedInstance = runs->GetInstanceData(joined);
  // at() can't throw here, because a joined id was found only through the player's entry in this
  // same map. The entry lives inside the run, so it is handed over together with the run.
  local.localParticipant = {local.aveData, &local.aveData->participants.at(LocalPlayerUtils::uid())};
  return local;
}

bool AvEUtils::IsModeActive() { return AvEStore::Instance().GetState()->InstanceData != nullptr; }
std::string AvEUtils::ActiveInstanceId() {
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  return instance ? instance->_id : "";
}

// Gives write access to the player's entry in the store's instance. It is null without an open map
// and also if the player only looks at another squad's map.
AvE::InstanceParticipantData* AvEUtils::GetActiveParticipant() {
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  return instance ? GetParticipant(*instance, LocalPlayerUtils::uid()) : nullptr;
}

// ---- Finished runs

std::vector<AvEUtils::Run> AvEUtils::GetResolvedAvEs() {
  std::vector<Run> resolved;
  if (const auto* runs = Hux::Zentro::Hub::Find<AvEManager>()) {
    std::ranges::copy_if(runs->aves, std::back_inserter(resolved),
                         [](const Run& run) { return run->status == AvE::AvEStatus::Resolved; });
  }
  // Sorts by start, the earliest first. The sort is stable, so runs with the same start keep the
  // manager's order. The projection reads startTS through the pointer.
  std::ranges::stable_sort(resolved, {}, &AvE::AvEData::startTS);
  return resolved;
}

AvEUtils::Run AvEUtils::GetMostRecentAvE() {
  Run latestRun;
  const auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  if (!runs) return latestRun;
  for (const Run& run : runs->aves) {
    // The end decides here, not the start as in GetResolvedAvEs. The strict comparison keeps the
    // first of several runs with the same end.
    if (run->status == AvE::AvEStatus::Resolved && (!latestRun || run->endTS > latestRun->endTS)) latestRun = run;
  }
  return latestRun;
}

std::int32_t AvEUtils::GetUserRank(const AvE::AvEData& run, std::int64_t uid) { return AvERules::RankOf(run, uid); }

std::int32_t AvEUtils::CompareScores(const AvE::AvEParticipantData& a, const AvE::AvEParticipantData& b) {
  // Sorts the higher score first: 50 against 80 gives 1 - 0 = 1, so the 80 comes before the 50.
  // Equal scores give 0. Comparing instead of subtracting can't overflow.
  return (a.score < b.score) - (b.score < a.score);
}

// ---- Permissions

bool AvEUtils::HasPermissionToStart() {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  // The probation period comes before rank, so even an officer can't start a run until it is over.
  if (!alliance || !LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod(alliance.get())) return false;
  // With aveTog set, members below officer may start a run too.
  return alliance->aveTog || AllianceUtils::IsOfficerOrHigher();
}

// The hint needs an unlocked mode, an alliance, a run that the player has not joined or viewed and
// that has room, and a commander to send. Each early return spares the lookups after it.
bool AvEUtils::ShouldShowJoinHint() {
  if (!IsFeatureUnlocked() || !AllianceUtils::IsInAlliance()) return false;
  const RelevantLocalData local = GetRelevantLocalData();
  if (!local.aveData || local.localParticipant) return false;
  // Must be built exactly like the key in MarkAvEViewed, or a viewed run would keep showing the
  // hint.
  const std::string viewedKey = std::string(kAvEViewPrefKey) + std::to_string(LocalPlayerUtils::uid());
  if (engine::preferences::Integer(viewedKey, 0) >= local.aveData->startTS || IsFull(*local.aveData)) return false;
  const auto* difficulty = GetDifficultyConfig(local.aveData->aveConfigId);
  return difficulty && std::ranges::any_of(GetValidCommanders(*difficulty), &ArmySelect::CommanderInfo::isAvailable);
}

// ---- Chat, and pictures

std::shared_ptr<SocialActivity::Channel> AvEUtils::GetAvEChatChannel(std::string_view instanceId) {
  // An empty id names no instance, so it is turned away before the channels are searched.
  if (instanceId.empty()) return nullptr;
  const auto channels = SocialActivity::Utils::GetAllianceChannels(LocalPlayerUtils::uid(), AllianceUtils::LocalAID(),
                                                                   WorldManager::PrimaryContinentContext());
  // The instance id is only a part of the channel's ID, so it is searched for within it instead of
  // compared as a whole.
  return engine::FindIf(channels, [&](const auto& channel) { return engine::ContainsText(channel->ID, instanceId); });
}

// Returns the square version of a round profile picture. Players use portraits of commanders as profile pictures.
std::string AvEUtils::GetSquarePlayerProfilePicture(std::string_view radialSprite) {
  // Goes from the round sprite to the commander's row and from there to the square sprite. A
  // picture that belongs to no commander gives an empty text.
  const CommanderConfig* commander = WorldRulesFacade::Instance().worldRules->Commanders.FindFirst(
      [&](const CommanderConfig& row) { return row.radialSpriteName == radialSprite; });
  return commander ? commander->spriteName : "";
}
