/*
 * Shows the boats as rows and the orders of the selected boat beside them. Every change of
 * selection to another boat goes through TrySelect(), which moves the highlight, rebuilds the
 * order rows and slides them in. When a boat has been redeemed, a routine clears the selection,
 * waits and then selects the next boat. Base updates only set a flag; OnUpdate() then compares the
 * new data with the orders on display and either refreshes the rows or selects anew. An index of
 * -1 in m_selected means that no boat is selected, and several handlers depend on that.
 */
#include "client/economy/tradingpost/TradingPostPopup2.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/economy/tradingpost/TradingPostBoatRow.h"
#include "client/economy/tradingpost/TradingPostReqRow.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/fx/AudioClick.h"
#include "client/kernel/WylLogger.h"
#include "client/region/BaseManager.h"
#include "client/region/BuildingWindow.h"
#include "client/region/scene/BuildingCloseUp.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/store/StoreWindow.h"
#include "client/ui/kit/UIUtils.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(TradingPostPopup2, NoxPopup);

using engine::SceneObject;
using engine::Vector3;

// ---- Opening and closing

static const BuildingWindow tradingPost(BuildingConfig::ORDER, GameElement::TRADING,
                                        [](const auto& building) { TradingPostPopup2::Open(building); });

// Starts the camera close-up that TeardownWindow() ends. The building must not be null, as it is
// dereferenced here before SetupWindow() checks it.
Hux::WindowInfoPtr TradingPostPopup2::Open(const Building& building, const Hux::Action<>& onUiReady) {
  constexpr float kMountHeight = 50, kMountDepth = 50, kLookAt = 2, kRight = -15, kUp = -5;
  BuildingCloseUp::Begin(*building, kMountHeight, kMountDepth, kLookAt, kRight, kUp);
  return Show<TradingPostPopup2>(InitInfo{building, onUiReady});
}

void TradingPostPopup2::SetupWindow() {
  m_initInfo = InitData<InitInfo>();
  if (!m_initInfo.buildingData) throw std::invalid_argument("TradingPostPopup2 > SetupWindow > there is no building.");
  // Has to be set before Populate(), because the rows and the search for a selectable boat reach
  // the post through this id.
  m_selected.post = m_initInfo.buildingData->entityId;
  // Remembered before the first slide moves the container. A slide that starts while another is
  // running would otherwise take a position on the way as its goal.
  m_reqContainerStartPos = ReqContainer->Owner().LocalPosition();
  Listen<BaseManager>(&BaseManager::onBuildingFinalized, &TradingPostPopup2::OnBuildingFinalized);
  Listen<BaseManager>(&BaseManager::onBaseUpdated, &TradingPostPopup2::OnBaseUpdated);
  SetHudState(StyleGuide::IsLowEndDevice() ? HUDVisibilityFlags::Minimal : HUDVisibilityFlags::MinimalNoBlur,
              HUDCurrencyFlags::Minimal, m_initInfo.buildingData);
  toolkit::Listener::Get(*RefreshButton).onClick += AudioClick::Add({this, &TradingPostPopup2::OnClickRefresh});
  AnimateBoatRows();
  Populate();
  // Has to come after Populate(), since the length of the wait depends on whether a boat has been
  // selected.
  StartRoutine(NotifyWhenReady());
  NoxPopup::SetupWindow();
}

void TradingPostPopup2::TeardownWindow() {
  NoxPopup::TeardownWindow();
  BuildingCloseUp::End();
}

// Moves a part in from the side while it fades in.
static void SlideIn(toolkit::Area& part, Vector3 position, float offset, const engine::Curve& curve, float fadeSeconds,
                    float motionSeconds, float delaySeconds) {
  SceneObject& object = part.Owner();
  // `position` is where the part ends up. An offset of -300 starts it 300 units lower on the x
  // axis.
  object.SetLocalPosition(position + Vector3(offset, 0, 0));
  auto* slide = toolkit::PositionTween::Begin(object, motionSeconds, position);
  slide->curve = curve;
  slide->delay = delaySeconds;
  // Both tweens wait for the same delay, so the part stays invisible at its starting point until
  // they begin.
  part.SetAlpha(0);
  auto* appear = toolkit::AlphaTween::Begin(object, fadeSeconds, 1);
  appear->method = toolkit::Tween::Method::EaseIn;
  appear->delay = delaySeconds;
}

void TradingPostPopup2::AnimateBoatRows() {
  constexpr float kSlideDistance = -300, kFadeSeconds = 0.3f, kMotionSeconds = 0.6f, kDelaySeconds = 0.2f;
  SceneObject& rows = BoatRowsGrid->Owner();
  // The rows slide in just once, so their current position can serve as the goal.
  SlideIn(*rows.Get<toolkit::Widget>(), rows.LocalPosition(), kSlideDistance, IntroReqMotionCurve, kFadeSeconds,
          kMotionSeconds, kDelaySeconds);
}

void TradingPostPopup2::Populate() {
  constexpr std::size_t kMaxBoats = 4;
  const std::vector<std::int32_t> levels = TradingPostUtils::GetBoatUnlockLevels();
  const TradingPostBoatRow::Callbacks callbacks{.onClick = {this, &TradingPostPopup2::OnSelect},
                                                .onHCDeficit = {this, &TradingPostPopup2::OnHCDeficit},
                                                .onRedeem = {this, &TradingPostPopup2::OnRedeem},
                                                .onBoatReady = {this, &TradingPostPopup2::OnBoatReady}};
  // One row for each boat that some level unlocks, up to four, including those that the player
  // does not have yet. The index of a row in m_boatRows is the index of its boat, which the
  // callbacks and TrySelect() rely on.
  for (std::size_t i = 0; i < std::min(levels.size(), kMaxBoats); ++i) {
    SceneObject* row = Hux::Util::AddChild(&BoatRowsGrid->Owner(), BoatRowTemplate);
    row->SetName("BoatRow_" + std::to_string(i));
    m_boatRows.emplace_back(row->Get<TradingPostBoatRow>());
    m_boatRows.back()->Initialize({m_selected.post, static_cast<int>(i)}, levels[i], callbacks);
  }
  BoatRowsGrid->Reposition();
  // Must follow the loop, because GetFirstSelectable() does not return an index without a row.
  TrySelect(-1);
}

engine::Routine TradingPostPopup2::NotifyWhenReady() {
  constexpr float kMotionSeconds = 0.6f, kBoatsDelaySeconds = 0.2f, kReqsDelaySeconds = 0.25f;
  // Waits for the animation that ends last: 0.6 + 0.25 = 0.85 seconds if orders slide in, or 0.6 +
  // 0.2 = 0.8 if only the boats do. The values have to match those in AnimateBoatRows() and
  // AnimateReqContainer().
  co_await engine::Seconds(kMotionSeconds + (m_selected.index < 0 ? kBoatsDelaySeconds : kReqsDelaySeconds));
  if (m_initInfo.onUiReady) m_initInfo.onUiReady();
}

// ---- The selected boat

TradingPostBoatRow* TradingPostPopup2::SelectedRow() const {
  return m_selected.index < 0 ? nullptr : m_boatRows[m_selected.index].Get();
}

// Ends with no selection if the given boat and all others are unavailable; the container and the
// refresh button are then hidden.
void TradingPostPopup2::TrySelect(int index) {
  const bool canSelect = index >= 0 && m_boatRows[index]->CanSelect();
  if (!canSelect) index = GetFirstSelectable();
  // SelectedRow() depends on m_selected.index, so the old row must be unselected before the index
  // changes.
  if (TradingPostBoatRow* row = SelectedRow()) row->SetUnselected();
  m_selected.index = index;
  if (TradingPostBoatRow* row = SelectedRow()) {
    row->SetSelected();
    // Has to run before AnimateReqContainer(), which clears m_firstReqRowAnim, while the new rows
    // still read it for their delay.
    MakeReqRows();
    AnimateReqContainer();
  }
  ReqContainer->Owner().SetActive(index >= 0);
  RefreshButton->SetActive(index >= 0);
}

int TradingPostPopup2::GetFirstSelectable() const {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<TradingPostPopup2>();
  if (!LocalPlayerUtils::HasBase()) {
    log.Error("TradingPostPopup2.GetFirstSelectable baseData == null");
    return -1;
  }
  const TradingPostData* post = m_selected.Post();
  if (!post) {
    log.Error("TradingPostPopup2.GetFirstSelectable tradingPostData == null buildingConfigId={0}",
              m_initInfo.buildingData->buildingConfigId);
    return -1;
  }
  const auto firstCaravan = std::ranges::find_if_not(post->caravans, &TradingPostUtils::IsTimingDown);
  const auto index = static_cast<std::size_t>(firstCaravan - post->caravans.begin());
  // If all boats are away, the search ends at caravans.size(), which fails this test and gives -1.
  // With three boats of which only the first is away, the result is 1. A docked boat beyond the
  // last row is not selectable either.
  return index < std::min(post->caravans.size(), m_boatRows.size()) ? static_cast<int>(index) : -1;
}

void TradingPostPopup2::MakeReqRows() {
  constexpr float kIntroDelaySeconds = 0.25f;
  SceneObject& grid = BoatReqsGrid->Owner();
  Hux::UIUtils::ClearGrid(&grid);
  // A copy of what the rows show. OnUpdate() compares it with the new base to find out whether the
  // rows are outdated.
  m_orders = m_selected.Caravan()->orders;
  for (std::size_t i = 0; i < m_orders.size(); ++i) {
    auto* row = Hux::Util::AddChild(&grid, ReqRowTemplate)->Get<TradingPostReqRow>();
    // The second argument is true for each row but the last: true, true, false for three orders.
    // The delay equals that of the container's first slide, so both start together.
    row->Initialize({this, m_selected, static_cast<int>(i)}, i + 1 < m_orders.size(),
                    m_firstReqRowAnim ? kIntroDelaySeconds : 0);
  }
  BoatReqsGrid->Reposition();
}

void TradingPostPopup2::AnimateReqContainer() {
  ReqContainer->Owner().SetActive(true);
  // The first slide belongs to the opening of the window and starts shortly after that of the
  // boats. Later ones answer a selection, so they are shorter and start at once.
  if (std::exchange(m_firstReqRowAnim, false)) {
    SlideIn(*ReqContainer, m_reqContainerStartPos, /*offset=*/200, IntroReqMotionCurve, /*fadeSeconds=*/0.3f,
            /*motionSeconds=*/0.6f,
            /*delaySeconds=*/0.25f);
  } else {
    SlideIn(*ReqContainer, m_reqContainerStartPos, /*offset=*/150, IntroReqMotionCurve, /*fadeSeconds=*/0.225f,
            /*motionSeconds=*/0.45f, /*delaySeconds=*/0);
  }
}

// ---- Player actions

void TradingPostPopup2::OnSelect(int index) {
  const TradingPostBoatRow& row = *m_boatRows[index];
  if (row.CanSelect()) {
    AudioClick::Play();
    // The routine that waits after a redeemed boat would otherwise call TrySelect(-1) later and
    // could replace the player's choice.
    StopRoutine(m_redeeming);
    TrySelect(index);
  } else if (row.IsSelected()) {
    // The boat is selected already, so the tap is confirmed by sound but the order rows are not
    // rebuilt.
    AudioClick::Play();
  } else {
    AudioError::Play();
  }
}

void TradingPostPopup2::OnClickRefresh(SceneObject*) {
  // The answer may come after the window has closed, hence the reference that is checked first.
  // The index is copied because another boat may be selected by then.
  m_selected.AskToSendAway([window = engine::Ref(this), boat = m_selected.index] {
    if (window) window->ShowSentAway(boat);
  });
}

void TradingPostPopup2::ShowSentAway(int boat) {
  m_boatRows[boat]->Trashed();
  TrySelect(-1);
}

// The window stays open behind the store, whereas TradingPostPopup closes itself first.
void TradingPostPopup2::OnHCDeficit() { StoreWindow::Open(/*debugMode=*/false, StoreTab::Currency); }

// ---- Boat events

void TradingPostPopup2::QueueXpReward(int boatIndex, int count, const Vector3& worldPos) {
  m_boatRows[boatIndex]->QueueXpReward(count, worldPos);
}

void TradingPostPopup2::RequirementProgressChange(bool hasLeft) {
  if (TradingPostBoatRow* row = SelectedRow()) row->ProgressChange(hasLeft);
}

void TradingPostPopup2::OnRedeem() {
  // Stops an earlier wait, so that at most one routine is going to change the selection.
  StopRoutine(m_redeeming);
  m_redeeming = Hux::Coroutines::Run(this, SelectAfterRedeem());
}

engine::Routine TradingPostPopup2::SelectAfterRedeem() {
  constexpr float kPauseSeconds = 2;
  // Must come before the index is cleared, as SelectedRow() returns null afterwards.
  if (TradingPostBoatRow* row = SelectedRow()) row->SetUnselected();
  // While the index is -1, OnUpdate() updates the boat rows but leaves the selection alone, even
  // though the redeemed boat's data has changed.
  m_selected.index = -1;
  ReqContainer->Owner().SetActive(false);
  co_await engine::Seconds(kPauseSeconds);
  TrySelect(-1);
}

void TradingPostPopup2::OnBoatReady() {
  // A boat that comes back must not take the selection away from the one the player is looking at.
  if (m_selected.index < 0) TrySelect(-1);
}

void TradingPostPopup2::OnBuildingFinalized(const Building&) {
  // The rows learn of the new level first, so that a boat it unlocks can be considered for the
  // selection.
  for (const auto& row : m_boatRows) row->BuildingUpgraded();
  OnBoatReady();
}

// The server may have replaced the base, for example after refusing a delivery. The player's own commands also cause
// this event, before the window has shown their result, so the refresh waits for OnUpdate().
void TradingPostPopup2::OnBaseUpdated(const std::shared_ptr<BaseData>& base) {
  // Updates of bases other than the player's current home base are ignored.
  if (LocalPlayerUtils::HasBase() && base == LocalPlayerUtils::HomeBase()) m_isStale = true;
}

void TradingPostPopup2::OnUpdate() {
  // The flag is cleared before the work, so an update that arrives during the refresh is handled
  // in the next frame.
  if (!std::exchange(m_isStale, false)) return;
  if (!m_selected.Building()) return CloseWindow();
  for (const auto& row : m_boatRows) row->PostReplaced();
  if (m_selected.index < 0) return;
  const TradingPostCaravanData* caravan = m_selected.Caravan();
  // Only item and quantity count. A delivery changes `complete` but not these, so it does not
  // rebuild the rows or restart their animation.
  const auto asksFor = [](const TradingPostOrderData& order) { return std::pair(order.item, order.quantity); };
  // The boat is gone, has left or asks for something else, so the rows no longer fit.
  // TrySelect(-1) may well pick the same boat again, but with new rows.
  if (!caravan || TradingPostUtils::IsTimingDown(*caravan) ||
      !std::ranges::equal(caravan->orders, m_orders, {}, asksFor, asksFor)) {
    return TrySelect(-1);
  }
  // The orders are the same, so it is enough to update the existing rows, for example after a
  // delivery.
  for (auto* row : Hux::Util::FindAllComponents<TradingPostReqRow>(&BoatReqsGrid->Owner())) row->Refresh();
}
