#include "engine/app/App.h"

#include <csignal>
#include <thread>

#include "engine/app/Driver.h"
#include "engine/assets/Resources.h"
#include "engine/core/Random.h"
#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Directories.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Frame.h"
#include "engine/scene/FrameTurn.h"

namespace engine {
namespace {

constexpr float kHeadlessStep = 1.0f / 60;
constexpr int kHeadlessFrames = 60;
constexpr float kPhysicsStep = 0.02f;
constexpr int kUsualFrameRate = 60;  // where the display does not set it

// The first signal ends the game in good order, a second one at once.
void QuitOnSignals() {
  struct sigaction action {};
  action.sa_handler = [](int) { platform::Quit(); };
  action.sa_flags = static_cast<int>(SA_RESETHAND);
  for (const int signal : {SIGINT, SIGTERM}) sigaction(signal, &action, nullptr);
}

}  // namespace

App::App(Options options) : options_(std::move(options)) {
  if (!options_.data.empty()) directories::SetWritable(options_.data);
  preferences::Reload();
  input::Reset();
  screen::SetSize(options_.width, options_.height);
  time::SetFixedStep(options_.headless ? kHeadlessStep : 0);
  if (options_.headless) {
    random::Seed(1);
  } else {
    window_ = Window::Open(options_.title, options_.width, options_.height);
  }
  device_ = window_ ? render::Device::OfWindow() : render::Device::Offscreen();
  platform::Begin(window_ != nullptr);
  world_.emplace();
  world_->findScene = resources::FindScene;
  if (!options_.scene.empty()) world_->LoadScene(options_.scene);
}

App::~App() {
  world_.reset();
  preferences::Save();
  time::SetFixedStep(0);
}

int App::Run() {
  QuitOnSignals();
  Driver driver(*this);
  if (!options_.script.empty() && !driver.Play(options_.script)) return 2;
  if (options_.headless || options_.frames) {
    driver.Frames(options_.frames.value_or(kHeadlessFrames));
  } else {
    while (!platform::IsQuitting()) RunFrame();
  }
  return options_.picture.empty() || render::SavePicture(options_.picture) ? 0 : 1;
}

void App::RunFrame() {
  if (window_) {
    window_->TakeEvents();
    if (window_->IsPaused()) return preferences::Save();  // nobody knows whether it comes back
  }
  time::BeginFrame();
  input::BeginFrame();
  world_->DeliverMessages();
  StepPhysics();
  world_->Update();
  world_->ResumeRoutines();
  world_->LateUpdate();
  world_->CarryOutDestructions();
  FrameTurn::TakeAll(FrameTurn::When::BeforeDrawing);
  render::DrawFrame();
  world_->EndFrame();
  const bool displaySetsPace = window_ && window_->Present();
  if (!options_.headless) {
    KeepPace(displaySetsPace);
  } else if (device_) {
    device_->Finish();  // otherwise frames that wait to be drawn fill the memory
  }
}

void App::StepPhysics() {
  physicsDue_ += time::FrameTime();
  for (; physicsDue_ >= kPhysicsStep; physicsDue_ -= kPhysicsStep) world_->PhysicsStep();
}

void App::KeepPace(bool displaySetsIt) {
  const int wanted = time::TargetFrameRate();
  if (wanted <= 0 && displaySetsIt) return;
  const std::chrono::nanoseconds length(1'000'000'000 / (wanted > 0 ? wanted : kUsualFrameRate));
  frameStart_ = std::max(frameStart_ + length, std::chrono::steady_clock::now());
  std::this_thread::sleep_until(frameStart_);
}

}  // namespace engine
