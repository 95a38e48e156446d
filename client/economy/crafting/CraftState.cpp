/*
 * Runs one slot of a crafting window: its look, its countdown and the collection of finished
 * orders. Initialize stores a Setup, resets what an earlier recipe left behind and calls
 * RefreshState, which shows or hides the parts by mode and queue. While the slot is unlocked,
 * OnUpdate keeps the countdown current, catches up with orders that are due and collects those
 * that are ready. The queue is not cached: each method looks up the building and its queue anew,
 * and treats a missing one as nothing to craft.
 */
#include "client/economy/crafting/CraftState.h"

#include <algorithm>
#include <utility>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/economy/crafting/LocalRecipeUtils.h"
#include "client/fx/CurveManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/session/commands/CraftingCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/ButtonIdentifier.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/SetIfChanged.h"
#include "engine/physics/Collider.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(CraftState, engine::Component);

using engine::Vector3;
using toolkit::AlphaTween;
using toolkit::ScaleTween;

static std::string RatioText(std::int32_t count, std::int32_t maximum) {
  return Hux::Localizer::Substitute("ID_BASIC_RATIO",
                                    {{"number1", std::to_string(count)}, {"number2", std::to_string(maximum)}});
}

// ---- Queue

std::shared_ptr<BuildingData> CraftState::Building() const {
  return LocalPlayerUtils::HasBase() ? LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(m_setup.entityId)
                                     : nullptr;
}

// The result is a plain pointer obtained from the building, so callers keep the shared pointer in
// a local while they use it.
CraftData* CraftState::QueueOf(const std::shared_ptr<BuildingData>& building) const {
  return building ? CraftUtils::GetCraftData(*building, m_setup.recipeId) : nullptr;
}

bool CraftState::IsCrafting() const {
  const auto building = Building();
  const CraftData* queue = QueueOf(building);
  // An order whose time has passed no longer counts as crafting, even if it is still in the queue.
  return queue && queue->numQueued > 0 && queue->craftReadyTimestamp > Hux::Time::NowMS();
}

void CraftState::OnUpdate() {
  if (m_setup.mode != Mode::Unlocked) return;
  const auto building = Building();
  const CraftData* queue = QueueOf(building);
  if (!queue) return;
  const std::int64_t now = Hux::Time::NowMS();
  // Sets the label only when the remaining seconds drop below the value last shown, not in each
  // frame.
  if (queue->numQueued > 0 && CraftUtils::GetCraftTimeLeft(*queue, now) < secondsLeft) ShowTime(*queue);
  // Comes before the check of numReady, so that orders this marks as ready can be collected in the
  // same frame.
  if (queue->numQueued > 0 && now >= queue->craftReadyTimestamp) CraftUtils::CatchUpToNow(*building, now);
  if (queue->numReady > 0 && queue->numReady != m_refused) Collect(*queue);
}

// If the server refuses, the finished orders reappear a moment later. `m_refused` prevents endless retries.
void CraftState::Collect(const CraftData& queue) {
  // Copied first, because the count is needed after the command, which may change the queue, and
  // in the callback.
  const std::int32_t ready = queue.numReady;
  const bool isRedeemable = CraftUtils::GetNumReadyRedeemable(queue) > 0;
  if (!isRedeemable) FloatingTextManager::SpawnTextUI("Storage full");
  const auto command = std::make_shared<Zindle::Crafting::CollectCraft>(
      m_setup.recipeId, LocalPlayerUtils::HomeBase()->baseId, m_setup.entityId);
  // The answer can arrive after the slot is gone, hence the reference that is tested before use.
  command->onRefused = [slot = engine::Ref<CraftState>(this), ready] {
    if (slot) slot->m_refused = ready;
  };
  // A full storage also counts as a refusal, and the command is then not sent. With 3 orders
  // ready, m_refused becomes 3 and OnUpdate stays quiet, so the message does not repeat each
  // frame; a fourth order makes the counts differ and leads to a new attempt.
  m_refused = isRedeemable && ZindleManager::TryCommand(command) ? 0 : ready;
}

// ---- Rendering

void CraftState::Initialize(Setup setup) {
  m_setup = std::move(setup);
  const bool isEmpty = m_setup.mode == Mode::Empty;
  Owner().Get<engine::BoxCollider>()->SetEnabled(!isEmpty);  // a touch there closes the window
  // No real level matches, so RefreshState computes the capacity again for the new recipe even if
  // the building is the same.
  m_buildingLevel = -1;
  // Zero makes a queue that is already running look newly started, so its animation and speed-up
  // button fade in.
  m_previouslyQueued = m_refused = 0;
  Button_SpeedUp->Owner().SetName("Button_SpeedUp" + std::to_string(m_setup.index + 1));
  for (engine::SceneObject* button : {&Owner(), &Button_SpeedUp->Owner()}) {
    button->GetOrAdd<ButtonIdentifier>().id = m_setup.recipeId;
  }
  CraftNowLabel->SetText(m_setup.actNow);
  LockedLabel->SetText(m_setup.lockedText);
  if (const Item* item = LocalRecipeUtils::GetItem(m_setup.recipeId)) {
    const std::string path = LocalItemUtils::GetItemIconPath(*item);
    Icon->SetBaseTexturePath(path);
    Icon_Grey->SetBaseTexturePath(path);
  }
  // Both are hidden, since RefreshState fades just the one chosen by BySide.
  for (auto* animation : {CraftingAnimation.Get(), CraftingAnimation_Kovant.Get()}) animation->SetAlpha(0);
  SelectedCircle->SetAlpha(0);
  SetSelected(false);
  RefreshState();
}

void CraftState::RefreshState() {
  const auto building = Building();
  const CraftData* queue = QueueOf(building);
  const std::int32_t queuedCount = queue ? queue->numQueued : 0;
  if (building && engine::SetIfChanged(m_buildingLevel, building->level)) {
    m_craftCapacity = CraftUtils::GetMaxCraftCount(*building, m_setup.recipeId);
    CraftNowSlotCount->SetText(RatioText(0, m_craftCapacity));
  }
  // isBusy implies that a queue was found, which is why the code further down may dereference it.
  const bool isOpen = m_setup.mode == Mode::Unlocked, isBusy = isOpen && queuedCount > 0;
  const auto showPart = [](const auto& part, bool isShown) { part->Owner().SetActive(isShown); };
  for (const auto& part : {SelectedCircle, Circle}) showPart(part, isOpen);
  showPart(Icon, isOpen);
  const bool isPreview = m_setup.mode == Mode::Preview;
  showPart(Icon_Grey, isPreview || m_setup.mode == Mode::Locked);
  showPart(LockedLabel, isPreview);
  showPart(LockedBg, !isOpen);
  for (const auto& part : {TimerBG, Button_SpeedUp}) showPart(part, isBusy);
  showPart(Status, isOpen);
  showPart(TimeLabel, isBusy);
  showPart(ProgressBar, isBusy);
  showPart(CraftNow, isOpen && !isBusy);
  if (!isOpen) return;

  // Stores the new count and yields the old one. The fades then start only when the slot changes
  // between idle and busy; going from 1 to 2 orders updates the texts and the bar.
  const bool wasBusy = std::exchange(m_previouslyQueued, queuedCount) > 0;
  if (isBusy != wasBusy) {
    constexpr float kFadeSeconds = 0.2f;
    const auto& animation = BySide(CraftingAnimation, CraftingAnimation_Kovant);
    AlphaTween::Begin(animation->Owner(), kFadeSeconds, isBusy ? 1 : 0);
  }
  Status->SetText(m_setup.craftingVerb + " " + RatioText(queuedCount, m_craftCapacity));
  if (!isBusy) return;
  // 3 orders of 12 fill a quarter of the bar. The bar stays empty while the capacity is 0, which
  // also avoids a division by zero.
  ProgressBar->SetValue(
      m_craftCapacity > 0 ? std::min(1.f, static_cast<float>(queuedCount) / static_cast<float>(m_craftCapacity)) : 0);
  ShowTime(*queue);
  if (wasBusy) return;
  engine::SceneObject& button = Button_SpeedUp->Owner();
  Button_SpeedUp->SetAlpha(0);
  button.SetLocalScale(Vector3(0.5f));
  AlphaTween::Begin(button, 0.25f, 1);
  ScaleTween::Begin(button, 0.4f, Vector3(1))->method = toolkit::Tween::Method::EaseOut;
}

void CraftState::ShowTime(const CraftData& queue) {
  // Also sets the value that OnUpdate counts down from. It is stored as it is, and a negative rest
  // is raised to 0 just for the text.
  secondsLeft = CraftUtils::GetCraftTimeLeft(queue, Hux::Time::NowMS());
  TimeLabel->SetText(NUEUtils::WantsFreeCraftRushLabel() ? Hux::Localizer::GetString("ID_FREE")
                                                         : TimeUtils::ShortFormatDuration(std::max(0, secondsLeft)));
}

// ---- Selection

// The icon of the selected slot moves a little towards the middle of the screen.
void CraftState::SetSelected(bool isSelected) {
  // Remembered for PlayPulse, which needs the resting scale of the icon.
  m_selected = isSelected;
  const CurveManager& curves = CurveManager::Instance();
  const float seconds = curves.cr_selectionDuration;
  const float inward = m_setup.index < 3 ? 1 : -1;  // the first three slots are on the left
  AlphaTween::Begin(SelectedCircle->Owner(), seconds, isSelected ? 1 : 0)->curve = curves.cr_selectionMotionCurve;
  toolkit::ColorTween::Begin(highlightVfx->Owner(), seconds, isSelected ? engine::Color() : engine::Color(0, 0, 0, 1));
  // The sign of `inward` mirrors the offset: with an offset of 10, slot 2 moves to x = 10 and slot
  // 3 to x = -10.
  const float offset = isSelected ? curves.cr_iconOffsetSelected : curves.cr_iconOffsetUnselected;
  ScaleTween::Begin(Icon->Owner(), seconds,
                    Vector3(isSelected ? curves.cr_selected_scale : curves.cr_unselected_scale));
  toolkit::PositionTween::Begin(Icon->Owner(), seconds, {offset * inward, 0, 0});
  // The gray icon takes the unselected pose at once, whatever the selection.
  Icon_Grey->Owner().SetLocalScale(Vector3(curves.cr_unselected_scale));
  Icon_Grey->Owner().SetLocalPosition({curves.cr_iconOffsetUnselected * inward, 0, 0});
}

void CraftState::Pulse() {
  // A second call during the delay restarts the wait instead of adding another pulse.
  StopRoutine("Pulse");
  StartRoutine(PlayPulse(), "Pulse");
}

engine::Routine CraftState::PlayPulse() {
  co_await CurveManager::Instance().cr_pulseDelayWait();
  const CurveManager& curves = CurveManager::Instance();
  engine::SceneObject& icon = Icon->Owner();
  // Starts the pulse from the resting scale, not from wherever an unfinished tween left the icon.
  // m_selected is read after the delay, so a selection made meanwhile counts.
  icon.SetLocalScale(Vector3(m_selected ? curves.cr_selected_scale : curves.cr_unselected_scale));
  ScaleTween::Begin(icon, curves.cr_pulse_duration, Vector3(curves.cr_pulse_scale))->curve = curves.cr_pulseCurve;
}
