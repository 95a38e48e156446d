/*
 * Plays the celebration of gained renown from start to end. SetupWindow() reads the amount from
 * the window's data and starts CountUp(), a routine that lets the number grow, shrinks it, sends
 * tokens to the HUD and closes the window. The number must be read before the routine starts,
 * because the tokens depend on it. The HUD is told at the beginning how long to hold back its
 * counter, so that it changes about when tokens arrive.
 */
#include "client/progression/levelups/ChaseScorePopup.h"

#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/ui/hud/PlayerInfoOverlay.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "engine/core/Random.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(ChaseScorePopup, Hux::Window);

using engine::Vector3;
using toolkit::AlphaTween;
using toolkit::ScaleTween;
using WylGameplay::AudioManager;

Hux::WindowInfoPtr ChaseScorePopup::Open(std::int32_t increasedNum) {
  return Show(QueltWindowLayer::Overlay(), NAME, increasedNum);
}

void ChaseScorePopup::SetupWindow() {
  Window::SetupWindow();
  ShowScore();
  StartRoutine(CountUp());
}

void ChaseScorePopup::ShowScore() {
  const auto* increasedNum = FindInitData<std::int64_t>();  // the type in which a Value holds any integer
  // Without data m_increasedNum stays empty, and MakeProsperityDoobers() then makes no tokens.
  if (!increasedNum) return;
  m_increasedNum = static_cast<std::int32_t>(*increasedNum);
  const std::string text = Hux::Localizer::Substitute("ID_GENERIC_APPLY", "number", *m_increasedNum);
  Message->SetText(text);
  MessageDropShadow->SetText(text);
  chaseDooberSprite->SetSpriteName(PlayerInfoOverlay::ChaseSprite());
}

engine::Routine ChaseScorePopup::CountUp() {
  constexpr float kShowScoreSeconds = 1.25f, kFlyTokensSeconds = 3, kFlightSeconds = 0.5f, kSecondsUntilCounted = 1.25f;
  // Set now, in case this window closes early.
  PlayerInfoOverlay::SetChaseFeedbackDelay(kShowScoreSeconds + kSecondsUntilCounted);
  Grow();
  co_await engine::Seconds(kShowScoreSeconds);
  Shrink();
  MakeProsperityDoobers(kFlightSeconds);
  Pop->Owner().SetActive(true);
  // The window must outlive its tokens, which are its children and report their arrival to it. It
  // closes 1.25 + 3 = 4.25 seconds after opening.
  co_await engine::Seconds(kFlyTokensSeconds);
  CloseWindow();
}

void ChaseScorePopup::Grow() {
  // The scaling takes longer than the 1.25 seconds that CountUp() waits, so Shrink() takes over
  // while the number is still growing. The fade takes half of kIntroSeconds, 0.875 seconds, and is
  // over by then.
  constexpr float kIntroSeconds = 1.75f, kFullBurst = 150, kPeak = 1.25f, kGlowWidth = 1000;
  engine::SceneObject& text = MessageContainer->Owner();
  Startburst->SetLocalScale(Vector3(0));
  MessageContainer->SetAlpha(0);
  text.SetLocalScale(Vector3(0.75f));
  AlphaTween::Begin(text, kIntroSeconds / 2, 1)->curve = ScoreGlowCurve;
  ScaleTween::Begin(text, kIntroSeconds, Vector3(kPeak))->curve = ScoreGlowCurve;
  ScaleTween::Begin(*Startburst, kIntroSeconds, Vector3(kFullBurst))->curve = ScoreGlowCurve;
  // Widens the glow along x alone, so it becomes a streak.
  ScaleTween::Begin(ScoreGlow->Owner(), kIntroSeconds, {kGlowWidth, 1, 1})->curve = ScoreGlowCurve;
}

void ChaseScorePopup::Shrink() {
  constexpr float kOutroSeconds = 0.35f, kBurstSeconds = 0.2f;
  engine::SceneObject& text = MessageContainer->Owner();
  engine::SceneObject& glow = ScoreGlow->Owner();
  ScaleTween::Begin(*Startburst, kBurstSeconds, Vector3(0))->curve = OutroCurve;
  ScaleTween::Begin(text, kOutroSeconds, Vector3(0.75f))->curve = OutroCurve;
  AlphaTween::Begin(text, kOutroSeconds, 0)->curve = OutroCurve;
  ScaleTween::Begin(glow, kOutroSeconds, Vector3(1))->curve = OutroCurve;
  AlphaTween::Begin(glow, kOutroSeconds, 0)->curve = OutroCurve;
}

// ---- Tokens that fly to the HUD

void ChaseScorePopup::MakeProsperityDoobers(float duration) {
  using engine::random::Range;
  constexpr int kMaxTokens = 30;
  constexpr float kFirstDelaySeconds = 0.25f, kAngle = 120;
  auto* doobers = DooberManager::Instance();
  if (!doobers || !m_increasedNum) return;
  // A gain of 12 gives 12 tokens, and one of 55 gives 30. The lower bound also keeps the division
  // below from dividing by zero.
  const int count = std::clamp(*m_increasedNum, 1, kMaxTokens);
  // Spreads the starts over `duration`, but at most 0.1 seconds apart. With 0.5 seconds, 30 tokens
  // start about 0.017 seconds apart, while 3 tokens would get 0.167 and are cut to 0.1.
  const float step = std::clamp(duration / static_cast<float>(count), 0.01f, 0.1f);
  const std::string sprite = PlayerInfoOverlay::ChaseSprite();
  const ScreenRatioManager& screen = ScreenRatioManager::Instance();
  // Measured from the left and top edges of the screen, so the target moves with them on other
  // screen ratios.
  const Vector3 target(screen.LeftWithSafeZone() + 144, screen.Top() - 21, 0);
  const Vector3 start = MessageContainer->Owner().LocalPosition();
  for (int i = 0; i < count; ++i) {
    engine::SceneObject* chip = doobers->GetChipInstance(sprite, Owner());
    // Scatters the tokens a little, or they would leave as a single stack.
    chip->SetLocalPosition(start + Vector3(Range(-10.f, 10.f), Range(-10.f, 10.f), 0));
    chip->SetLocalScale(chip->LocalScale() * Range(0.6f, 0.8f));
    auto& flight = doobers->AddMotionControllerForUI(
        *chip, {.target = target, .angleRange = kAngle, .delay = kFirstDelaySeconds + step * static_cast<float>(i)},
        {this, &ChaseScorePopup::DestinationReachedDelegate});
    flight.UsePool = true;
    // DestinationReachedDelegate() returns the chip to the pool under this name, so it must be the
    // one the chip was taken with.
    flight.SpriteId = sprite;
  }
  StartRoutine(CollectionSoundVfx());
}

engine::Routine ChaseScorePopup::CollectionSoundVfx() {
  constexpr float kSoundDelay = 0.2f;  // in seconds
  AudioManager::Play("ui_softcurrency_appear");
  co_await engine::Seconds(kSoundDelay);
  AudioManager::Play("ui_softcurrency_travel");
}

void ChaseScorePopup::DestinationReachedDelegate(CollectMotionController* controller) {
  AudioManager::Play("ui_softcurrency_hit");
  // The manager may be gone by the time a token lands.
  if (auto* doobers = DooberManager::Instance()) doobers->ReturnChipToPool(controller->SpriteId, &controller->Owner());
}
