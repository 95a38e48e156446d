#include "engine/core/Time.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <utility>

namespace engine::time {
namespace {

using Clock = std::chrono::steady_clock;

constexpr double kMaxFrameSeconds = 1.0 / 3;  // maximum seconds by which a frame advances game time, even after a pause

std::atomic<double> fixedNow = 0;  // current time while the step is fixed
std::atomic<bool> isFixed = false;
float fixedStep = 0;

double scale = 1;
double frameStart = 0;  // real time at the start of this frame
double frameTime = 0;
double scaledFrameTime = 0;
double game = 0;
double sceneStart = 0;  // game time when a scene last replaced all others
std::int64_t frameNumber = 0;
int targetFrameRate = -1;
int verticalSyncCount = 1;

double Now() {
  static const Clock::time_point start = Clock::now();
  if (isFixed) return fixedNow;
  return std::chrono::duration<double>(Clock::now() - start).count();
}

[[maybe_unused]] const double first = Now();  // starts the clock with the program, not with the first call

}  // namespace

float FrameTime() { return static_cast<float>(scaledFrameTime); }
float UnscaledFrameTime() { return static_cast<float>(frameTime); }
float Game() { return static_cast<float>(game); }
float Scene() { return static_cast<float>(game - sceneStart); }
float Real() { return static_cast<float>(Now()); }
float Scale() { return static_cast<float>(scale); }
void SetScale(float newScale) { scale = newScale; }
std::int64_t FrameNumber() { return frameNumber; }
int TargetFrameRate() { return targetFrameRate; }
void SetTargetFrameRate(int framesPerSecond) { targetFrameRate = framesPerSecond; }
int VerticalSyncCount() { return verticalSyncCount; }
void SetVerticalSyncCount(int count) { verticalSyncCount = count; }

void BeginFrame() {
  if (isFixed) fixedNow = fixedNow + fixedStep;
  const double now = Now();
  if (frameNumber == 0 && !isFixed) frameStart = now;  // the first frame does not include the startup
  frameTime = now - frameStart;
  frameStart = now;
  scaledFrameTime = (isFixed ? frameTime : std::min(frameTime, kMaxFrameSeconds)) * scale;
  game += scaledFrameTime;
  ++frameNumber;
}

// Starts at a whole second, so that steps add up without rounding errors and runs are repeatable.
float SetFixedStep(float seconds) {
  const bool begins = seconds > 0 && !isFixed;
  const double now = begins ? std::ceil(Now()) : Now();
  const float previousStep = std::exchange(fixedStep, seconds);
  fixedNow = now;
  isFixed = seconds > 0;
  if (begins) game = std::ceil(game);
  frameStart = Now();
  return previousStep;
}

bool HasFixedStep() { return isFixed; }

void RestartSceneTime() { sceneStart = game; }

}  // namespace engine::time
