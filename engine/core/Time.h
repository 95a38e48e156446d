#pragma once

#include <cstdint>

// The clocks of the game, in seconds. All but Real are constant within a frame.
namespace engine::time {

float FrameTime();          // game time since the previous frame; 0 at scale 0
float UnscaledFrameTime();  // real time since the previous frame began
float Game();               // scaled time since start
float Scene();              // scaled time since a scene last replaced all others
float Real();               // current time since start, independent of the scale
float Scale();
void SetScale(float scale);
std::int64_t FrameNumber();  // number of this frame; the first is 1
int TargetFrameRate();       // -1: up to the platform
void SetTargetFrameRate(int framesPerSecond);
int VerticalSyncCount();  // display refreshes per frame
void SetVerticalSyncCount(int count);

// ---- For the frame loop
void BeginFrame();
// Makes every frame take this long, even by Real, so that runs are repeatable. 0: uses the machine's clock. Returns the
// previous step.
float SetFixedStep(float seconds);
bool HasFixedStep();  // any thread may call it
void RestartSceneTime();

// While this exists, each frame takes `seconds`.
class FixedStep {
 public:
  explicit FixedStep(float seconds) : before_(SetFixedStep(seconds)) {}
  ~FixedStep() { SetFixedStep(before_); }
  FixedStep(const FixedStep&) = delete;
  FixedStep& operator=(const FixedStep&) = delete;

 private:
  const float before_;
};

}  // namespace engine::time
