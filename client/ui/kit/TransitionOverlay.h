#pragma once

#include <functional>

#include "client/ui/window/Window.h"
#include "toolkit/core/Widget.h"

// Covers the screen while scenes and cameras change, and shows the bars of cinematics. Open from the start of the game.
//
//   TransitionOverlay::Instance()->TransitionInOut(0.8f, 0.5f, 1, engine::Color(0, 0, 0, 1), true,
//                                                  [] { LoadScene(); });
//
// Only one transition runs at a time. A new one cancels the current one, whose callback is then never called. Callbacks
// are called once, when the screen is covered. Durations are in seconds. Functions that both cover and uncover the
// screen do nothing if all durations are 0.
class TransitionOverlay : public Hux::Window {
 public:
  using Color = engine::Color;
  using Vector3 = engine::Vector3;
  using Covered = Hux::Action<>;

  static constexpr float WIPE_OFF_SCREEN = -2660;
  static constexpr float TOP_BAR_ON = 52, TOP_BAR_OFF = 110;
  static constexpr float BOT_BAR_ON = -52, BOT_BAR_OFF = -110;

  static void Initialize();                                        // opens the overlay when the game starts
  static TransitionOverlay* Instance() { return instance.Get(); }  // null while it is not open

  // ---- Covering and uncovering the screen
  void TransitionInOut(float fadeOutDur, float fadeHoldDur, float fadeInDur, const Color& fadeColor,
                       bool disableInput = false, const Covered& screenCoveredCb = {});
  void TransitionTextureInOut(float fadeOutDur, float fadeHoldDur, float fadeInDur, const Color& fadeColor,
                              const Vector3& zoomScaleBegin, const Vector3& zoomScaleEnd, bool disableInput = false,
                              const Covered& screenCoveredCb = {});
  void TransitionCrossfade(float fadeDur, bool disableInput = false, const Covered& screenCoveredCb = {});
  // A panel slides in from the right and leaves to the left. Directions of -1 reverse this.
  void TransitionWipeInOut(float fadeOutDur, float fadeHoldDur, float fadeInDur, const Color& fadeColor,
                           int wipeInDirection = 1, int wipeOutDirection = 1, bool disableInput = false,
                           const Covered& screenCoveredCb = {});

  // ---- Covering and uncovering the screen in separate calls
  // Fades the screen out until TransitionFadeIn is called. Does nothing if it has already faded out.
  void TransitionFadeOut(float fadeOutDur, const Color& fadeColor, bool disableInput = false);
  void TransitionFadeIn(float fadeInDur);
  // Slides a panel over the screen until TransitionWipeIn is called. Does nothing if the panel is already there.
  void TransitionWipeOut(float fadeOutDur, const Color& fadeColor, int wipeOutDir = 1, bool disableInput = false);
  void TransitionWipeIn(float fadeInDur, int wipeInDirection = 1);

  // ---- Cinematic bars at the top and bottom
  void TransitionSquint(float dur = 1, bool disableInput = false);
  void TransitionUnSquint(float dur = 1, bool disableInput = false);
  void TransitionSquintThenFadeIn(float fadeInDur, bool disableInput = false);
  void TransitionCloudFadeThenSquint();  // waits until the clouds between game modes have gone

  void TransitionVignette() { StopAndReset(); }  // ends the current transition and uncovers the screen
  void Reset();
  void EnableInput();
  void DisableInput();

  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    Fields<&TransitionOverlay::ForegroundFill, &TransitionOverlay::FullScreenInputBlocker, &TransitionOverlay::TopBar,
           &TransitionOverlay::BotBar, &TransitionOverlay::FullVignette, &TransitionOverlay::WipeFill,
           &TransitionOverlay::BgBlurred, &TransitionOverlay::BgCapture>(type);
  }

 private:
  using Widget = engine::Ref<toolkit::Widget>;
  struct Times {
    float cover, hold, uncover;
    bool AreAllZero() const { return cover == 0 && hold == 0 && uncover == 0; }
  };

  void StopAndReset();
  void Begin(bool disableInput, const Covered& screenCoveredCb = {});
  engine::Routine CoverAndUncover(Widget cover, Times times, std::function<void()> uncover);
  engine::Routine HideAfter(Widget cover, float seconds);
  engine::Routine MoveBars(float top, float bottom, float seconds, bool hidesThem);
  engine::Routine SquintAfterClouds();
  void NotifyCovered();
  void ShowBars();

  Widget ForegroundFill, FullScreenInputBlocker, TopBar, BotBar, FullVignette, WipeFill, BgBlurred, BgCapture;
  Covered m_screenCoveredCb;
  static inline engine::Ref<TransitionOverlay> instance;
};
