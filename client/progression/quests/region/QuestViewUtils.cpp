/*
 * Finds where a quest giver stands, starts tours on the world map and plays fullscreen
 * transitions. The StartTour methods each build a find command with the local player's uid, and
 * SearchFor wraps it in a source on the map for the tour manager. The two transitions differ only
 * in the settings that they read from CurveManager or fix themselves. Play turns these into phase
 * lengths and picks the overlay's effect by QuestingUI::TransitionMode.
 */
#include "client/progression/quests/region/QuestViewUtils.h"

#include "client/fx/CurveManager.h"
#include "client/progression/quests/screens/QuestingUI.h"
#include "client/progression/tours/TourManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/FindCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/TransitionOverlay.h"
#include "client/world/data/WorldManager.h"
#include "client/world/finder/LocateUtils.h"
#include "engine/core/Log.h"

using SourceType = LocateUtils::SourceType;

std::optional<engine::Vector3> QuestViewUtils::GetGiverPosition(std::string_view giverId) {
  // The id is first tried as an unlock id, which may lead to a locator with another id. If there
  // is no such locator, the giver id itself is used as the locator id.
  const RegionLocatorConfig* locator = RulesFacade::Instance().GetRegionLocatorConfigFromUnlockId(giverId);
  const auto position = LocalBuildingUtils::GetLocatorPosition(locator ? std::string_view(locator->id) : giverId);
  if (!position) engine::log::Error("No locator data found for questGiverConfig id = {}", giverId);
  return position;
}

// ---- Tours on the world map

static void SearchFor(SourceType type, const WorldManager::Command& nearest) {
  TourManager::Instance().GoThere(LocateUtils::SourceOnMap({}, type, nearest));
}

void QuestViewUtils::StartTourToNearestObject(std::string_view harvestableType, bool bRally) {
  const std::int64_t uid = LocalPlayerUtils::uid();
  const std::string type(harvestableType);
  const bool isAny = type == "HarvestAny" || type == "ANY" || type == "Any";
  if (isAny || LocateUtils::IsHarvestableType(type)) {
    // "Any" is passed on as an empty type. Only this command carries bRally; the searches by id
    // and by item below go without it.
    SearchFor(SourceType::WorldHarvest, WorldShared::FindHarvestableTypeCommand{uid, isAny ? "" : type, bRally});
  } else if (WorldRulesFacade::Instance().worldRules->WorldHarvestables.Find(type)) {
    SearchFor(SourceType::WorldHarvest, WorldShared::FindHarvestableCommand{uid, type});
  } else {
    // What is neither a known type nor the id of a row is taken for an item, so an unknown name
    // ends up here too.
    SearchFor(SourceType::WorldHarvest,
              WorldShared::FindItemCommand{uid, WorldShared::FindType::HarvestWithItem, type, 0});
  }
}

void QuestViewUtils::StartTourToStealable(std::string_view harvestableType, bool isRally,
                                          WorldShared::EntityFaction faction) {
  // Only "HarvestAny" turns into the empty item here. "ANY" and "Any", which
  // StartTourToNearestObject accepts, would be searched for as item names.
  const std::string item(harvestableType == "HarvestAny" ? "" : harvestableType);
  SearchFor(SourceType::Combat,
            WorldShared::FindStealableCommand{LocalPlayerUtils::uid(), item, LocateUtils::GuessPower(),
                                              AllianceUtils::LocalAID(), isRally, faction});
}

void QuestViewUtils::StartTourToAttackableWithResource(std::string_view itemId, WorldShared::EntityFaction faction) {
  SearchFor(SourceType::Combat,
            WorldShared::FindAttackableCommand{LocalPlayerUtils::uid(), std::string(itemId), LocateUtils::GuessPower(),
                                               AllianceUtils::LocalAID(), faction});
}

// ---- Transitions

namespace {

// Not every mode reads every field: modes 1 to 3 split `pop` into phases and mode 4 uses
// `crossfade` instead. The scales matter to mode 1 alone, and `direction` to mode 3 alone.
struct TransitionSettings {
  float pop, crossfade, scaleFrom, scaleTo;
  int direction;
  bool disableInput;
};

void Play(const TransitionSettings& settings, const Hux::Action<>& screenCoveredCb) {
  const CurveManager& curves = CurveManager::Instance();
  TransitionOverlay* overlay = TransitionOverlay::Instance();
  // The percentages are used as plain factors. With a pop of 2, a FadePercent of 0.5 and a
  // FadeOutPercent of 0.4, base is 1 and the fade out lasts 0.4.
  const float base = settings.pop * curves.FadePercent;
  const float fadeOut = base * curves.FadeOutPercent, fadeHold = base * curves.FadeHoldPercent,
              fadeIn = base * curves.FadeInPercent;
  // Without an overlay the mode is 0, so no branch below uses the null pointer.
  const int mode = overlay ? QuestingUI::TransitionMode : 0;
  if (mode == 1) {
    overlay->TransitionTextureInOut(fadeOut, fadeHold, fadeIn, engine::Color(1), engine::Vector3(settings.scaleFrom),
                                    engine::Vector3(settings.scaleTo), settings.disableInput, screenCoveredCb);
  } else if (mode == 2) {
    overlay->TransitionInOut(fadeOut, fadeHold, fadeIn, curves.BgColor, settings.disableInput, screenCoveredCb);
  } else if (mode == 3) {
    overlay->TransitionWipeInOut(fadeOut, fadeHold, fadeIn, curves.BgColor, settings.direction, settings.direction,
                                 settings.disableInput, screenCoveredCb);
  } else if (mode == 4) {
    overlay->TransitionCrossfade(settings.crossfade, settings.disableInput, screenCoveredCb);
  } else if (screenCoveredCb) {
    // No effect will cover the screen, so the callback runs at once; otherwise the caller's next
    // step would never happen. It may be empty, as it is by default.
    screenCoveredCb();
  }
}

}  // namespace

// In mode 1 the texture goes from scale 1 to 1.2. Input is not disabled, unlike in
// PlayTransitionOut.
void QuestViewUtils::PlayTransitionIn(const Hux::Action<>& screenCoveredCb) {
  const CurveManager& curves = CurveManager::Instance();
  Play({curves.ZoomInPopDuration, curves.ZoomInCrossfadeDuration, 1, 1.2f, 1, false}, screenCoveredCb);
}

// In mode 1 the texture goes from scale 1.5 to 1, and in mode 3 the wipe gets the opposite
// direction to that of PlayTransitionIn.
void QuestViewUtils::PlayTransitionOut(const Hux::Action<>& screenCoveredCb) {
  const CurveManager& curves = CurveManager::Instance();
  Play({curves.ZoomOutPopDuration, curves.ZoomOutCrossfadeDuration, 1.5f, 1, -1, true}, screenCoveredCb);
}
