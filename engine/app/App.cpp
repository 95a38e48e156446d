/*
 * Sets up one game, with a window or headless, runs its frames and shuts it down. Run plays the
 * script, if there is one, and then runs frames until a limit or until the game quits. RunFrame
 * takes time and input first, then updates the world, draws it and plays its sound, and finally
 * limits the frame rate. Scripts come back to RunFrame through Driver, so they see the same frames
 * as a player.
 */
#include "engine/app/App.h"

#include <csignal>
#include <thread>

#include "engine/anim/Animation.h"
#include "engine/app/Driver.h"
#include "engine/app/DriverHooks.h"
#include "engine/assets/Resources.h"
#include "engine/core/Random.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Rigidbody.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Frame.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/SceneSettings.h"
#include "engine/scene/FrameHook.h"

namespace engine {
namespace {

constexpr float kHeadlessStepSeconds = 1.0f / 60;
constexpr int kHeadlessFrames = 60;
constexpr int kDefaultFrameRate = 60;  // if neither the game nor the display sets one
constexpr float kSaveIntervalSeconds = 5;

// The first signal quits the game cleanly, a second one kills it.
void QuitOnSignals() {
  struct sigaction action {};
  action.sa_handler = [](int) { platform::Quit(); };
  // SA_RESETHAND restores the default action once the handler is called, and for both signals that
  // action ends the process.
  action.sa_flags = static_cast<int>(SA_RESETHAND);
  for (const int signal : {SIGINT, SIGTERM}) sigaction(signal, &action, nullptr);
}

}  // namespace

App::App(Options options) : options_(std::move(options)) {
  preferences::Reload();
  input::Reset();
  // These settings are global, so without the reset they would carry over from an earlier App in
  // the same process.
  SceneSettings::Instance() = {};
  QualitySettings::Instance() = {};
  screen::SetSize(options_.width, options_.height);
  time::SetFixedStep(options_.headless ? kHeadlessStepSeconds : 0);
  if (options_.headless) {
    random::Seed(1);
  } else {
    window_ = Window::Open(options_.title, options_.width, options_.height);
  }
  device_ = window_ ? render::Device::CreateForWindow() : render::Device::CreateOffscreen();
  platform::BeginRun(window_ != nullptr);
  sound_.emplace(window_ != nullptr, options_.sound);
  world_.emplace();
  world_->findScene = resources::FindScene;
  if (!options_.developer.empty()) gui_.emplace();
  // Comes last, because the scene may need everything set up above, findScene included.
  if (!options_.scene.empty()) world_->LoadScene(options_.scene);
}

App::~App() {
  // The world goes first, so that preferences set during its destruction are still saved.
  world_.reset();
  preferences::SaveNow();
  time::SetFixedStep(0);
}

int App::Run() {
  QuitOnSignals();
  Driver driver(*this);
  const bool hasScriptSucceeded = options_.script.empty() || driver.Play(options_.script);
  if (hasScriptSucceeded && (options_.headless || options_.frames)) {
    driver.RunFrames(options_.frames.value_or(kHeadlessFrames));
  } else if (hasScriptSucceeded) {
    while (!platform::IsQuitting()) RunFrame();
  }
  // Even after a failed script, the picture is saved.
  const bool isPictureSaved = options_.picture.empty() || render::SavePicture(options_.picture);
  return hasScriptSucceeded && isPictureSaved ? platform::ExitCode() : 1;
}

void App::RunFrame() {
  if (window_) {
    window_->HandleEvents();
    sound_->Pause(window_->IsPaused());
    // Returns before time::BeginFrame, so a paused game does not count frames.
    if (window_->IsPaused()) return preferences::SaveNow();  // the game may never be resumed
  }
  render::ForgetDraws();
  time::BeginFrame();
  input::BeginFrame();
  if (gui_) gui_->CaptureInput();
  world_->DeliverMessages();
  StepPhysics();
  world_->Update();
  world_->ResumeRoutines();
  Animated::AdvanceAll();
  world_->LateUpdate();
  world_->CarryOutDestructions();
  FrameHook::RunAll(FrameHook::When::BeforeDrawing);
  if (gui_) gui_->Draw();
  render::DrawFrame(!options_.headless);
  sound_->Update(time::FrameTime());
  world_->EndFrame();
  unsavedSeconds_ += time::UnscaledFrameTime();
  // Counts unscaled time, so that saving does not depend on the speed of game time.
  if (unsavedSeconds_ >= kSaveIntervalSeconds) {
    unsavedSeconds_ = 0;
    preferences::Save();
  }
  const int displayRate = window_ ? window_->Present() : 0;
  if (!options_.headless) {
    LimitFrameRate(displayRate);
  } else if (device_) {
    device_->Finish();  // otherwise queued frames fill the memory
  }
  // The hook is cleared before it is played, because its script calls RunFrame again and would
  // otherwise start itself anew in each frame.
  if (const auto play = std::exchange(DriverHooks::playNext, nullptr)) {
    Driver driver(*this);
    Guarded("running a tool's script", [&] { play(driver); });
  }
}

void App::StepPhysics() {
  if (!world_->isPhysicsAutomatic) return;
  unsimulatedSeconds_ += time::FrameTime();
  // The remainder is kept for the next frame. If a step took 0.02 s, a frame of 0.05 s would run
  // two steps and leave 0.01 s.
  for (; unsimulatedSeconds_ >= kPhysicsStepSeconds; unsimulatedSeconds_ -= kPhysicsStepSeconds) world_->PhysicsStep();
}

void App::LimitFrameRate(int displayRate) {
  const int targetRate = time::TargetFrameRate();
  int rate = targetRate > 0 ? targetRate : displayRate;
  if (rate <= 0) rate = kDefaultFrameRate;
  // At 60 frames per second this is about 16.7 ms, so the threshold below is 15 ms and the
  // shortened wait about 15.8 ms.
  const std::chrono::nanoseconds frameLength(1'000'000'000 / rate);
  const auto now = std::chrono::steady_clock::now();
  // Drivers may report vertical sync and still accept frames as fast as they come, so only measured time counts.
  if (displayRate > 0 && now - frameStart_ > frameLength * 9 / 10) {
    frameStart_ = now;
  } else {
    // Waits slightly less than a frame, so that vertical sync, if it works, delays the next frame and takes over.
    frameStart_ = std::max(frameStart_ + (displayRate > 0 ? frameLength * 19 / 20 : frameLength), now);
    // Since frameStart_ is never earlier than now, a slow frame is not made up for by a burst of
    // fast ones.
    std::this_thread::sleep_until(frameStart_);
  }
}

}  // namespace engine
