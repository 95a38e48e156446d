/*
 * Draws one boat of the trading post as a row that is locked, away, ready for deliveries or
 * playing its departure. UpdateState derives the state from the current records and marks the view
 * as stale, and the per-frame update then redraws just the stale parts. Deliveries and replaced
 * records also work through such flags, so several changes in one frame cost one redraw. The
 * departure is a coroutine that holds its own state, which keeps the ordinary updates away until
 * it has cleared the row and read the next state.
 */
#include "client/economy/tradingpost/TradingPostBoatRow.h"

#include <algorithm>

#include "client/assets/Assets.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/economy/tradingpost/OrderBoards.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/kernel/WylLogger.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/commands/TradingPostCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/UIModels.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Time.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(TradingPostBoatRow, engine::Component);

using engine::SceneObject;
using engine::Vector3;
using Hux::Localizer;
using toolkit::AlphaTween;
using WYL::NoxInventoryListener;

// ---- Setup and changes

void TradingPostBoatRow::Initialize(const PostBoat& boat, int unlockLevel, Callbacks callbacks) {
  constexpr float kPointerDistance = 50;
  // Set before anything else, because UpdateState and UpdateView look up their records through it.
  m_boat = boat;
  m_unlockLevel = unlockLevel;
  m_callbacks = std::move(callbacks);
  Clear();
  TintRewards(RewardsUnselectedColor, 0);
  m_boatGeo = Hux::Util::AddChild(BoatGeoContainer, Hux::Assets::Load<SceneObject>(OrderBoards::BoatModel()));
  if (m_boatGeo) Hux::UIUtils::SetChildrenShadersToUIMode(*m_boatGeo, true);
  // Removed again in OnDestroy.
  NoxInventoryListener::OnInventoryChange += {this, &TradingPostBoatRow::OnInventoryChange};

  // The position in the prefab is the one for a selected row, so it has to be read before the
  // pointer is moved. A pointer placed at x 200 retracts to 150.
  m_shownPointerPosition = Pointer->Owner().LocalPosition();
  m_retractedPointerPosition = m_shownPointerPosition - Vector3(kPointerDistance, 0, 0);
  Pointer->Owner().SetLocalPosition(m_retractedPointerPosition);
  Highlight->SetAlpha(0);
  // Remembers the full width, from which UpdateView subtracts the button while the boat is away.
  m_statusWidth = StatusLabel->Width();

  m_rushButton = StyleGuide::AddCtaButton(*RefreshCtaContainer);
  m_rushButton->SetMode(CTAButton::Mode::TwoLinesWithIcon);
  m_rushButton->SetOnClickCallback({this, &TradingPostBoatRow::OnRush});
  // OnRush plays its own sound once the player can pay.
  m_rushButton->SetDisableAudio(true);
  m_rushButton->TurnOnVfx();
  toolkit::Listener::Get(Owner()).onClick += {this, &TradingPostBoatRow::OnTapped};
  UpdateState();
  // Draws the row now instead of waiting for the first OnUpdate.
  UpdateView();
}

void TradingPostBoatRow::OnDestroy() {
  // The event is static and outlives the row, so a handler left behind would be called on a
  // destroyed object.
  NoxInventoryListener::OnInventoryChange -= {this, &TradingPostBoatRow::OnInventoryChange};
}

// Resets progress and rewards, as if nothing had ever been delivered.
void TradingPostBoatRow::Clear() {
  Hux::UIUtils::ClearGrid(&RewardsContainer->Owner());
  Sparkler->SetActive(false);
  // These flags are only used up while the row is active, so the new content is drawn when the
  // next boat is ready.
  m_isProgressStale = true;
  m_areRewardsStale = true;
  m_coins = 0;
  // With target and shown value equal and no sparkle time left, EaseProgress has nothing to do.
  m_progress = m_shownProgress = m_sparkleLeft = 0;
  ProgressBar->SetValue(0);
}

void TradingPostBoatRow::Trashed() {
  Clear();
  UpdateState();
}

void TradingPostBoatRow::BuildingUpgraded() {
  // A locked row is the one that waits for a caravan, so it is the one that looks again after an
  // upgrade.
  if (m_state == ViewState::Locked) UpdateState();
}

void TradingPostBoatRow::PostReplaced() {
  // Reading the state now would end the AnimateRedeem state early, and the next UpdateView would
  // draw over the running animation.
  if (m_state == ViewState::AnimateRedeem) return;  // Redeem() updates the state when it ends
  m_isProgressStale = true;
  m_areRewardsStale = true;
  UpdateState();
}

// ---- State

void TradingPostBoatRow::UpdateState() {
  // Set before the early returns, so the locked row is redrawn too.
  m_isViewStale = true;
  const TradingPostData* post = m_boat.Post();
  if (!post) {
    const bool hasBase = LocalPlayerUtils::HasBase();
    WylCommon::WylLogger::GetLogger<TradingPostBoatRow>().Error(
        hasBase ? "No tradingPostData found for baseId= {0} uid= {1}"
                : "Could not find baseData for baseId= {0} uid= {1}",
        hasBase ? LocalPlayerUtils::HomeBase()->baseId : std::string(), LocalPlayerUtils::uid());
    return;
  }
  const TradingPostCaravanData* caravan = m_boat.Caravan();
  // The post exists but has no caravan at this index, which means that this boat is not unlocked
  // yet.
  if (!caravan) {
    StatusLabel->SetText(Localizer::Substitute("ID_UNLOCKS_AT", "number", m_unlockLevel));
    m_state = ViewState::Locked;
    return;
  }
  m_state = TradingPostUtils::IsTimingDown(*caravan) ? ViewState::OnCooldown : ViewState::Active;
  // No running countdown shows this number, so the next UpdateTimer writes the label and the price
  // at once.
  m_shownSeconds = -1;
  // Indexes start at 0 and the names at 1, so index 0 is shown as boat 1.
  BoatName->SetText(Localizer::Substitute("ID_BOAT_NUMBER", "number", m_boat.index + 1));
  // Caravan() found a record, so the building behind it exists and can be dereferenced.
  const ClanConfig* clan = TradingPostUtils::GetClan(*m_boat.Building()->Config(), *caravan);
  ClanName->SetText(clan ? Localizer::GetString("ID_" + clan->id) : "");
}

// ---- Rendering

void TradingPostBoatRow::OnUpdate() {
  // An index of -1 means that Initialize has not run, so the fields used below are not set up yet.
  if (m_boat.index < 0) return;
  if (m_state != ViewState::AnimateRedeem) UpdateView();
  // Comes after UpdateView, so a boat whose time has just run out is drawn as active in the next
  // frame.
  if (m_state == ViewState::OnCooldown) UpdateTimer();
  EaseProgress();
  if (m_boatGeo) Hux::UIUtils::DrawInFrontOf(*m_boatGeo, *BoatContainer, m_boatQueue);
}

void TradingPostBoatRow::UpdateView() {
  const bool isActive = m_state == ViewState::Active;
  if (isActive) {
    // Each exchange reads and clears a flag in one step. While the row is not active the flags
    // stay set, so changes made in the meantime are not lost.
    if (std::exchange(m_areRewardsStale, false)) UpdateRewards();
    // UpdateProgress also redraws the orders. The separate flag below covers the case where only
    // the orders need it.
    if (std::exchange(m_isProgressStale, false)) UpdateProgress();
    if (std::exchange(m_areOrdersStale, false)) ShowOrders();
  }
  // Goes before the early return because selection keeps its own record of what is shown and does
  // not mark the view as stale.
  UpdateSelection();
  if (!std::exchange(m_isViewStale, false)) return;
  const bool isAway = m_state == ViewState::OnCooldown;
  m_rushButton->Owner().SetActive(isAway);
  // A label 300 wide next to a button 90 wide is cut to 210, so its text does not run under the
  // button.
  StatusLabel->SetWidth(m_statusWidth - (isAway ? RefreshCtaContainer->Width() : 0));
  Background->SetAlpha(isActive ? 1 : 0.75f);
  StatusLabel->SetRendering(!isActive);
  Lock->SetRendering(m_state == ViewState::Locked);
  RewardsBackground->SetAlpha(isActive ? 1 : 0.5f);
  for (const auto& part : {RewardsContainer, BoatInfoContainer, Pointer}) part->SetRendering(isActive);
  RewardsLabel->SetRendering(isActive);
  BoatContainer->Owner().SetActive(isActive);
}

void TradingPostBoatRow::UpdateTimer() {
  const std::int32_t seconds = m_boat.SecondsAway();
  // Runs each frame, but the text and the price are only rebuilt when the whole second changes.
  if (seconds == m_shownSeconds) return;
  m_shownSeconds = seconds;
  if (seconds <= 0) {
    StatusLabel->SetText("");
    // The boat is back, so rewards, progress and layout are all drawn again by the next
    // UpdateView.
    m_areRewardsStale = true;
    m_isProgressStale = m_isViewStale = true;
    m_state = ViewState::Active;
    // Called last, so that the owner finds the row already active.
    return m_callbacks.onBoatReady();
  }
  StatusLabel->SetText(Localizer::Substitute("ID_REFRESHES_IN", "time", TimeUtils::GameFormatSeconds(seconds)));
  // The price depends on the time left, so it is worked out again with each new second, and with
  // it whether the player can afford it.
  const std::int32_t price = m_boat.RushPrice();
  m_rushButton->SetStateForPurchase(Localizer::GetString("ID_REFRESH"), StyleGuide::FormatInt(price),
                                    StyleGuide::HC_ICON_PATH(), /*canBuyThrough=*/true,
                                    LocalPlayerUtils::CanAffordHardCurrency(price));
}

// ---- Rewards

void TradingPostBoatRow::UpdateRewards() {
  Hux::UIUtils::ClearGrid(&RewardsContainer->Owner());
  // Reset first, so that an early return below does not leave the amount of the previous boat for
  // SpawnCoins.
  m_coins = 0;
  const TradingPostCaravanData* caravan = m_boat.Caravan();
  const auto building = m_boat.Building();
  if (!caravan || !building) return;
  const BuildingConfig& config = *building->Config();
  const auto* rewards =
      BalanceDataFacade::Instance().global_values().TradingPostAdditionalRewards.Find(config.BuildingType);
  if (!rewards || rewards->empty()) return;
  // Goes from the caravan to its value in hard currency, and from there to coins by the first
  // reward row for this building type.
  m_coins = TradingPostUtils::CalculateValue(TradingPostUtils::CalculateHCValue(*caravan), rewards->front(), config);
  const DisplayableGood* coins = RulesFacade::Instance().GetDisplayableGoodById("sc", {});
  m_rewardItem = CostItemFactory::AddCostItem(
      RewardsContainer->Owner(),
      CostButton::InitData(DisplayableGoodObject{coins, m_coins}, CostButton::LabelStyle::Reward), /*useGoTo=*/true);
}

void TradingPostBoatRow::TintRewards(const engine::Color& color, float seconds) {
  for (const auto& element : RewardsContainerColorElements)
    toolkit::ColorTween::Begin(element->Owner(), seconds, color);
}

// ---- Progress

void TradingPostBoatRow::UpdateProgress() {
  const TradingPostCaravanData* caravan = m_boat.Caravan();
  if (!caravan) return;
  const std::int32_t completedCount = TradingPostUtils::GetNumCompletedOrders(*caravan);
  // Kept for Redeem, which still shows the count of this boat when the record may already describe
  // the next one.
  m_orderCount = static_cast<int>(caravan->orders.size());
  ProgressLabel->SetText(
      StyleGuide::FormatProgressString(completedCount, m_orderCount, /*abbreviate=*/false, -1, /*colorize=*/false));
  // Two of four orders give 0.5. A caravan without orders gives 0 and avoids a division by zero.
  m_progress = m_orderCount > 0 ? static_cast<float>(completedCount) / static_cast<float>(m_orderCount) : 0;
  // The first value is shown without animation: a row created with half of its orders delivered
  // starts at 0.5 instead of filling up from 0.
  if (std::exchange(m_isFirstProgress, false)) {
    m_shownProgress = m_progress;
    ProgressBar->SetValue(m_shownProgress);
  }
  ShowOrders();
}

// Moves the bar by a quarter of the remaining distance each frame. It sparkles for a few more seconds afterwards.
void TradingPostBoatRow::EaseProgress() {
  constexpr float kFractionPerFrame = 0.25f, kTolerance = 0.0001f, kSparkleSeconds = 3;
  // Only growth is animated. Clear takes the bar back to 0 directly.
  if (m_progress > m_shownProgress) {
    Sparkler->SetActive(true);
    // From 0 to 1 the bar passes 0.25, 0.4375 and about 0.58. The pace follows the frame rate, not
    // the clock.
    m_shownProgress += (m_progress - m_shownProgress) * kFractionPerFrame;
    // Steps that shrink by a quarter each time would not reach the target by themselves. Within
    // the tolerance, after about 33 frames from 0 to 1, the bar jumps to the end and the sparkle
    // time starts.
    if (m_progress - m_shownProgress <= kTolerance) {
      m_shownProgress = m_progress;
      m_sparkleLeft = kSparkleSeconds;
    }
    return ProgressBar->SetValue(m_shownProgress);
  }
  if (m_sparkleLeft <= 0) return;
  m_sparkleLeft -= engine::time::FrameTime();
  if (m_sparkleLeft <= 0) Sparkler->SetActive(false);
}

void TradingPostBoatRow::ShowOrders() {
  const TradingPostCaravanData* caravan = m_boat.Caravan();
  if (caravan && m_boatGeo) OrderBoards::Show(*m_boatGeo, *caravan);
}

// ---- Selection

void TradingPostBoatRow::UpdateSelection() {
  constexpr float kSeconds = 0.25f, kPointerDelaySeconds = 0.125f;
  // Starts the tweens once per change. Without this check they would begin anew in each frame.
  if (m_isSelected == m_wasSelected) return;
  m_wasSelected = m_isSelected;
  // Selecting fades in over a quarter of a second, while deselecting takes no time.
  AlphaTween::Begin(Highlight->Owner(), m_isSelected ? kSeconds : 0, m_isSelected ? 1 : 0);
  TintRewards(m_isSelected ? RewardsSelectedColor : RewardsUnselectedColor, m_isSelected ? kSeconds : 0);
  auto* pointer = toolkit::PositionTween::Begin(Pointer->Owner(), m_isSelected ? kSeconds : 0,
                                                m_isSelected ? m_shownPointerPosition : m_retractedPointerPosition);
  pointer->method = toolkit::Tween::Method::EaseOut;
  // Written in both cases, so the delay for sliding out does not hold up the retraction.
  pointer->delay = m_isSelected ? kPointerDelaySeconds : 0;
}

// ---- Calling the boat back

void TradingPostBoatRow::OnRush() {
  const auto building = m_boat.Building();
  // RushPrice dereferences the building, so this check has to come before it.
  if (!building) return;
  if (!LocalPlayerUtils::CanAffordHardCurrency(m_boat.RushPrice())) return m_callbacks.onHCDeficit();
  AudioSpend::Play();
  ZindleManager::TryCommand(std::make_shared<Zindle::TradingPost::RushCaravan>(
      LocalPlayerUtils::HomeBase()->baseId, building->buildingConfigId, m_boat.index));
  // Both flags wait until the row is active, and the next UpdateView then fills it.
  m_areRewardsStale = true;
  m_isProgressStale = true;
  UpdateState();
  m_callbacks.onClick(m_boat.index);
}

// ---- Payment and departure

// Makes the HUD count the coins only when they reach it.
static void DelayCoinCounter(float seconds) {
  ReactiveViewLayer::Dispatcher::Dispatch(SetHUDCurrencyAnimationDelay{seconds, HUDCurrencyFlags::SC});
}

void TradingPostBoatRow::ProgressChange(bool hasLeft) {
  // If the boat leaves, the flag stays set during the animation, because OnUpdate skips UpdateView
  // until then.
  m_isProgressStale = true;
  if (!hasLeft) return;
  Hux::Coroutines::Run(this, Redeem());  // runs to its end even if another window covers this one
  m_callbacks.onRedeem();
}

// Shows full boards for 0.35 seconds, then fades the row out while the coins fly, and brings it
// back 1.75 seconds later, about 2.1 seconds after the start.
engine::Routine TradingPostBoatRow::Redeem() {
  constexpr float kFullSeconds = 0.35f, kFadeSeconds = 0.45f, kAwaySeconds = 1.75f;
  // Covers the pause before the coins appear; SpawnCoins then sets a longer delay for their
  // flight.
  DelayCoinCounter(1);
  // Keeps UpdateView and PostReplaced from touching the row until UpdateState below reads the real
  // state again.
  m_state = ViewState::AnimateRedeem;
  // EaseProgress still runs in this state, so the bar fills up on its own.
  m_progress = 1;
  ProgressLabel->SetText(
      StyleGuide::FormatProgressString(m_orderCount, m_orderCount, /*abbreviate=*/false, -1, /*colorize=*/false));
  if (m_boatGeo) OrderBoards::ShowFull(*m_boatGeo);
  co_await engine::Seconds(kFullSeconds);

  if (m_rewardItem) m_rewardItem->Owner().SetActive(false);
  SpawnCoins();
  BoatContainer->Owner().SetActive(false);
  AlphaTween::Begin(Owner(), kFadeSeconds, 0);
  m_isSelected = false;
  // Called by hand, since OnUpdate does not reach it during the animation.
  UpdateSelection();
  co_await engine::Seconds(kAwaySeconds);

  // Must come before UpdateState and the fade-in, or the old rewards and the full bar would come
  // back into view.
  Clear();
  UpdateState();
  AlphaTween::Begin(Owner(), kFadeSeconds, 1);
}

void TradingPostBoatRow::SpawnCoins() {
  constexpr int kAmountPerCoin = 100, kMaxCoins = 30;
  constexpr float kSpreadAngle = 120, kSize = 0.75f, kFlightSeconds = 2;
  auto* doobers = DooberManager::Instance();
  const auto* texts = FloatingTextManager::Instance();
  if (!doobers || !texts) return;
  SceneObject& container = *texts->GetContainer();
  // Both the counter and the coins' targets are given in the container's space.
  const Vector3 counter =
      container.ToLocal(DooberManager::DooberAnchors.GetDooberAnchor(DooberAnchorsContainer::DOOBER_TYPE_SC));
  const std::string sprite = DooberManager::GetCollectionSpriteName("sc");
  // 2500 coins send 25 sprites. Amounts under 100 still send one, and from 3000 on the number
  // stays at 30.
  for (int i = std::clamp(m_coins / kAmountPerCoin, 1, kMaxCoins); i > 0; --i) {
    SceneObject* coin = doobers->SpawnDoober(
        RewardsContainer->Owner().Position(), container,
        {.itemId = sprite, .count = 0, .hideBackground = true, .prefab = DooberManager::PrefabType::Sprite},
        {.target = counter, .angleRange = kSpreadAngle}, /*autoDestruct=*/true, /*useWorldPos=*/true);
    coin->SetLocalScale(Vector3(kSize));
  }
  VFXUI_SparkleBlast::Play(RewardsContainer->Owner(), "UI/SharedComponents/VFXUI_SparkleBlast2");
  StartRoutine(PlayCoins());
  DelayCoinCounter(kFlightSeconds);
}

engine::Routine TradingPostBoatRow::PlayCoins() {
  WylGameplay::AudioManager::Play("ui_softcurrency_appear");
  co_await engine::Seconds(1);
  WylGameplay::AudioManager::Play("ui_softcurrency_travel");
}

void TradingPostBoatRow::QueueXpReward(std::int32_t count, const Vector3& globalPos) {
  // SpawnXp takes the position by value: a reference could be dangling once the coroutine resumes
  // after its first wait.
  StartRoutine(SpawnXp(count, globalPos));
}

// After the last delivery, the experience points follow the coins.
engine::Routine TradingPostBoatRow::SpawnXp(std::int32_t count, Vector3 globalPos) {
  constexpr float kSecondsAfterCoins = 1.75f, kSpreadAngle = 5, kAngleOffset = -20;
  // Waits a frame so that a ProgressChange from the same delivery can switch the row to its
  // departure before the state is read.
  co_await engine::NextFrame();
  const bool isDocked = m_state == ViewState::Active;
  if (!isDocked) co_await engine::Seconds(kSecondsAfterCoins);
  auto* doobers = DooberManager::Instance();
  if (!doobers || !FloatingTextManager::Instance()) co_return;
  SceneObject* container = nullptr;
  // Also fills in container, which the next line needs.
  const Vector3 counter = DooberManager::GetTarget(container);
  // During a departure the points start from the row itself instead of the position that was
  // passed in.
  Vector3 start = container->ToLocal(isDocked ? globalPos : Owner().Position());
  start.z = 0;
  doobers->SpawnDoober(start, *container,
                       {.itemId = std::string(DooberAnchorsContainer::DOOBER_TYPE_XP), .count = count},
                       {.target = counter, .angleRange = kSpreadAngle, .angleOffset = kAngleOffset});
}
