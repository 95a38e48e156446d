/*
 * Prepares and lays out the choice of a defender. The ArmySelectStore holds all shared state:
 * Prepare fills it through actions, and Layout and IsCommanderAvailable read it each time they are
 * called. Prepare therefore has to run before a popup with this layout opens.
 */
#include "client/combat/reports/defense/DefenseBuilder.h"

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/DeckSelectView.h"
#include "client/core/text/Localizer.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using ArmySelect::CommanderInfo;
using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

void DefenseBuilder::Prepare(const std::string& commanderId) {
  // Must come first: closing a window opened by Open clears the commanders in the store, which
  // would wipe the list filled below.
  ArmySelectView::CloseWindow();
  const auto target = std::make_shared<ArmySelect::TargetInfo>();
  target->type = ArmySelect::TargetType::SetBaseDefense;
  std::vector<std::string> commanders;
  for (const auto& commander : ClientCommanderUtils::GetValidCommandersForAction("DefendGate")) {
    commanders.push_back(commander->commanderId);
  }
  // Copied before the list is moved away below. Without commanders the ID is empty, as front()
  // must not be called on an empty vector.
  const std::string firstCommanderId = commanders.empty() ? "" : commanders.front();
  Dispatcher::Dispatch(ArmySelect::SetTargetInfo{target});
  Dispatcher::Dispatch(ArmySelect::SetCommanderList{std::move(commanders)});
  Dispatcher::Dispatch(ArmySelect::SetDeckList{ArmyUtils::GetDecksIdsForDisplay(firstCommanderId)});
  const std::string gateDeck = LocalPlayerUtils::GateArmyId();
  // The selections follow the lists they refer to. An empty deck or commander ID dispatches
  // nothing.
  if (!gateDeck.empty()) Dispatcher::Dispatch(ArmySelect::SetDeck{gateDeck});
  if (!commanderId.empty()) Dispatcher::Dispatch(ArmySelect::SetCommander{commanderId});
  Dispatcher::Dispatch(ArmySelect::SetCommanderSelectMode{ArmySelect::CommanderSelectMode::Portrait});
}

std::string DefenseBuilder::Title() {
  return "ID_UI_DEFENSE_BUILDER_TITLE_" + engine::ToUpper(LocalPlayerUtils::Faction());
}
std::string DefenseBuilder::Subtitle() {
  return Localizer::Substitute("ID_UI_MARCH_BUILDER_SELECT_COMMANDER_AND_LOADOUT", "commanderClass",
                               ClientCommanderUtils::GetCommanderClassNameForAction("Attack"));
}

// Find gives null when nothing is selected or the selected ID is no longer in the list; both count
// as unavailable.
bool DefenseBuilder::IsCommanderAvailable() {
  const auto choice = ArmySelect::ArmySelectStore::Instance().GetState();
  const CommanderInfo* commander =
      engine::Find(choice->commanders, choice->selectedCommanderId, &CommanderInfo::commanderId);
  return commander && commander->isAvailable;
}

ElementPtr DefenseBuilder::Layout(const char* headerText, const char* saveButtonText, Hux::Action<> onSaveClicked,
                                  std::optional<bool> isSaveEnabled) {
  const auto choice = ArmySelect::ArmySelectStore::Instance().GetState();
  auto layout = ViewContext::Prefab("Layout", "UI/SharedComponents/BaseDefense/DefenseBuilderLayoutWidget");

  ArmySelectViewProperties army;
  army.armySelectState = choice;
  // Captures `choice` by value, so the function still has its state if it is called after Layout
  // has returned.
  army.renderDeckView = [choice] { return DeckSelectView::Element(*choice); };
  layout->Add(ViewContext::Bind("ArmySelectContainer"))
      ->Add(ViewContext::Element<ArmySelectView>("ArmySelectView", std::move(army)));

  DefenseBuilderStatsProperties stats;
  stats.armySelectState = choice;
  stats.headerText = headerText;
  stats.saveButtonText = saveButtonText;
  // An explicit false also overrides the default; only an absent value falls back to the
  // commander's availability.
  stats.isSaveEnabled = isSaveEnabled.value_or(IsCommanderAvailable());
  stats.onSaveClicked = std::move(onSaveClicked);
  layout->Add(ViewContext::Bind("StatsContainer"))
      ->Add(ViewContext::Element<DefenseBuilderStatsView>("DefenseBuilderStatsView", std::move(stats)));
  return layout;
}
