/*
 * Runs the window with the campaign map, from its setup until a battle or another mode takes over.
 * Open packs the caller's arguments into InitInfo, which SetupWindow reads back before it fills
 * the map and subscribes to drags, ticks and changes of the window stack. Those events then drive
 * the rest: ticks refresh the collect button, and stack changes block the map or, after a short
 * pause, let it continue. m_visualState records what the map is doing and decides which of these
 * reactions apply. TeardownWindow drops the subscriptions made by hand and the pending timeout.
 */
#include "client/progression/campaign/CampaignPopup.h"

#include <algorithm>
#include <limits>

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/campaign/CampaignRewards.h"
#include "client/progression/campaign/CharacterBox.h"
#include "client/progression/campaign/map/CampaignBackground.h"
#include "client/progression/campaign/map/CampaignChapters.h"
#include "client/progression/campaign/map/CampaignColumns.h"
#include "client/progression/campaign/map/CampaignMapParts.h"
#include "client/progression/campaign/map/CampaignNodeView.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/store/StoreManager.h"
#include "client/store/StoreWindow.h"
#include "client/ui/hud/WindowHeader.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/BackgroundManager.h"
#include "client/world/camera/CameraUtils.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(CampaignPopup, NoxPopup);

using Hux::Localizer;
using Hux::WindowManager;
using ReactiveViewLayer::Dispatcher;
using WylGameplay::GameModeCog;

static engine::Ref<CampaignPopup> campaignPopup;

// Null unless a map window is between SetupWindow and TeardownWindow, so callers must check.
CampaignPopup* CampaignPopup::Instance() { return campaignPopup.Get(); }

// ---- Opening and closing

Hux::WindowInfoPtr CampaignPopup::Open(const Hux::Action<bool>& cb, const std::string& highlightNid,
                                       std::string_view sourceMode) {
  // sourceMode is copied into a string because the view may not outlive this call, while the
  // window reads InitInfo later.
  return Window::Show(QueltWindowLayer::GameplayOverlay(), NAME, InitInfo{cb, highlightNid, std::string(sourceMode)});
}

void CampaignPopup::SetupWindow() {
  m_initInfo = InitData<InitInfo>();
  campaignPopup = this;
  // A negative count means that none has been shown yet, so the current balance becomes the
  // starting point. Later openings keep the count from before.
  if (CampaignManager::Instance()->TokensShown < 0) CampaignManager::Instance()->TokensShown = LocalPlayerUtils::camp();
  // The locations must exist before the columns and the background, which are both set up from
  // them.
  m_nodeLocations.emplace(CampaignManager::Instance()->Map());
  m_rewards = &Owner().GetOrAdd<CampaignRewards>();
  Columns->Begin(*this, *m_nodeLocations);
  ScrollView->ResetPosition();
  CampaignBackground->Setup(*m_nodeLocations);
  CampaignChapters->CreateChapters(*this);
  CampaignMastery->updateState();
  // Before the first completed node the buttons are invisible, though MakeButtons still creates
  // them.
  if (CampaignManager::Instance()->GetCompletedNodes().empty()) ButtonContainer->SetAlpha(0);

  SetHudState(HUDVisibilityFlags::CampaignBattleOverview, HUDCurrencyFlags::Store_Campaign, "");
  NoxPopup::SetupWindow();
  MakeButtons();
  SelectNode({});

  Listen(ScrollView->onDragStarted, &CampaignPopup::OnDragStart);
  Listen(ScrollView->onStoppedMoving, &CampaignPopup::OnDragEnd);
  // Comes after MakeButtons, since UpdateCollectAll uses the collect button without checking that
  // it exists.
  Listen(NoxTimeManager::Instance().OnHuxTick, &CampaignPopup::UpdateCollectAll);
  // Unlike the Listen subscriptions, this one and the dispatcher handler are removed by hand in
  // TeardownWindow, so each addition here needs its counterpart there.
  WindowManager::Instance()->StackChangeNotification += {this, &CampaignPopup::OnStackChanged};
  Dispatcher::RegisterHandler(this, &CampaignPopup::HandleBackgroundSet);
}

void CampaignPopup::TeardownWindow() {
  campaignPopup = nullptr;
  // Teardown may run when the managers are already gone, hence the null checks here and below.
  if (auto* windows = WindowManager::Instance()) {
    windows->StackChangeNotification -= {this, &CampaignPopup::OnStackChanged};
  }
  Dispatcher::UnregisterHandler(this, &CampaignPopup::HandleBackgroundSet);
  // Otherwise a pending WindowsClosed could still run on a window that has been torn down.
  Hux::Coroutines::ClearTimeout(m_timeoutHandle);
  if (auto* surfaces = UISurfaceQueueManager::Instance()) surfaces->Finish(m_boxQueueId);
  NoxPopup::TeardownWindow();
}

void CampaignPopup::HandleBroadcastEvent(const std::string& eventName, const engine::Value&) {
  if (eventName == "OnTransitioningOut") m_visualState = VisualState::TransitioningOut;
}

// Only notifies the mode, which closes the window during the transition to the next mode.
void CampaignPopup::OnBackClicked() {
  ToggleBlock(/*visual=*/true, /*input=*/true);
  // The callback receives true if a node is active and false if the player leaves without one.
  m_initInfo.cb(!CampaignManager::Instance()->ActiveNID().empty());
}

toolkit::Widget* CampaignPopup::CloseButton() {
  const WindowHeader* header = WindowHeader::Instance();
  return header ? Hux::Util::FindComponent<toolkit::Widget>(header->refGameObject, "ButtonClose") : nullptr;
}

bool CampaignPopup::ComesFromBattle() const { return m_initInfo.sourceMode == GameModeCog::MODE_COMBAT; }

// ---- Page transition

void CampaignPopup::SignalReady() {
  // std::exchange returns the old flag, so the steps below run on the first call and later calls
  // do nothing.
  if (std::exchange(m_isReady, true)) return;
  if (const auto* camera = CameraUtils::UICamera()) ScreenShotCamera->SetProjection(camera->Projection());
  ScreenShotCamera->Owner().SetActive(true);
  Dispatcher::Dispatch(OnReady{ScreenShotCamera});
}

// The screenshot camera is needed just from SignalReady until the background is set, so it is
// switched off again here.
void CampaignPopup::HandleBackgroundSet(const OnBackgroundSet&) { ScreenShotCamera->Owner().SetActive(false); }

// ---- Buttons

void CampaignPopup::MakeButtons() {
  CollectAllButton = StyleGuide::AddCtaButton(*CTAButtonContainer);
  CollectAllButton->SetOnClickCallback({this, &CampaignPopup::OnCollectAll});
  CollectAllButton->TurnOnVfx();
  // With the store hidden ShopButton stays unset, which is why UpdateCollectAll tests it before
  // use.
  if (FeatureKillManager::IsFeatureHidden(FeatureKillManager::STORE)) {
    CTAShopButton->Owner().SetActive(false);
  } else {
    ShopButton = StyleGuide::AddCtaButton(*CTAShopButton);
    ShopButton->SetMode(CTAButton::Mode::OneLine);
    ShopButton->SetState("ID_CAMPAIGN_SHOP_BUTTON", {}, {}, CTAButton::Style::Active, CTAButton::StyleColor::Secondary);
    ShopButton->SetOnClickCallback({this, &CampaignPopup::OnStore});
    ShopButton->TurnOnVfx();
    UpdateCanBuyTrialShopItems();
  }
  const auto setOnClick = [](const auto& part, const Hux::Action<SceneObject*>& callback) {
    toolkit::Listener::Get(*part).onClick = callback;
  };
  setOnClick(InfoButton, AudioClick::Add({this, &CampaignPopup::OnInfo}));
  StyleGuide::AddButtonOffset(InfoButton.Get(), InfoButton->Find("Face"));
  setOnClick(GoHomeRootLeft, AudioClick::Add({this, &CampaignPopup::OnGoHomeClicked}));
  setOnClick(GoHomeRootRight, AudioClick::Add({this, &CampaignPopup::OnGoHomeClicked}));
  UpdateCollectAll();
  UpdateGoHome();
}

void CampaignPopup::UpdateCollectAll() {
  using Mode = CTAButton::Mode;
  using Style = CTAButton::Style;
  const CampaignManager& campaign = *CampaignManager::Instance();
  const std::int32_t maxAmount = campaign.GetMaxCollectAmount();
  const std::int32_t available = campaign.GetAvailableCollectAmount();
  if (ShopButton) ShopButton->EnableNotificationBadge(m_showShopNotificationJewel);
  CollectAllRoot->SetActive(maxAmount > 0);
  const bool canCollect = campaign.CanCollect();
  // One line serves both when there is something to collect and when nothing can ever build up, in
  // which case the root is hidden anyway. Otherwise the second line counts down to the next
  // collection.
  if (canCollect || maxAmount < 1) {
    CollectAllButton->SetMode(Mode::OneLine);
    CollectAllButton->SetState("ID_CAMPAIGN_COLLECT_ALL_BUTTON", {}, {}, canCollect ? Style::Active : Style::Disabled);
  } else {
    CollectAllButton->SetMode(Mode::TwoLines);
    CollectAllButton->SetState("ID_CAMPAIGN_COLLECT_IN",
                               Localizer::Substitute("ID_CAMPAIGN_COLLECT_ALL_TIMEOUT", "time",
                                                     TimeUtils::GameFormatSeconds(campaign.TimeUntilCollect())),
                               {}, Style::Disabled);
  }
  // With nothing available yet the maximum is shown instead: 0 of 40 reads "40", while 15 of 40
  // reads "15".
  CollectAllAmount->SetText(std::to_string(available == 0 ? maxAmount : available));
  CollectAligner->Reposition();
}

void CampaignPopup::OnCollectAll() {
  // If nothing was collected, the button and the shown token count stay as they are.
  if (!CampaignRewards::OnCollectAll(CTAButtonContainer->Owner().Position())) return;
  UpdateCollectAll();
  CampaignManager::Instance()->TokensShown = LocalPlayerUtils::camp();
}

void CampaignPopup::UpdateCanBuyTrialShopItems() {
  auto* stores = Hux::Zentro::Hub::Find<StoreManager>();
  if (!stores) return;
  // The answer may arrive after the window has closed, so the callback holds a Ref and checks it.
  // It just sets the flag; the badge itself changes at the next UpdateCollectAll. One affordable
  // item is enough.
  stores->GetStoreData("campaign", [window = Ref<CampaignPopup>(this)](const StoreDataPtr& store) {
    if (!window || !store) return;
    window->m_showShopNotificationJewel = std::ranges::any_of(
        store->items, [](const StoreItem& item) { return LocalPlayerUtils::CanAffordCost(item.costs); });
  });
}

void CampaignPopup::OnStore() {
  if (m_visualState == VisualState::Idle) StoreWindow::Open(/*debugMode=*/false, StoreTab::Campaign);
}

void CampaignPopup::OnInfo(SceneObject*) {
  GenericModal::Open({.title = "ID_CAMPAIGN_INFO_TITLE", .msg = "ID_CAMPAIGN_INFO_BODY"});
}

// ---- Way back to the player's node

void CampaignPopup::UpdateGoHome() {
  const CampaignMap& map = CampaignManager::Instance()->Map();
  const std::string nid = CampaignManager::Instance()->GetCurrentNid();
  // Stays null if the columns already hold the player's node or the map does not know it, and then
  // both arrows are hidden.
  const CampaignMap::Node* current = Columns->hasNode(nid) ? nullptr : map.Find(nid);
  // Starting from the extremes lets the first visible node set both bounds. With nodes 10 to 20
  // visible, a current node 5 shows the left arrow and 25 the right one.
  std::int32_t firstIndex = std::numeric_limits<std::int32_t>::max();
  std::int32_t lastIndex = 0;
  for (const CampaignNodeView* node : Columns->VisibleNodes()) {
    const std::int32_t index = map.Find(node->Config->id)->index;
    firstIndex = std::min(firstIndex, index);
    lastIndex = std::max(lastIndex, index);
  }
  const bool isLeft = current && current->index < firstIndex;
  GoHomeRootLeft->SetActive(isLeft);
  GoHomeRootRight->SetActive(current && !isLeft && current->index > lastIndex);
}

void CampaignPopup::OnDragStart() {
  m_activelyScrolling = true;
  CampaignBackground->ToggleSelected(false);
}

// ---- Windows above the map

// `visual` shows the blocker, which also darkens the map while popups are open.
void CampaignPopup::ToggleBlock(bool visual, bool input) {
  constexpr float kShadeAlpha = 0.66f;
  Blocker->SetActive(visual);
  // Without popups the blocker is fully transparent but still active, as during a transition to
  // another mode.
  Blocker->Get<toolkit::Widget>()->SetAlpha(Hux::UIUtils::ArePopupsOpen() ? kShadeAlpha : 0);
  m_inputBlocked = input;
}

void CampaignPopup::OnStackChanged(const Hux::WindowLayer*) {
  constexpr int kPauseMS = 100;
  // Each change restarts the pause, so changes at 0 and 60 ms lead to one WindowsClosed at 160 ms,
  // and a popup opened in between cancels it.
  Hux::Coroutines::ClearTimeout(std::exchange(m_timeoutHandle, nullptr));
  UpdateCanBuyTrialShopItems();
  if (Hux::UIUtils::ArePopupsOpen()) return ToggleBlock(/*visual=*/true, /*input=*/false);
  const std::string& mode = GameModeCog::GetInstance()->GetCurrentStateName();
  if (mode == GameModeCog::TRANSITION_TO_COMBAT || mode == GameModeCog::TRANSITION_TO_REGION) {
    return ToggleBlock(/*visual=*/true, /*input=*/true);
  }
  // An inactive blocker means there is nothing to lift, and once combat has started the input
  // block must stay.
  if (!Blocker->IsActive() || m_visualState == VisualState::CombatStarted) return;
  ShowTitle();  // the selection may have changed while a popup used the header
  UpdateHud();
  m_timeoutHandle = Hux::Coroutines::SetTimeout({this, &CampaignPopup::WindowsClosed}, kPauseMS);
}

// Lets the map continue after the windows above it have closed. If the player was choosing an army, either a battle
// begins now, or the map returns to the node.
void CampaignPopup::WindowsClosed() {
  m_timeoutHandle = nullptr;
  ToggleBlock(/*visual=*/false, /*input=*/false);
  // An active node means the battle is on: the blocker goes, but input stays blocked so that the
  // map cannot be used any more.
  if (!CampaignManager::Instance()->ActiveNID().empty()) {
    m_visualState = VisualState::CombatStarted;
    ToggleBlock(/*visual=*/false, /*input=*/true);
  } else if (m_visualState == VisualState::TransitioningToCombat) {
    // Takes the remembered node and empties the field, so it is used once. If there was none, the
    // map pans to the player's current node instead.
    m_pending = std::exchange(m_selectedBeforeBattle, {});
    m_visualState = m_pending.empty() ? VisualState::PanToCurrent : VisualState::PanToSelected;
  }
}
