/*
 * Draws the commander selection from the state in the ArmySelectStore and keeps track of the one
 * window that shows it. Input does not change the view directly: handlers dispatch actions, and
 * the next render shows the new state. Render looks up the chosen commander once and passes the
 * details to a header, to either a portrait or a grid, and to an optional deck view. The window is
 * remembered through a weak pointer, and the commanders in the store are cleared once for each
 * window, either by CloseWindow or by the listener that SetWindow adds.
 */
#include "client/army/select/ArmySelectView.h"

#include <utility>

#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/loot/RewardInfoViews.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/NoxTagsModal.h"
#include "client/ui/kit/ToggleButtonView.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"

using ArmySelect::CommanderInfo;
using ArmySelect::CommanderSelectMode;
using ArmySelect::RecommendationType;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

// ---- The window

static std::weak_ptr<Hux::WindowInfo> selectionWindow;

// Clears the list and the choice together. Otherwise the store would keep the id of a commander
// who is no longer listed.
static void ClearCommanders() {
  Dispatcher::Dispatch(ArmySelect::SetCommanderList{});
  Dispatcher::Dispatch(ArmySelect::SetCommander{});
}

void ArmySelectView::CloseWindow() {
  // Forgets the window before closing it. The Closed listener then sees that it no longer belongs
  // to the current window and leaves the store alone, whether it runs during Close or only after
  // the fade.
  const auto openWindow = std::exchange(selectionWindow, {}).lock();
  auto* windows = Hux::WindowManager::Instance();
  // With no window open there is nothing to close, and the store stays as it is.
  if (!openWindow || !windows) return;
  windows->Close(openWindow->layer, openWindow->name, openWindow->initData->sourceName);
  ClearCommanders();  // immediately, because the store gets the next window's commanders while this one fades out
}

void ArmySelectView::SetWindow(const Hux::WindowInfoPtr& window) {
  if (!window) return;
  // Weak, so that this variable does not keep a closed window alive. A second call replaces the
  // first window, whose listener then does nothing.
  selectionWindow = window;
  window->AddListenerOnce(Hux::WindowInfo::Event::Closed, [](const Hux::WindowInfoPtr& closed) {
    // Also true when another window has taken over in the meantime; clearing now would wipe that
    // window's commanders.
    if (selectionWindow.lock() != closed) return;  // CloseWindow has already cleared the commanders
    selectionWindow.reset();
    ClearCommanders();
  });
}

// ---- Rendering

ElementPtr ArmySelectView::Render() {
  const ArmySelect::ArmySelectState& choice = *props->armySelectState;
  // Null when nobody is chosen or the chosen id is not in the list, for example right after the
  // commanders were cleared. The code below must allow for that.
  const CommanderInfo* selected =
      engine::Find(choice.commanders, choice.selectedCommanderId, &CommanderInfo::commanderId);

  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("ArmySelectWidget", "UI/SharedComponents/ArmySelect/ArmySelectWidget"));
  ArmySelectHeaderProperties header;
  header.commanderId = choice.selectedCommanderId;
  header.commanderSelectMode = choice.commanderSelectMode;
  if (selected) header.recommendationType = selected->recommendationType;
  widget->Add(Bind("HeaderContainer"))->Add(Element<ArmySelectHeaderView>("ArmySelectHeaderView", std::move(header)));

  auto top = widget->Add(Bind("TopContainer"));
  if (choice.commanderSelectMode == CommanderSelectMode::Portrait) {
    top->Add(Element<CommanderSelectPortraitView>("PortraitView", GetSelectedCommanderProperties(selected)));
  } else {
    CommanderSelectGridProperties grid;
    grid.commanders = choice.commanders;
    // The grid can highlight several commanders, but this screen passes exactly one id. An empty
    // id matches no listed commander, so nothing is highlighted.
    grid.selectedCommanderIds = {choice.selectedCommanderId};
    grid.onCommanderPressed = [](const std::string& id) { Dispatcher::Dispatch(ArmySelect::SetCommander{id}); };
    top->Add(Element<CommanderSelectGridView>("GridView", std::move(grid)));
  }
  auto bottom = widget->Add(Bind("BottomContainer"));
  if (props->renderDeckView) bottom->Add(props->renderDeckView());
  return root;
}

// Copies what the portrait needs, so that it does not have to read the store. The state must have
// its `targetInfo` set by now, as it is read without a check.
CommanderSelectPortraitProperties ArmySelectView::GetSelectedCommanderProperties(const CommanderInfo* selected) const {
  const ArmySelect::ArmySelectState& choice = *props->armySelectState;
  CommanderSelectPortraitProperties portrait;
  portrait.commanderId = choice.selectedCommanderId;
  // Paging needs at least two commanders to switch between.
  portrait.showPageButtons = choice.commanders.size() > 1;
  portrait.targetType = choice.targetInfo->type;
  // Wounded commanders can fight in campaigns, so their health is not passed on: the portrait
  // keeps its default health and shows the commander as available.
  if (choice.targetInfo->type == ArmySelect::TargetType::Campaign) {
    portrait.isAvailable = true;
  } else if (selected) {
    portrait.commanderHealth = selected->health;
    portrait.canRecover = selected->canRecover;
    portrait.isAvailable = selected->isAvailable;
    portrait.isRecovering = selected->isRecovering;
  }
  return portrait;
}

// ---- The header

ElementPtr ArmySelectHeaderView::Render() {
  // The two lookups can fail independently. Without a config, the header names the gate as
  // undefended; without the player's own data for this commander, the level is hidden.
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(props->commanderId);
  const auto commander = CommanderUtils::GetCommanderData(props->commanderId);
  const ArmySelectConfig* selectConfig = ArmySelectConfig::Instance();
  auto root = GetComponentRoot();
  auto header = root->Add(Prefab("ArmySelectHeaderWidget", "UI/SharedComponents/ArmySelect/ArmySelectHeaderWidget"));
  header->Add(Bind("NameLabel", GOP().SetLabelText(config ? config->FlavorName() : "ID_GATE_UNDEFENDED")));
  header->Add(Bind(
      "Level", GOP().SetActive(commander != nullptr).SetLabelText(commander ? std::to_string(commander->level) : "")));
  header->Add(Bind("InfoCollider", GOP().SetOnClick(this, &ArmySelectHeaderView::OnInfoClicked)));

  ToggleButtonProperties toggle;
  // The toggle mirrors the mode in the store. A press only dispatches the new mode, and the button
  // follows with the next render.
  toggle.isToggled = props->commanderSelectMode == CommanderSelectMode::Grid;
  toggle.onToggled = [](bool isOn) {
    Dispatcher::Dispatch(
        ArmySelect::SetCommanderSelectMode{isOn ? CommanderSelectMode::Grid : CommanderSelectMode::Portrait});
  };
  std::string recommendation;
  CommanderTagsProperties tags;
  // Without the config asset the header still works, but the toggle has no sprites, and no
  // recommendation or tags are shown.
  if (selectConfig) {
    toggle.toggleOnSprite = selectConfig->CommanderPortraitToggleButtonSprite;
    toggle.toggleOffSprite = selectConfig->CommanderGridToggleButtonSprite;
    if (props->recommendationType != RecommendationType::None) {
      recommendation = selectConfig->GetRecommenationSprite(props->recommendationType);
    }
    for (const auto& tag : config ? config->tags : std::vector<std::string>()) {
      const TagInfo* info = ArmySelectConfig::GetTagInfo(tag);
      // Tags that are unknown or not meant for this screen are left out here. The modal behind
      // OnInfoClicked gets the full list.
      if (info && info->showInArmySelect) tags.tags.push_back(tag);
    }
  }
  header->Add(Bind("ToggleButtonContainer"))->Add(Element<ToggleButtonView>("ToggleButtonView", std::move(toggle)));
  header->Add(Bind("RecommendationIcon", GOP()
                                             .SetIsRendering(!recommendation.empty())
                                             .SetSpriteName(recommendation)
                                             .SetOnClick(this, &ArmySelectHeaderView::OnRecommendationIconClicked)));
  header->Add(Bind("TagsContainer"))->Add(Element<CommanderTagsView>("CommanderTagsView", std::move(tags)));
  return root;
}

void ArmySelectHeaderView::OnRecommendationIconClicked() {
  // The icon is bound with its click handler even when it is not rendered, so a tap can arrive
  // although there is nothing to explain.
  if (props->recommendationType == RecommendationType::None) return;
  AudioClick::Play();
  RecomendationInfoControllerView::Open(props->recommendationType);
}

void ArmySelectHeaderView::OnInfoClicked() {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(props->commanderId);
  // The collider is there for the undefended gate, too, which has no commander to describe.
  if (!config) return;
  NoxTagsModal::Open(config->FlavorName(), config->tags, "ID_UI_HERO_DETAILS",
                     {this, &ArmySelectHeaderView::OnHeroDetailsClicked});
}

// Runs from the button in the tags modal and opens the commander who is in the header at that
// moment.
void ArmySelectHeaderView::OnHeroDetailsClicked() { CommanderInfoWindow3::Open(props->commanderId); }
