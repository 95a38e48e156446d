/*
 * Tries a fixed list of places, from the most specific reason to a general fallback, and moves the
 * camera to the first one with a known position. Each helper returns no position if its reason
 * does not apply, and SetInitialCameraPosition holds the order of priority. It runs within
 * RefreshMapPre, before the base is shown, so the camera jumps there without a flight.
 */
#include <optional>

#include "client/modes/GameModeCog.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/BuildingStore.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/LocalGateUtils.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Find.h"

// Chooses where the camera looks when the player enters the home base.

using OptionalPosition = std::optional<engine::Vector3>;

static OptionalPosition CampaignLocation(std::string_view fromMode) {
  if (fromMode != WylGameplay::GameModeCog::MODE_CAMPAIGN) return std::nullopt;
  return LocalBuildingUtils::GetLocatorPosition(BySide("Campaign_Tehlani", "Campaign_Kovant"));
}

// A quest counts as important if it depends on no other quest, which the rules write as an empty
// list or a single NO_PREREQ, or if it is fulfilled.
static bool IsImportant(const QuestsConfig& config, const QuestData& quest) {
  const auto& prereq = config.prereq;
  return prereq.empty() || (prereq.size() == 1 && prereq.front() == QuestsConfig::NO_PREREQ) ||
         QuestUtils::IsQuestFulfilled(quest);
}

static OptionalPosition QuestLocation(bool onlyImportant) {
  const auto player = LocalPlayerUtils::PlayerData();
  if (!player) return std::nullopt;
  const auto& configs = RulesFacade::Instance().GetPlayerQuestConfigs(LocalPlayerUtils::Faction());
  for (const QuestData& quest : LocalPlayerUtils::QuestLog().active) {
    // Quests without a giver have no place on the map, and those missing from the faction's rules
    // cannot be judged, so both are skipped. The first match in the order of the log decides.
    const QuestsConfig* config = quest.giverId.empty() ? nullptr : configs.Find(quest.questId);
    if (config && (!onlyImportant || IsImportant(*config, quest)))
      return QuestViewUtils::GetGiverPosition(quest.giverId);
  }
  return std::nullopt;
}

// Returns the gate's position if nobody defends the gate, although the tutorial has explained how.
static OptionalPosition EmptyGateLocation() {
  const auto tutorial = NUEDataManager::Tutorial();
  if (!tutorial || !engine::Contains(tutorial->completed, "94") || !NUEUtils::IsNUEIslandComplete() ||
      LocalGateUtils::GetDefenseState() != LocalGateUtils::DefenseState::Undefended) {
    return std::nullopt;
  }
  return RegionViewUtils::MapPositionForBuildingClass(BuildingConfig::GATE);
}

static OptionalPosition EventLocation() {
  // For the faction "Kovant" this is "ChallengeHub_Kovant", the same name under which taps on the
  // object are handled.
  return LocalBuildingUtils::GetLocatorPosition("ChallengeHub_" + LocalPlayerUtils::Faction());
}

static OptionalPosition AverageBuildingLocation() {
  engine::Vector3 sum(0);
  float count = 0;
  for (const auto& building : BuildingStore::Instance().GetState()->buildings) {
    const auto* config = building->Config();
    // Leaves out fixed buildings, so that the view centres on what the player has arranged.
    if (!config || !config->CanMove) continue;
    sum += RegionViewUtils::MapPositionForBuilding(*building);
    ++count;
  }
  // Two movable buildings at x = 10 and x = 30 give x = 20. Without any, the check avoids a
  // division by zero.
  return count > 0 ? OptionalPosition(sum / count) : std::nullopt;
}

void RegionManager::SetInitialCameraPosition(std::string_view fromMode) {
  // The zero vector counts as unknown too, so a lookup that yields it passes on to the next
  // candidate.
  const auto isKnown = [](const OptionalPosition& position) { return position && *position != engine::Vector3(0); };
  OptionalPosition position = CampaignLocation(fromMode);
  if (!isKnown(position)) position = QuestLocation(true);
  if (!isKnown(position)) position = EmptyGateLocation();
  // The second search accepts any active quest with a giver, but comes after the gate, so an
  // undefended gate outranks an unimportant quest.
  if (!isKnown(position)) position = QuestLocation(false);
  if (!isKnown(position)) position = EventLocation();
  if (!isKnown(position)) position = AverageBuildingLocation();
  // If no place is known, the camera stays where the director has put it.
  if (isKnown(position)) m_cameraDirector->ForceUpdate(*position);
}
