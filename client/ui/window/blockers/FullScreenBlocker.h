#pragma once

#include <string>

#include "client/ui/window/Window.h"
#include "engine/core/Math.h"
#include "toolkit/core/Widget.h"

namespace Hux {

struct FullScreenBlockerConfig {
  float DefaultFadeTime = 0;  // seconds
  std::string UiName = "FullScreenBlocker";
};

// Covers the whole screen with one color, and blocks touches to everything below it. It exists from the start of the
// game, and is invisible until someone shows it:
//
//   FullScreenBlocker::Show(0.5f, [] { LoadScene(); });
//
// Only the latest callback is called. If a fade without a callback replaces another fade, the pending callback is
// called when the new fade ends. Fades pause with the game.
class FullScreenBlocker : public Window {
 public:
  static inline FullScreenBlockerConfig FSBConfig;

  static void Show(const Action<>& callback = {}) { Show(FSBConfig.DefaultFadeTime, callback); }
  static void Show(float fadeTime, const Action<>& callback = {});
  static void Hide(const Action<>& callback = {}) { Hide(FSBConfig.DefaultFadeTime, callback); }
  static void Hide(float fadeTime, const Action<>& callback = {});
  static void SetColor(const engine::Color& rgb);  // keeps its transparency

  void SetupWindow() override;
  void WindowReady() override;
  void TeardownWindow() override;

 protected:
  void OnUpdate() override;

 private:
  static void FadeTo(float alpha, float fadeTime, const Action<>& callback);
  void Fade(float alpha, float fadeTime, const Action<>& callback);
  void UpdateAlpha(float maxStep);
  void EnterState(State state);

  float targetAlpha_ = 0;
  float deltaAlpha_ = 0;  // change per second; 0 while there is no fade
  engine::Ref<toolkit::Widget> blockerWidget_;
  Action<> completionCallback_;
};

}  // namespace Hux
