/*
 * Drives a battle's card: a countdown through the phases of the battle, joining, and telling a tap
 * from a hold. OnUpdate compares the elapsed seconds with those last shown and calls ShowTime on a
 * change. HandlePress records when a press began, which OnUpdate uses to open the units panel and
 * OnClick to decide whether to switch between the short and the long form.
 */
#include "client/combat/reports/cards/BattleNotificationCard.h"

#include "client/core/text/Localizer.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/TimeUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(BattleNotificationCard, engine::Component);

using Hux::Localizer;

// Lets a template leave out the object, as an empty reference is skipped.
static void Switch(const engine::Ref<engine::SceneObject>& object, bool on) {
  if (object) object->SetActive(on);
}

// ---- Time

void BattleNotificationCard::OnUpdate() {
  if (!combatInstance) return;
  const std::int32_t elapsed = CombatManager::GetElapsedSeconds(*combatInstance);
  // Texts are rebuilt once per changed second, not per frame. shownSecond_ starts at -1, so an
  // elapsed time of 0 is shown, too.
  if (engine::SetIfChanged(shownSecond_, elapsed)) ShowTime(elapsed);
  const bool isHeld = bWantsPreview && pressStarted > 0 && engine::time::Game() - pressStarted > kMaxTapDuration;
  if (isHeld && unitsPanel && !unitsPanel->IsActive()) unitsPanel->SetActive(true);
}

void BattleNotificationCard::ShowTime(std::int32_t elapsed) {
  const auto* phases =
      WorldRulesFacade::Instance().worldRules->CombatStateConfig.Find(combatInstance->CombatStateConfigId);
  if (!phases) return;
  const auto withTime = [](const char* id, const std::string& time) {
    return Localizer::Substitute(id, "durection", time);
  };
  const auto show = [this](const std::string& text, const std::string& brief) {
    timerLabel->SetText(text);
    portraitTimer->SetText(brief);
  };
  // Each phase adds its length to what is left. With 10 s of preview, 180 s of combat and 60 s of
  // overtime, 200 s elapsed give -190, then -10, then 50: overtime with 50 s left.
  std::int32_t secondsLeft = phases->PreviewSeconds - elapsed;
  if (secondsLeft > 0) return show(withTime("ID_BATTLENOTIF_PENDING", TimeUtils::ShortFormatDuration(secondsLeft)), "");
  if (secondsLeft += phases->CombatDurationSeconds(); secondsLeft > 0) {
    const std::string time = TimeUtils::ShortFormatDuration(secondsLeft);
    return show(withTime("ID_BATTLENOTIF_INPROGRESS", time), time);
  }
  if (secondsLeft += phases->OvertimeSeconds; secondsLeft > 0) {
    const std::string time = TimeUtils::ShortFormatDuration(secondsLeft);
    return show(withTime("ID_BATTLENOTIF_OVERTIME", time), withTime("ID_BATTLENOTIF_OVERTIME_BRIEF", time));
  }
  timerLabel->SetText(Localizer::GetString("ID_BATTLENOTIF_ENDED"));
  Switch(joinButton, /*on=*/false);
}

// ---- Input

void BattleNotificationCard::SetHasJoined(bool isJoined) {
  hasJoined = isJoined;
  Switch(checkmark, isJoined);
  Switch(joinButton, !isJoined);
}

void BattleNotificationCard::JoinButtonClicked() {
  if (hasJoined || !combatInstance) return;
  // Set before the request goes out, so a second click returns early.
  SetHasJoined(true);
  Hux::Zentro::Hub::Find<CombatManager>()->JoinCombat(BattleKnobId(), /*observer=*/false, 0);
}

void BattleNotificationCard::IntroAnim() {
  Owner().SetLocalScale(engine::Vector3(0));
  auto* tween = toolkit::ScaleTween::Begin(Owner(), animationDuration, engine::Vector3(1));
  tween->method = toolkit::Tween::Method::BounceIn;
  tween->curve = animationCurve;
}

void BattleNotificationCard::HandlePress(bool pressed) {
  bWantsPreview = pressed;
  if (pressed) {
    pressStarted = engine::time::Game();
  } else {
    // Letting go hides the units at once, however long the press was.
    Switch(unitsPanel, /*on=*/false);
  }
}

void BattleNotificationCard::OnClick() {
  // A press longer than kMaxTapDuration was a hold to see the units, so its click must not change
  // the form.
  if (engine::time::Game() - pressStarted <= kMaxTapDuration) SetShort(!bShort);
}

void BattleNotificationCard::SetShort(bool isShort) {
  constexpr int kLongWidth = 390, kShortWidth = 200;
  if (frame) frame->SetWidth(isShort ? kShortWidth : kLongWidth);
  Switch(textContainer, !isShort);
  if (portraitTimer) portraitTimer->Owner().SetActive(isShort);
  bShort = isShort;
  // Without a battle the message carries an empty id, because BattleKnobId would dereference null.
  ReactiveViewLayer::Dispatcher::Dispatch(
      ToggleBattleNotification{combatInstance ? BattleKnobId() : std::string(), isShort});
}
