/*
 * Fades the loading screen and shows the progress of downloads. Fade records a state, a start time
 * and a duration, and OnUpdate derives the alpha from them until the fade is complete. A fade-in
 * then rests in FadeInComplete, a fade-out returns to None. The downloads are checked in each
 * update, whether or not a fade is running.
 */
#include "client/startup/LoadingScreen.h"

#include <algorithm>

#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/odr/ODRManager.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace Hux {

REGISTER_CLASS(LoadingScreen, Window);

void LoadingScreen::SetupWindow() {
  Window::SetupWindow();
  instance_ = this;
  panel = Owner().Get<toolkit::Panel>();
}

// Called when the screen is hidden: ends any fade and resets the screen for its next use.
void LoadingScreen::OnOutroTransitionComplete() {
  Window::OnOutroTransitionComplete();
  currentState = State::None;
  // A fade-out ends at 0. Without this, the screen would be invisible if shown again without a
  // fade.
  SetAlpha(1);
}

void LoadingScreen::FadeIn(float seconds) {
  if (currentState != State::FadeIn && currentState != State::FadeInComplete) Fade(State::FadeIn, seconds);
}

// Unlike FadeIn, this has no guard: each call starts again from fully opaque, even in the middle
// of a fade.
void LoadingScreen::FadeOut(float seconds) { Fade(State::FadeOut, seconds); }

void LoadingScreen::Fade(State state, float seconds) {
  currentState = state;
  fadeStartTime = engine::time::Real();
  fadeDuration = seconds;
  // Applies the first alpha at once instead of a frame later. A fade of 0 seconds is already
  // complete after this call.
  OnUpdate();
}

float LoadingScreen::GetTimeInState() const { return engine::time::Real() - fadeStartTime; }

void LoadingScreen::SetAlpha(float alpha) {
  if (panel) panel->SetAlpha(alpha);
}

void LoadingScreen::ShowDownloads() {
  const auto* odr = Zentro::ODRManager::Instance();
  // Only this type of listener can list its downloads. With another one, the label and the
  // background stay as they are.
  const auto* listener = odr ? dynamic_cast<const Zentro::DefaultODRListener*>(&odr->GetODRListener()) : nullptr;
  if (!listener || !progress) return;
  listener->GetDownloadingODRs(downloads_);
  const bool isDownloading = !downloads_.empty();
  progress->Owner().SetActive(isDownloading);
  for (const auto& background : {bgImage, vignette}) {
    if (background) background->SetActive(!isDownloading);
  }
  if (!isDownloading) return;
  float totalProgress = 0;
  for (const auto& download : downloads_) totalProgress += download->Progress;
  // Averages the downloads, whatever their sizes: one at 0.5 and one at 1 give 75 percent. The
  // list can't be empty here, so the division is valid.
  const std::string percent =
      Localizer::GetCultureInfo().FormatNumber(100 * totalProgress / static_cast<float>(downloads_.size()), "F2");
  progress->SetText(Localizer::Substitute("ID_LOADINGSCREEN_DOWNLOADING", "percent", percent));
}

void LoadingScreen::OnUpdate() {
  ShowDownloads();
  if (currentState != State::FadeIn && currentState != State::FadeOut) return;
  const float elapsed = GetTimeInState();
  // A duration of 0 takes the second branch and is never divided by. After 0.5 of 2 seconds the
  // fraction is 0.25, so a fade-out has alpha 0.75.
  const float fraction = elapsed < fadeDuration ? elapsed / fadeDuration : 1;
  SetAlpha(currentState == State::FadeIn ? fraction : 1 - fraction);
  if (fraction < 1) return;
  if (currentState == State::FadeOut) engine::log::Info("{} >>> FadeOut DONE", engine::time::Real());
  currentState = currentState == State::FadeIn ? State::FadeInComplete : State::None;
}

}  // namespace Hux
