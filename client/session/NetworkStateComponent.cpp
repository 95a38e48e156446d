/*
 * Draws the connection problems that NetworkStateManager holds. NetworkStateComponent picks the
 * categories that matter in the current mode, looks for the worst state among them and adds at
 * most one widget, filled from the reported props. It redraws when the manager or the view state
 * tracker sends an event, or when its own polling sees a mode transition begin or end. The two
 * overlays just show their props, while WifiWidget also runs a timer that decides when its icon
 * may appear.
 */
#include "client/session/NetworkStateComponent.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/modes/GameModeCog.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NetworkStateManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewStateTracker;
using WylGameplay::GameModeCog;

// ---- Choice of the widget

static std::string TextOr(const std::string& text, const char* fallback) { return text.empty() ? fallback : text; }

static bool IsBattleMode(std::string_view mode) {
  return mode == GameModeCog::MODE_COMBAT || mode == GameModeCog::TRANSITION_TO_COMBAT ||
         mode == GameModeCog::MODE_COMBAT_RALLY_SUMMARY;
}

// Texts that were left out get generic ones. The icon and texture get no fallback, so with neither
// set the overlay has no picture.
static BlockInteractionDisconnectedProperties DisconnectedProperties(const NetworkStateManager::IssueProps& issue) {
  BlockInteractionDisconnectedProperties props;
  props.title = TextOr(issue.Title, "ID_NETWORK_STATE_GENERIC_TITLE_DISCONNECTED");
  props.description = TextOr(issue.Description, "ID_FATAL_ERROR_MESSAGE");
  props.iconPath = issue.IconSpriteName;
  props.texturePath = issue.IconTextureName;
  props.buttonLabel = TextOr(issue.ButtonLabel, "ID_NETWORK_STATE_GENERIC_BUTTON_DISCONNECTED");
  props.buttonCallback = issue.ButtonCallback;
  props.showVisualBlock = issue.VisualBlock;
  props.blockInput = issue.UIInputBlock;
  return props;
}

static BlockInteractionProperties BadProperties(const NetworkStateManager::IssueProps& issue) {
  BlockInteractionProperties props;
  // A title alone is enough to show the message, but the title itself is not displayed. With a
  // title and no description, the player reads the generic description.
  props.showMessage = !issue.Description.empty() || !issue.Title.empty();
  props.description = TextOr(issue.Description, "ID_NETWORK_STATE_GENERIC_DESCRIPTION_BAD");
  props.iconPath = TextOr(issue.IconSpriteName, "ui_02_icn_wifi_01");
  props.showVisualBlock = issue.VisualBlock;
  props.blockInput = issue.UIInputBlock;
  return props;
}

ElementPtr NetworkStateComponent::Render() {
  using enum NetworkStateManager::Category;
  using enum NetworkStateManager::IssueState;
  ElementPtr root = GetComponentRoot();
  const GameModeCog* modes = GameModeCog::GetInstance();
  const NetworkStateManager* network = Hux::Zentro::Hub::Find<NetworkStateManager>();
  // The flag comes from CheckTransition, so it can lag behind the real transition by about half a
  // second.
  if (m_lastIsTransitioning || !network) return root;
  const bool isBattle = modes && IsBattleMode(modes->GetCurrentStateName());
  // Without a GameModeCog this counts as no battle. The order matters when both categories have
  // the same state: the props of Zentro are then looked up first.
  const std::vector<NetworkStateManager::Category> categories =
      isBattle ? std::vector{Combat} : std::vector{Zentro, WorldServer};
  // Returns a copy, or blank props if the reporter gave none; the functions above then fill in the
  // generic texts.
  const auto propsOf = [&](NetworkStateManager::IssueState state) {
    const NetworkStateManager::IssueProps* props = network->GetFirstIssueProps(categories, state);
    return props ? *props : NetworkStateManager::IssueProps();
  };
  // Each state is checked across the whole list before the next milder one. If Zentro is Weak and
  // WorldServer is Disconnected, the player sees the disconnection, with the props of WorldServer.
  if (network->HasCategoriesWithIssueState(categories, Disconnected)) {
    root->Add(Element<BlockInteractionDisconnectedWidget>("BlockInteractionDisconnectedWidget",
                                                          DisconnectedProperties(propsOf(Disconnected)), Flags::UI));
  } else if (network->HasCategoriesWithIssueState(categories, Bad)) {
    root->Add(Element<BlockInteractionWidget>("BlockInteractionWidget", BadProperties(propsOf(Bad)), Flags::UI));
  } else if (network->HasCategoriesWithIssueState(categories, Weak)) {
    root->Add(
        Element<WifiWidget>(isBattle ? "WifiWidgetTrue" : "WifiWidgetFalse", {.isCombatMode = isBattle}, Flags::UI));
  }
  return root;
}

void NetworkStateComponent::ComponentDidMount() {
  constexpr int kCheckIntervalMS = 500;
  const Hux::Action<> markDirty(this, &ViewComponent::MarkDirty);
  if (auto* tracker = ViewStateTracker::Instance()) tracker->OnViewStateChange += markDirty;
  if (auto* network = Hux::Zentro::Hub::Find<NetworkStateManager>()) network->OnChanged += markDirty;
  // Transitions are polled, as neither event above is tied to them.
  m_checking = Hux::Coroutines::SetInterval({this, &NetworkStateComponent::CheckTransition}, kCheckIntervalMS);
}

void NetworkStateComponent::ComponentWillUnmount() {
  // Names the same object and method as in ComponentDidMount, because the removal goes by that
  // pair and not by a stored handle.
  const Hux::Action<> markDirty(this, &ViewComponent::MarkDirty);
  if (auto* tracker = ViewStateTracker::Instance()) tracker->OnViewStateChange -= markDirty;
  if (auto* network = Hux::Zentro::Hub::Find<NetworkStateManager>()) network->OnChanged -= markDirty;
  Hux::Coroutines::ClearInterval(m_checking);
}

void NetworkStateComponent::CheckTransition() {
  const bool isTransitioning = GameModeCog::IsTransitioning();
  if (engine::SetIfChanged(m_lastIsTransitioning, isTransitioning)) MarkDirty();
}

// ---- Overlays

ElementPtr BlockInteractionWidget::Render() {
  auto root = Prefab("CriticalOverlay", "UI/SharedComponents/NetworkState/CriticalOverlay", GOP(), Flags::UI);
  auto container = root->Add(Bind("Container"));
  container->Add(Bind("BlockerImage", GOP().SetIsRendering(props->showVisualBlock)));
  container->Add(Bind("BlockerTap", GOP().SetActive(props->blockInput)));
  auto layout = container->Add(Bind("MessageScreenLayout"));
  layout->Add(Bind("MessageDesc", GOP().SetActive(props->showMessage).SetLabelText(props->description)));
  layout->Add(Bind("Icon", GOP().SetSpriteName(props->iconPath)));
  return root;
}

ElementPtr BlockInteractionDisconnectedWidget::Render() {
  const bool hasTexture = !props->texturePath.empty();
  auto root = Prefab("DisconnectedOverlay", "UI/SharedComponents/NetworkState/DisconnectedOverlay", GOP(), Flags::UI);
  auto container = root->Add(Bind("Container"));
  container->Add(Bind("BlockerImage", GOP().SetIsRendering(props->showVisualBlock)));
  container->Add(Bind("BlockerTap", GOP().SetActive(props->blockInput)));
  auto message = container->Add(Bind("Message"));
  message->Add(Bind("MessageTitle", GOP().SetLabelText(props->title)));
  message->Add(Bind("MessageDesc", GOP().SetLabelText(props->description)));
  // The texture wins over the icon if both are set. An empty icon path hides the icon.
  message->Add(Bind("Icon", GOP().SetActive(!hasTexture && !props->iconPath.empty()).SetSpriteName(props->iconPath)));
  message->Add(Bind("Texture", GOP().SetActive(hasTexture).SetTexturePath(props->texturePath)));
  message->Add(Bind("CTAContainer"))
      ->Add(CTAButtonView::Element(
          "CTAButton", {.label1 = props->buttonLabel, .useContainerBounds = true, .onClick = props->buttonCallback}));
  return root;
}

// ---- The icon for a weak connection

ElementPtr WifiWidget::Render() {
  if (props->isCombatMode) engine::log::Warning("RenderCombat");
  // A redraw before the timer runs out keeps the last decision. Without this check, a redraw one
  // second into a display would find 29 seconds left of a 30-second cooldown and hide the icon too
  // early.
  if (timeTillRerender <= 0) UpdateVisibility();
  if (!isVisible_) return nullptr;
  return Prefab(props->isCombatMode ? "WifiWidgetCombat" : "WifiWidget", "UI/SharedComponents/NetworkState/WeakWifi",
                GOP(), Flags::UI);
}

void WifiWidget::UpdateVisibility() {
  const bool isCombat = props->isCombatMode;
  const ClientConfig::Info& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  const float cooldown = isCombat ? config.WeakNetworkCooldownCombatSec : config.WeakNetworkCooldownNotCombatSec;
  // A reference, so that the assignment below updates the static time for this mode. As the times
  // are static, a widget created later still waits out the cooldown.
  std::int64_t& lastVisible = isCombat ? lastVisibleCombatTS : lastVisibleNotCombatTS;
  const std::int64_t now = Hux::Time::Now();
  // The subtraction is done in integers first. A float near 1,700,000,000 moves in steps of 128,
  // so converting the times before subtracting would lose the seconds.
  const float secondsLeft = cooldown - static_cast<float>(now - lastVisible);
  isVisible_ = secondsLeft <= 0;
  if (!isVisible_) {
    // With a cooldown of 30 and a last display at 1000, a check at 1010 leaves 20 seconds, and the
    // next check comes after that time.
    timeTillRerender = secondsLeft;
    return;
  }
  // The cooldown runs from the start of a display, not its end. With a cooldown of 30, the check
  // after a 7-second battle display finds 23 seconds left and hides the icon; with a cooldown of
  // 5, it would begin another display.
  lastVisible = now;
  timeTillRerender = isCombat ? kAnimationCombatDuration : kAnimationNotCombatDuration;
}

void WifiWidget::ComponentDidMount() { NoxTimeManager::Instance().OnUpdate += {this, &WifiWidget::OnFrame}; }
void WifiWidget::ComponentWillUnmount() { NoxTimeManager::Instance().OnUpdate -= {this, &WifiWidget::OnFrame}; }

// Frame time only schedules the next check, and the server's clock decides its result. If the two
// drift apart and a second is still left, UpdateVisibility simply sets the timer again.
void WifiWidget::OnFrame() {
  timeTillRerender -= engine::time::FrameTime();
  if (timeTillRerender <= 0) MarkDirty();
}
