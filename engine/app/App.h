#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>

#include "engine/app/Options.h"
#include "engine/audio/Output.h"
#include "engine/gui/DevGui.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/scene/World.h"

namespace engine {

// The running game. In each frame, it calls the parts of the engine in their order.
class App {
 public:
  explicit App(Options options);  // throws an error with a message for the player if no window can be opened
  ~App();
  App(const App&) = delete;
  App& operator=(const App&) = delete;

  // Runs until the game quits, or for as long as the options say. Returns the program's exit code.
  int Run();
  void RunFrame();

 private:
  void StepPhysics();
  void LimitFrameRate(int displayRate);

  const Options options_;
  std::unique_ptr<Window> window_;
  std::unique_ptr<render::Device> device_;
  std::optional<audio::Output> sound_;
  std::optional<World> world_;
  std::optional<DevGui> gui_;     // for developers only
  float unsimulatedSeconds_ = 0;  // seconds of game time that physics has not simulated yet
  float unsavedSeconds_ = 0;      // since the preferences were last saved
  std::chrono::steady_clock::time_point frameStart_{};
};

}  // namespace engine
