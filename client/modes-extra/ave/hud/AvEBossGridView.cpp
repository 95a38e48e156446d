/*
 * Shows the bosses of a run as a row of icons. Render looks up the elite commanders that the run's
 * configuration lists for the player's faction, and these give the order of the row. For
 * TeamProgress, AddTeam takes the statuses from the summary of one squad; for the other styles,
 * AddAll shows the bosses without progress. Statuses and archetypes belong to a commander by
 * position alone, so the lists must keep the same order.
 */
#include "client/modes-extra/ave/hud/AvEBossGridView.h"

#include <algorithm>
#include <numeric>

#include "client/fx/AudioClick.h"
#include "client/modes-extra/ave/hud/AvEBossIconView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/data/RandomMC.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/GridViewComponent.h"
#include "engine/core/Find.h"

using AvE::UIDisplayStyle;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;

ElementPtr AvEBossGridView::Render() {
  // The configuration of an existing run takes precedence over the id given for the time before a
  // run.
  const std::string& configId = props->aveData ? props->aveData->aveConfigId : props->aveConfigId;
  auto root = GetComponentRoot();
  auto grid = root->Add(Element<ReactiveViewLayer::GridViewComponent>("GridView", {.elementWidth = props->spacing}));
  const auto* type = AvEUtils::GetConfig(configId);
  const auto* elites = type ? type->eliteCommanderIds.Find(LocalPlayerUtils::Faction()) : nullptr;
  // An unknown configuration or a faction without elites leaves an empty grid, not an error.
  if (!elites) return root;
  if (props->style == UIDisplayStyle::TeamProgress) {
    AddTeam(*grid, *elites);
  } else {
    AddAll(*grid, *elites, configId);
  }
  return root;
}

// Returns the archetypes of the current run's bosses.
static std::vector<std::string> ArchetypesOfRun() {
  // The run comes from the store and not from the properties, so this also works for a grid that
  // was given no run data.
  const auto run = AvEStore::Instance().GetState()->AvEData;
  return run ? run->archetypes : std::vector<std::string>();
}

void AvEBossGridView::AddTeam(ViewElement& grid, const Commanders& elites) const {
  if (!props->aveData) return;
  const auto* summary = engine::FindByKey(props->aveData->summaries, props->instanceId);
  if (!summary) return;
  const auto archetypes = ArchetypesOfRun();
  const auto& bosses = summary->bosses;
  // The three lists are read with the same index, so the shortest one sets the limit. With 3
  // statuses, 5 elites and 2 archetypes, 2 icons are shown; with no run in the store, none.
  const std::size_t count = std::min({bosses.size(), elites.size(), archetypes.size()});
  for (std::size_t i = 0; i < count; ++i) {
    AvEBossIconProperties icon;
    icon.commanderId = elites[i];
    icon.scale = props->scale;
    icon.status = bosses[i];
    icon.archetype = archetypes[i];
    if (props->onPressed) {
      // The handler holds a copy of the action instead of a pointer to this view, so it does not
      // depend on the view's lifetime.
      icon.onPressed = [onPressed = props->onPressed](const std::string& id) {
        AudioClick::Play();
        onPressed(id);
      };
    }
    grid.Add(Element<AvEBossIconView>(std::to_string(i), std::move(icon)));
  }
}

// Returns an example of a boss's archetype, because the archetypes are unknown before a run begins. A boss always gets
// the same example.
static std::string ExampleOf(const AvE::AvETypeConfig& type, std::size_t index, const std::string& configId) {
  const auto* configs = type.eliteConfigs.Find(LocalPlayerUtils::Faction());
  // Also makes sure that the random range below has at least one entry.
  if (!configs || index >= configs->size() || (*configs)[index].archetypes.empty()) return {};
  const auto& archetypes = (*configs)[index].archetypes;
  const std::string kind = AvEUtils::GetAvEType(configId);
  // The seed is the sum of the character codes of the kind plus index + 1, so it depends on
  // nothing that changes between renders. For a kind "ab", the first boss gets 97 + 98 + 1 = 196
  // and the second 197.
  RandomMC random(RandomMC::GetSeed(std::accumulate(kind.begin(), kind.end(), static_cast<std::int64_t>(index + 1))));
  return archetypes[random.Range(0, static_cast<std::int32_t>(archetypes.size()))];
}

// Returns 0 for a commander without a configuration, which makes the icon hide its power.
static std::int32_t PowerOf(const AvE::AvEDifficultyConfig& difficulty, const std::string& commanderId) {
  const AvENPCConfig* npc = AvEUtils::GetEliteConfig(difficulty.aveId, commanderId);
  return npc ? AvEUtils::CalculateArmyPower({.type = AvE::NodeType::Boss}, *npc, difficulty) : 0;
}

void AvEBossGridView::AddAll(ViewElement& grid, const Commanders& elites, const std::string& configId) const {
  const auto* type = AvEUtils::GetConfig(configId);
  const auto* difficulty = AvEUtils::GetDifficultyConfig(configId);
  if (!type || !difficulty) return;
  const bool isOfRun = props->style == UIDisplayStyle::OverallProgress;
  const auto archetypes = isOfRun ? ArchetypesOfRun() : std::vector<std::string>();
  // std::cmp_less compares the values without converting the sign, so a negative maxElites would
  // give no icons instead of turning into a huge limit.
  for (std::size_t i = 0; i < elites.size() && std::cmp_less(i, difficulty->maxElites); ++i) {
    AvEBossIconProperties icon;
    icon.commanderId = elites[i];
    icon.scale = props->scale;
    // This is no real progress: it only selects the normal look of the icon.
    icon.status = AvE::NodeStatus::Actionable;
    if (isOfRun) {
      // A boss beyond the known archetypes is still shown, just without an archetype, whereas
      // AddTeam would leave it out.
      if (i < archetypes.size()) icon.archetype = archetypes[i];
    } else {
      icon.archetype = ExampleOf(*type, i, configId);
    }
    if (props->style == UIDisplayStyle::Difficulty) icon.armyPower = PowerOf(*difficulty, elites[i]);
    grid.Add(Element<AvEBossIconView>(elites[i], std::move(icon)));
  }
}
