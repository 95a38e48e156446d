// Participants, configuration rows, bosses, and whether the mode is unlocked.
#include <algorithm>
#include <numeric>

#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Find.h"

// ---- Participants

const AvE::InstanceParticipantData* AvEUtils::GetParticipant(const AvE::InstanceData& instance, std::int64_t uid) {
  // The result points into the instance's own participants and is null if the uid has not joined,
  // which IsLocalPlayerParticipating uses as its test.
  return engine::FindByKey(instance.participants, uid);
}

// This overload hands out a pointer that can be written through. GetActiveParticipant gets this
// one, because it passes a non-const instance.
AvE::InstanceParticipantData* AvEUtils::GetParticipant(AvE::InstanceData& instance, std::int64_t uid) {
  return engine::FindByKey(instance.participants, uid);
}

// Searches the run's participants, whose entries carry the instanceId of the player's squad. The
// instance overloads above search one squad only.
const AvE::AvEParticipantData* AvEUtils::GetParticipant(const AvE::AvEData& run, std::int64_t uid) {
  return engine::FindByKey(run.participants, uid);
}

bool AvEUtils::IsLocalPlayerParticipating(const AvE::InstanceData& instance) {
  return GetParticipant(instance, LocalPlayerUtils::uid()) != nullptr;
}

bool AvEUtils::IsLocalPlayerParticipating(const AvE::AvEData& run) {
  return IsParticipating(run, LocalPlayerUtils::uid());
}

// True only if the player is in the run and in this very squad. A player in another squad of the
// same run gives false.
bool AvEUtils::IsLocalPlayerParticipating(const AvE::AvEData& run, std::string_view instanceId) {
  const auto* player = GetParticipant(run, LocalPlayerUtils::uid());
  return player && player->instanceId == instanceId;
}

// Empty if the local player is not in the run. GetRelevantLocalData relies on this to tell whether
// a squad was joined.
std::string AvEUtils::GetInstanceIdWithLocalParticipant(const AvE::AvEData& run) {
  const auto* player = GetParticipant(run, LocalPlayerUtils::uid());
  return player ? player->instanceId : "";
}

const AvE::ParticipantResultsData* AvEUtils::GetLocalUserResults(const AvE::AvEData& run) {
  return engine::Find(run.results, LocalPlayerUtils::uid(), &AvE::ParticipantResultsData::uid);
}

// Reuses the const overload for the search. Without as_const the call would pick this same method
// and recurse without end. Casting const away is allowed here because the caller's run is not
// const.
AvE::ParticipantResultsData* AvEUtils::GetLocalUserResults(AvE::AvEData& run) {
  return const_cast<AvE::ParticipantResultsData*>(GetLocalUserResults(std::as_const(run)));
}

// ---- Configuration rows

static AvERules::Kind KindOf(std::string_view aveConfigId) {
  // The balance data or its ave part can be null. An empty Kind then stands for an unknown id, so
  // GetConfig and GetDifficultyConfig pass on whatever pointers an empty Kind holds.
  const auto* balance = BalanceDataFacade::Instance().balancedata;
  return balance && balance->ave ? AvERules::FindKind(*balance->ave, aveConfigId) : AvERules::Kind();
}

const AvE::AvETypeConfig* AvEUtils::GetConfig(std::string_view aveConfigId) { return KindOf(aveConfigId).type; }

std::string AvEUtils::GetAvEType(std::string_view aveConfigId) {
  const AvERules::Kind kind = KindOf(aveConfigId);
  // The name is reached through a pointer, so the kind is tested before it is read.
  return kind ? *kind.name : "";
}

const AvE::AvEDifficultyConfig* AvEUtils::GetDifficultyConfig(std::string_view aveConfigId) {
  return KindOf(aveConfigId).difficulty;
}

const AvENPCConfig* AvEUtils::GetNPCConfig(std::string_view npcId) {
  return WorldRulesFacade::Instance().worldRules->AvENPCs.Find(npcId);
}

// Both the configuration and the commander must match, because one commander can have rows in
// several configurations. The first matching row wins.
const AvENPCConfig* AvEUtils::GetEliteConfig(std::string_view aveConfigId, std::string_view commanderId) {
  return WorldRulesFacade::Instance().worldRules->AvENPCs.FindFirst(
      [&](const AvENPCConfig& npc) { return npc.aveId == aveConfigId && npc.commanderId == commanderId; });
}

// ---- Bosses

std::int32_t AvEUtils::GetClearedBossCount(const std::vector<std::shared_ptr<AvE::InstanceData>>& instances) {
  // Adds up the counters kept in the instances themselves and gives 0 for an empty list. Each
  // pointer is followed unchecked, so the list must hold no null entries.
  return std::accumulate(instances.begin(), instances.end(), 0,
                         [](std::int32_t sum, const auto& instance) { return sum + instance->killedBosses; });
}

// Works from the run's summaries, so the full instance is not needed. It counts the bosses with
// status Cleared, and an instance without a summary counts as 0.
std::int32_t AvEUtils::GetClearedBossCount(const AvE::AvEData& run, std::string_view instanceId) {
  const auto* summary = engine::FindByKey(run.summaries, instanceId);
  if (!summary) return 0;
  return static_cast<std::int32_t>(std::ranges::count(summary->bosses, AvE::NodeStatus::Cleared));
}

std::int32_t AvEUtils::GetInstanceBossCount(const AvE::InstanceData& instance) {
  return GetInstanceBossCount(instance.aveConfigId);
}

// An unknown configuration gives 0, so callers can't tell it from a configuration without bosses.
std::int32_t AvEUtils::GetInstanceBossCount(std::string_view aveConfigId) {
  const auto* difficulty = GetDifficultyConfig(aveConfigId);
  return difficulty ? difficulty->maxElites : 0;
}

std::int32_t AvEUtils::GetTotalBossCount(const AvE::AvEData& run) {
  const auto* difficulty = GetDifficultyConfig(run.aveConfigId);
  return difficulty ? GetTotalBossCount(*difficulty) : 0;
}

// The limit applies to one instance, so it is multiplied by the number of instances: 3 bosses in
// each of 4 instances make 12.
std::int32_t AvEUtils::GetTotalBossCount(const AvE::AvEDifficultyConfig& difficulty) {
  return difficulty.maxElites * difficulty.instanceCount;
}

// ---- Unlocking the mode

static std::string UnlockId() { return std::string(UnlocksConfig::AVE) + LocalPlayerUtils::Faction(); }

// Uses the same UnlockId as FeatureLockText, with the player's faction at its end, so that the
// check and the text refer to the same unlock row.
bool AvEUtils::IsFeatureUnlocked() { return LocalPlayerUtils::Unlocked(UnlockId()); }

std::string AvEUtils::FeatureLockText() {
  const UnlocksConfig* unlock = WorldRulesFacade::Instance().GetUnlocksConfig(UnlockId());
  // Both lists are read with front() below, which is undefined on an empty list. Without a
  // complete requirement the text is empty.
  if (!unlock || unlock->RequiredBuildingType.empty() || unlock->RequiredBuildingLevel.empty()) return {};
  const std::string& type = unlock->RequiredBuildingType.front();
  // The lookup may fail, and the text then shows the raw building type instead of the building's
  // name.
  const BuildingConfig* building =
      RulesFacade::Instance().GetBuildingConfigForType(type, /*level=*/0, /*allowFail=*/true);
  // Only the first required building and the first required level appear in the text, even if the
  // row lists more.
  return Hux::Localizer::Substitute("ID_AVE_LOCKED_CONTEXT")
      .Param("buildingName", building ? building->FlavorName() : type)
      .Param("buildingLevel", std::to_string(unlock->RequiredBuildingLevel.front()))
      .Build();
}
