/*
 * Covers the screen with a fill, a texture, a wiping panel or two bars and uncovers it again. Each
 * new transition goes through Begin, which stops the routines and hides the parts of the previous
 * one; then tweens do the moving and fading while a routine waits for the same time, calls the
 * callback and cleans up. The paired calls, such as TransitionFadeOut and TransitionFadeIn, use no
 * routine for the covering half: the part stays visible until the second call finds it showing.
 */
#include "client/ui/kit/TransitionOverlay.h"

#include "client/core/runtime/Util.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(TransitionOverlay, Hux::Window);

using engine::Color;
using engine::Vector3;
using toolkit::AlphaTween;
using toolkit::PositionTween;
using OverlayPart = engine::Ref<toolkit::Widget>;

// ---- Parts

static bool IsShowing(const OverlayPart& part) { return part->Owner().IsActive(); }
static void ShowPart(const OverlayPart& part) { part->Owner().SetActive(true); }

// Stops the tweens of the part, too: they must not continue when it is shown again.
static void Hide(const OverlayPart& part) {
  for (toolkit::Tween* tween : Hux::Util::FindAllComponents<toolkit::Tween>(&part->Owner())) tween->SetEnabled(false);
  part->Owner().SetActive(false);
}

static void Place(const OverlayPart& part, float x, float y) { part->Owner().SetLocalPosition({x, y, 0}); }

static void MoveTo(const OverlayPart& part, float x, float y, float seconds) {
  PositionTween::Begin(part->Owner(), seconds, {x, y, 0});
}

static Color WithAlpha(Color color, float alpha) {
  color.a = alpha;
  return color;
}

static void FadeOver(const OverlayPart& part, float seconds, const Color& color) {
  // The alpha of `color` is not used: the fade runs from 0 to 1.
  part->SetColor(WithAlpha(color, 0));
  AlphaTween::Begin(part->Owner(), seconds, 1);
}

static void FadeTexture(const OverlayPart& texture, float seconds, const Color& to, toolkit::Tween::Method method) {
  toolkit::ColorTween::Begin(texture->Owner(), seconds, to)->method = method;
}

static void WipeOver(const OverlayPart& panel, float seconds, const Color& color, int direction) {
  panel->SetColor(color);
  // With direction 1, the panel starts at -WIPE_OFF_SCREEN, and with -1 on the opposite side.
  // WipeAway leaves towards direction * WIPE_OFF_SCREEN, so the same direction in both makes the
  // panel travel on the same way.
  Place(panel, static_cast<float>(direction) * -TransitionOverlay::WIPE_OFF_SCREEN, 0);
  MoveTo(panel, 0, 0, seconds);
}

static void WipeAway(const OverlayPart& panel, float seconds, int direction) {
  MoveTo(panel, static_cast<float>(direction) * TransitionOverlay::WIPE_OFF_SCREEN, 0, seconds);
}

// ---- The window

void TransitionOverlay::Initialize() {
  auto* windows = Hux::WindowManager::Instance();
  const auto* layer = QueltWindowLayer::ForegroundOverlay();
  // The window is opened once; a second one would take over `instance`.
  if (!windows->IsInStack(layer, "TransitionOverlay")) windows->Open(layer, "TransitionOverlay");
}

void TransitionOverlay::SetupWindow() {
  Window::SetupWindow();
  instance = this;
}

void TransitionOverlay::TeardownWindow() {
  instance = nullptr;
  Window::TeardownWindow();
}

void TransitionOverlay::StopAndReset() {
  // Routines go first, so that none left from the old transition can hide a part or call the
  // callback during the new one.
  StopAllRoutines();
  m_screenCoveredCb = {};
  for (const Widget& part : {FullScreenInputBlocker, WipeFill, ForegroundFill, TopBar, BotBar, BgBlurred, BgCapture}) {
    Hide(part);
  }
  Place(WipeFill, -WIPE_OFF_SCREEN, 0);
}

void TransitionOverlay::Begin(bool disableInput, const Covered& screenCoveredCb) {
  StopAndReset();
  // Must come after StopAndReset, which clears the callback.
  m_screenCoveredCb = screenCoveredCb;
  if (disableInput) DisableInput();
}

void TransitionOverlay::Reset() {
  EnableInput();
  Hide(ForegroundFill);
  ForegroundFill->SetAlpha(0);
}

void TransitionOverlay::EnableInput() { Hide(FullScreenInputBlocker); }
void TransitionOverlay::DisableInput() { ShowPart(FullScreenInputBlocker); }

void TransitionOverlay::NotifyCovered() {
  // The callback is taken out of the member before it runs. So it is called once at most, and if
  // it begins another transition, the callback stored by that one is not wiped.
  engine::NotifyAll("the callback of TransitionOverlay when the screen is covered",
                    std::exchange(m_screenCoveredCb, {}));
}

// ---- Covering and uncovering

engine::Routine TransitionOverlay::CoverAndUncover(Widget cover, Times times, std::function<void()> uncover) {
  // With times of 0.5, 1 and 0.5 seconds, the callback comes at 0.5, uncovering starts at 1.5, and
  // the cover is hidden at 2. The parameters are passed by value because they must outlive the
  // call that started the routine.
  co_await engine::Seconds(times.cover);
  NotifyCovered();
  co_await engine::Seconds(times.hold);
  uncover();
  co_await HideAfter(cover, times.uncover);
}

engine::Routine TransitionOverlay::HideAfter(Widget cover, float seconds) {
  co_await engine::Seconds(seconds);
  EnableInput();
  Hide(cover);
  // The zoom leaves the texture scaled. Hide has switched off its tween by now, so the scale set
  // here is not overwritten.
  if (cover == BgBlurred) cover->Owner().SetLocalScale(Vector3(1));
}

void TransitionOverlay::TransitionInOut(float fadeOutDur, float fadeHoldDur, float fadeInDur, const Color& fadeColor,
                                        bool disableInput, const Covered& screenCoveredCb) {
  const Times times{fadeOutDur, fadeHoldDur, fadeInDur};
  // Returns before Begin: a running transition goes on, and the callback is not called.
  if (times.AreAllZero()) return;
  Begin(disableInput, screenCoveredCb);
  ShowPart(ForegroundFill);
  FadeOver(ForegroundFill, fadeOutDur, fadeColor);
  StartRoutine(CoverAndUncover(ForegroundFill, times,
                               [this, fadeInDur] { AlphaTween::Begin(ForegroundFill->Owner(), fadeInDur, 0); }));
}

void TransitionOverlay::TransitionTextureInOut(float fadeOutDur, float fadeHoldDur, float fadeInDur,
                                               const Color& fadeColor, const Vector3& zoomScaleBegin,
                                               const Vector3& zoomScaleEnd, bool disableInput,
                                               const Covered& screenCoveredCb) {
  const Times times{fadeOutDur, fadeHoldDur, fadeInDur};
  if (times.AreAllZero()) return;
  Begin(disableInput, screenCoveredCb);
  BgBlurred->Owner().SetLocalScale(zoomScaleBegin);
  ShowPart(BgBlurred);
  // The zoom spans all three phases, while the color changes in the first and the last only.
  auto* zoom = toolkit::ScaleTween::Begin(BgBlurred->Owner(), fadeOutDur + fadeHoldDur + fadeInDur, zoomScaleEnd);
  zoom->curve = engine::Curve::EaseInOut(0, 0, 1, 1);
  BgBlurred->SetColor(WithAlpha(fadeColor, 0));
  FadeTexture(BgBlurred, fadeOutDur, fadeColor, toolkit::Tween::Method::EaseIn);
  // Captures copies, since the references passed by the caller may be gone when uncovering starts.
  StartRoutine(CoverAndUncover(BgBlurred, times, [this, fadeInDur, fadeColor] {
    FadeTexture(BgBlurred, fadeInDur, WithAlpha(fadeColor, 0), toolkit::Tween::Method::EaseOut);
  }));
}

void TransitionOverlay::TransitionCrossfade(float fadeDur, bool disableInput, const Covered& screenCoveredCb) {
  if (fadeDur == 0) return;
  Begin(disableInput, screenCoveredCb);
  ShowPart(BgCapture);
  // The captured picture covers the screen from the first moment, so there is no covering phase,
  // and the fade reveals what lies below.
  BgCapture->SetAlpha(1);
  FadeTexture(BgCapture, fadeDur, WithAlpha(BgCapture->GetColor(), 0), toolkit::Tween::Method::EaseOut);
  StartRoutine(HideAfter(BgCapture, fadeDur));
  // Called last, because the callback may begin another transition; that one then stops the
  // routine started above instead of being disturbed by it.
  NotifyCovered();
}

void TransitionOverlay::TransitionWipeInOut(float fadeOutDur, float fadeHoldDur, float fadeInDur,
                                            const Color& fadeColor, int wipeInDirection, int wipeOutDirection,
                                            bool disableInput, const Covered& screenCoveredCb) {
  const Times times{fadeOutDur, fadeHoldDur, fadeInDur};
  if (times.AreAllZero()) return;
  Begin(disableInput, screenCoveredCb);
  ShowPart(WipeFill);
  WipeOver(WipeFill, fadeOutDur, fadeColor, wipeOutDirection);
  StartRoutine(CoverAndUncover(WipeFill, times,
                               [this, fadeInDur, wipeInDirection] { WipeAway(WipeFill, fadeInDur, wipeInDirection); }));
}

// ---- Covering and uncovering in separate calls

void TransitionOverlay::TransitionFadeOut(float fadeOutDur, const Color& fadeColor, bool disableInput) {
  // Already covered: a repeated call neither restarts the fade nor changes the color.
  if (IsShowing(ForegroundFill)) return;
  Begin(disableInput);
  ShowPart(ForegroundFill);
  if (fadeOutDur <= 0) {
    ForegroundFill->SetColor(fadeColor);
  } else {
    FadeOver(ForegroundFill, fadeOutDur, fadeColor);
  }
}

void TransitionOverlay::TransitionFadeIn(float fadeInDur) {
  if (!IsShowing(ForegroundFill)) return;
  // Stops the routines without a full reset, which would hide the fill that is about to fade.
  StopAllRoutines();
  if (fadeInDur <= 0) {
    EnableInput();
    return Hide(ForegroundFill);
  }
  AlphaTween::Begin(ForegroundFill->Owner(), fadeInDur, 0);
  StartRoutine(HideAfter(ForegroundFill, fadeInDur));
}

void TransitionOverlay::TransitionWipeOut(float fadeOutDur, const Color& fadeColor, int wipeOutDir, bool disableInput) {
  if (IsShowing(WipeFill)) return;
  Begin(disableInput);
  ShowPart(WipeFill);
  // A negative duration counts as 0. The panel still goes through the tween, as it has to get from
  // the side to the middle.
  WipeOver(WipeFill, std::max(fadeOutDur, 0.0f), fadeColor, wipeOutDir);
}

void TransitionOverlay::TransitionWipeIn(float fadeInDur, int wipeInDirection) {
  if (!IsShowing(WipeFill)) return;
  // As in TransitionFadeIn, a full reset would hide the panel and put it back to the side before
  // it could leave.
  StopAllRoutines();
  if (fadeInDur <= 0) {
    EnableInput();
    return Hide(WipeFill);
  }
  WipeAway(WipeFill, fadeInDur, wipeInDirection);
  StartRoutine(HideAfter(WipeFill, fadeInDur));
}

// ---- Bars

void TransitionOverlay::ShowBars() {
  ShowPart(TopBar);
  ShowPart(BotBar);
}

engine::Routine TransitionOverlay::MoveBars(float top, float bottom, float seconds, bool hidesThem) {
  ShowBars();
  MoveTo(TopBar, 0, top, seconds);
  MoveTo(BotBar, 0, bottom, seconds);
  co_await engine::Seconds(seconds);
  // Sets the final positions explicitly, so that they do not depend on whether the tweens have
  // finished their last step.
  Place(TopBar, 0, top);
  Place(BotBar, 0, bottom);
  if (!hidesThem) co_return;
  Hide(TopBar);
  Hide(BotBar);
}

void TransitionOverlay::TransitionSquint(float dur, bool disableInput) {
  Begin(disableInput);
  StartRoutine(MoveBars(TOP_BAR_ON, BOT_BAR_ON, dur, /*hidesThem=*/false));
}

void TransitionOverlay::TransitionUnSquint(float dur, bool disableInput) {
  // Hides the bars for a moment but does not move them, so MoveBars slides them out from where
  // they stood.
  Begin(disableInput);
  StartRoutine(MoveBars(TOP_BAR_OFF, BOT_BAR_OFF, dur, /*hidesThem=*/true));
}

void TransitionOverlay::TransitionSquintThenFadeIn(float fadeInDur, bool disableInput) {
  // With no fill to fade away, what remains is to close the bars.
  if (!IsShowing(ForegroundFill)) return TransitionSquint();
  // Input is not blocked when there is no fade. Begin has hidden the fill by then, so the early
  // return below leaves the screen uncovered.
  Begin(disableInput && fadeInDur > 0);
  if (fadeInDur <= 0) return;
  ShowPart(ForegroundFill);
  ShowBars();
  Place(TopBar, 0, TOP_BAR_ON);
  Place(BotBar, 0, BOT_BAR_ON);
  AlphaTween::Begin(ForegroundFill->Owner(), fadeInDur, 0);
  // The lambda captures nothing and takes its values as parameters: these are kept in the routine,
  // whereas captures would vanish with the temporary lambda at the end of this statement. The bars
  // stay when the fill is hidden.
  StartRoutine([](Widget fill, float seconds) -> engine::Routine {
    co_await engine::Seconds(seconds);
    Hide(fill);
  }(ForegroundFill, fadeInDur));
}

void TransitionOverlay::TransitionCloudFadeThenSquint() {
  // A second call restarts the wait instead of running two side by side.
  StopRoutine("SquintAfterClouds");
  StartRoutine(SquintAfterClouds(), "SquintAfterClouds");
}

engine::Routine TransitionOverlay::SquintAfterClouds() {
  if (auto* clouds = WylGameplay::VisualTransitionCog::GetInstance()) {
    clouds->ContinueTransition();
    // Lets at least one frame pass after ContinueTransition before asking whether the clouds are
    // still playing.
    do co_await engine::NextFrame();
    while (clouds->IsTransitionPlaying());
    clouds->StopTransition();
  }
  // Without clouds, the bars close at once. This has to remain the last step, because Begin stops
  // all routines of the window, including this one.
  TransitionSquint();
}
