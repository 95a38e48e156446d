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

// The running game. It alone knows in which order the rooms of the engine take their turns.
class App {
 public:
  explicit App(Options options);  // throws what the player should read when there is no window to be had
  ~App();
  App(const App&) = delete;
  App& operator=(const App&) = delete;

  // Plays until somebody quits, or for as long as the options say. Returns the program's exit code.
  int Run();
  void RunFrame();

 private:
  void StepPhysics();
  void KeepPace(int displayRate);

  const Options options_;
  std::unique_ptr<Window> window_;
  std::unique_ptr<render::Device> device_;
  std::optional<audio::Output> sound_;
  std::optional<World> world_;
  std::optional<DevGui> gui_;  // for developers only
  float physicsDue_ = 0;  // game time that the physics steps have not covered yet
  std::chrono::steady_clock::time_point frameStart_{};
};

}  // namespace engine
