// Whom the player takes along, with which units, and what makes them stronger.
#include <algorithm>

#include "client/army/units/LocalUnitUtils.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/session/LocalPlayerUtils.h"

std::vector<std::string> AvEUtils::GetDeck(const AvE::InstanceParticipantData&, std::string_view) { return {}; }

// A commander without an entry has health 1, so callers need not tell a missing entry from a
// stored 1.
float AvEUtils::GetCommanderHealth(const AvE::InstanceParticipantData& participant, std::string_view commanderId) {
  const auto* commander = participant.commanders.Find(commanderId);
  return commander ? commander->commanderHealth : 1;
}

// Changes existing entries only. For an id that is not among the participant's commanders nothing
// is stored, and GetCommanderHealth goes on returning 1 for it.
void AvEUtils::SetCommanderHealth(AvE::InstanceParticipantData& participant, std::string_view commanderId,
                                  float health) {
  if (auto* commander = participant.commanders.Find(commanderId)) commander->commanderHealth = health;
}

bool AvEUtils::IsCommanderAllowed(const AvE::AvEDifficultyConfig&, std::string_view) { return {}; }
AvEUtils::CommanderInfos AvEUtils::GetValidCommanders(const AvE::AvEDifficultyConfig&) { return {}; }
std::string AvEUtils::GetBestCommanderId(const AvE::InstanceData&) { return {}; }
std::string AvEUtils::GetBestCommanderId(const AvE::InstanceData&, const AvE::InstanceParticipantData&) { return {}; }

// Lets the lookups below accept a null instance: they treat it like an instance that the local
// player has not joined.
static const AvE::InstanceParticipantData* LocalParticipant(const AvE::InstanceData* instance) {
  return instance ? AvEUtils::GetParticipant(*instance, LocalPlayerUtils::uid()) : nullptr;
}

bool AvEUtils::DoesLocalPlayerHaveUnitUnlocked(const AvE::InstanceData* instance, std::string_view unitId) {
  // Units that the player has enabled anyway need no instance, so this comes before the
  // participant lookup.
  if (LocalUnitUtils::GetUnitAccessState(unitId) == LocalUnitUtils::AccessState::Enabled) return true;
  const auto* player = LocalParticipant(instance);
  // Being listed in unlocks is enough here; the stored level is not looked at.
  return player && player->unlocks.Find(unitId);
}

// The better of the player's own level and the one unlocked in the instance: 3 and 5 give 5.
// Without an unlock the second value is 0, so the own level stands.
std::int32_t AvEUtils::GetLocalPlayerBaseUnitLevel(const AvE::InstanceData* instance, std::string_view unitId) {
  const auto* player = LocalParticipant(instance);
  const std::int32_t* unlocked = player ? player->unlocks.Find(unitId) : nullptr;
  return std::max(LocalUnitUtils::GetUnitLevel(unitId), unlocked ? *unlocked : 0);
}

// Returns 0 for no instance, no participant and no buff alike.
std::int32_t AvEUtils::GetLocalPlayerBuff(const AvE::InstanceData* instance, std::string_view unitId) {
  const auto* player = LocalParticipant(instance);
  const std::int32_t* buff = player ? player->buffs.Find(unitId) : nullptr;
  return buff ? *buff : 0;
}

Table<std::int32_t> AvEUtils::GetBuffsByFilterId(const AvE::InstanceData&) { return {}; }
std::int32_t AvEUtils::GetBuffFeatureTroopCount(const ::CommanderData&, std::string_view) { return {}; }
std::vector<std::string> AvEUtils::GetFeaturedUnitsForLocalPlayer(const AvE::AvEDifficultyConfig&) { return {}; }
ArmySelect::TargetInfo AvEUtils::GetAvETargetInfo(const AvE::InstanceData&) { return {}; }
void AvEUtils::ShowFeaturedTroops(const std::string&) {}
