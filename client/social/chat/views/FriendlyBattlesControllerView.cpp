#include "client/social/chat/views/FriendlyBattlesControllerView.h"

#include <algorithm>

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/ArmySelectActions.h"
#include "client/army/select/ArmySelectView.h"
#include "client/army/select/DeckSelectView.h"
#include "client/combat/reports/defense/DefenseBuilderStatsView.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/window/WindowManager.h"

using ArmySelect::CommanderInfo;
using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

void FriendlyBattlesControllerView::Open(std::optional<FBData> fbData) {
  const auto target = std::make_shared<ArmySelect::TargetInfo>();
  target->type = ArmySelect::TargetType::SetBaseDefense;
  std::vector<std::string> commanders;
  for (const auto& commander : ClientCommanderUtils::GetValidCommandersForAction("DefendGate")) {
    commanders.push_back(commander->commanderId);
  }
  const std::string first = commanders.empty() ? "" : commanders.front();
  Dispatcher::Dispatch(ArmySelect::SetTargetInfo{target});
  Dispatcher::Dispatch(ArmySelect::SetCommanderList{std::move(commanders)});
  Dispatcher::Dispatch(ArmySelect::SetDeckList{ArmyUtils::GetDecksIdsForDisplay(first)});
  const std::string gateDeck = LocalPlayerUtils::GateArmyId();
  if (!gateDeck.empty()) Dispatcher::Dispatch(ArmySelect::SetDeck{gateDeck});
  Dispatcher::Dispatch(ArmySelect::SetCommanderSelectMode{ArmySelect::CommanderSelectMode::Portrait});
  ReactPopup::Open<FriendlyBattlesControllerView>(
      "ID_UI_DEFENSE_BUILDER_TITLE_" + Localizer::ToUpper(LocalPlayerUtils::Faction()),
      Localizer::Substitute("ID_UI_MARCH_BUILDER_SELECT_COMMANDER_AND_LOADOUT", "commanderClass",
                            ClientCommanderUtils::GetCommanderClassNameForAction("Attack")),
      HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, {.fbData = std::move(fbData)});
}

ElementPtr FriendlyBattlesControllerView::Render() {
  const auto choice = ArmySelect::ArmySelectStore::Instance().GetState();
  const auto chosen = std::ranges::find(choice->commanders, choice->selectedCommanderId, &CommanderInfo::commanderId);
  auto root = GetComponentRoot();
  auto layout = root->Add(Prefab("Layout", "UI/SharedComponents/BaseDefense/DefenseBuilderLayoutWidget"));

  ArmySelectViewProperties army;
  army.armySelectState = choice;
  army.renderDeckView = [choice] { return DeckSelectView::Element(*choice); };
  layout->Add(Bind("ArmySelectContainer"))->Add(Element<ArmySelectView>("ArmySelectView", std::move(army)));

  DefenseBuilderStatsProperties stats;
  stats.armySelectState = choice;
  stats.saveButtonText = "ID_UI_SAVE_DEFENSE";
  stats.headerText = "ID_UI_DEFENSE_BUILDER_STATS";
  stats.isSaveEnabled = chosen != choice->commanders.end() && chosen->isAvailable;
  if (stats.isSaveEnabled) stats.onSaveClicked = {this, &FriendlyBattlesControllerView::OnSave};
  layout->Add(Bind("StatsContainer"))
      ->Add(Element<DefenseBuilderStatsView>("DefenseBuilderStatsView", std::move(stats)));
  return root;
}

void FriendlyBattlesControllerView::OnSave() {
  auto* battles = Hux::Zentro::Hub::Find<FriendlyBattlesManager>();
  if (!battles) return;
  if (!props->fbData) {
    return battles->ShareFriendlyBattleChallenge(armySelect->selectedCommanderId, armySelect->selectedDeckId,
                                                 [](const std::string& error) { Finish(error, "throwing hands"); });
  }
  FBData accepted = *props->fbData;
  accepted.chalSelectedCommanderId = armySelect->selectedCommanderId;
  accepted.chalSelectedDeckId = armySelect->selectedDeckId;
  battles->StartFriendlyBattlesCombat(accepted, [](const std::string& error) { Finish(error, "Here we go!"); });
}

// After a refusal the player may choose again.
void FriendlyBattlesControllerView::Finish(const std::string& error, const char* text) {
  constexpr float kDelay = 0.15f, kLasts = 1.5f;
  if (!error.empty()) return FloatingTextManager::SpawnTextUI(error);
  Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  UISurfaceQueueManager::Instance()->Add(
      [text](const engine::Value&, const auto&) { FloatingTextManager::SpawnTextUI(text); }, kDelay, kLasts);
}
