#pragma once

#include "client/sdk/odr/ODRListener.h"
#include "client/ui/window/Window.h"
#include "toolkit/core/Panel.h"
#include "toolkit/text/Label.h"

namespace Hux {

// Covers the screen while the game loads. It is hidden until the window manager shows it, and fades in real time,
// however long frames take.
class LoadingScreen : public Window {
 public:
  enum class State { None = 0, FadeIn = 1, FadeInComplete = 2, FadeOut = 3 };

  static LoadingScreen* Instance() { return instance_.Get(); }  // null before there are windows

  void FadeIn(float seconds);  // does nothing if a fade-in is running or complete
  void FadeOut(float seconds);
  State FadeState() const { return currentState; }
  float GetTimeInState() const;  // in seconds, since the last fade began
  void SetAlpha(float alpha);

  static void describe(auto& type) {
    Fields<&LoadingScreen::progress, &LoadingScreen::vignette>(type);
    type.field("bgImage", &LoadingScreen::bgImage).ref("BG_Texture");
  }

 protected:
  void SetupWindow() override;
  void WindowReady() override { HideWindow(); }
  void OnOutroTransitionComplete() override;
  void OnUpdate() override;

 private:
  void Fade(State state, float seconds);
  void ShowDownloads();

  static inline engine::Ref<LoadingScreen> instance_;

  engine::Ref<toolkit::Panel> panel;
  engine::Ref<toolkit::Label> progress;                // progress of downloads
  engine::Ref<engine::SceneObject> bgImage, vignette;  // the background, hidden during downloads
  Zentro::DefaultODRListener::ODRInfos downloads_;
  State currentState = State::None;
  float fadeStartTime = 0, fadeDuration = 0;  // in seconds of real time
};

}  // namespace Hux
