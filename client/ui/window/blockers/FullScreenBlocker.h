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

// Covers the whole screen with one color, and keeps touches from all below it. It is there from the start of the game
// on, unseen until somebody shows it:
//
//   FullScreenBlocker::Show(0.5f, [] { LoadScene(); });
//
// Only the last callback counts; without a new one, the one that waits comes at the end of the new fade. Fades stand
// still while the game does.
class FullScreenBlocker : public Window {
 public:
  static inline FullScreenBlockerConfig FSBConfig;

  static void Show(const Action<>& callback = {}) { Show(FSBConfig.DefaultFadeTime, callback); }
  static void Show(float fadeTime, const Action<>& callback = {});
  static void Hide(const Action<>& callback = {}) { Hide(FSBConfig.DefaultFadeTime, callback); }
  static void Hide(float fadeTime, const Action<>& callback = {});
  static void SetColor(const engine::Color& rgb);  // it stays as transparent as it is

  void SetupWindow() override;
  void WindowReady() override;
  void TeardownWindow() override;

 protected:
  void OnUpdate() override;

 private:
  static void FadeTo(float alpha, float fadeTime, const Action<>& callback);
  void Fade(float alpha, float fadeTime, const Action<>& callback);
  void UpdateAlpha(float most);
  void EnterState(State state);

  float targetAlpha_ = 0;
  float deltaAlpha_ = 0;  // per second; 0 while it does not fade
  engine::Ref<toolkit::Widget> blockerWidget_;
  Action<> completionCallback_;
};

}  // namespace Hux
