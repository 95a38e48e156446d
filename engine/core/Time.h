#pragma once

#include <cstdint>

// The clocks of the run, in seconds. All but Real stand still within a frame.
namespace engine::time {

float FrameTime();          // what this frame moves game time by: 0 at scale 0
float UnscaledFrameTime();  // what this frame took
float Game();               // scaled time since start
float Scene();              // scaled time since the last scene was loaded alone
float Real();               // time since start, read afresh, whatever the scale
float Scale();
void SetScale(float scale);
std::int64_t FrameNumber();  // frames drawn so far
int TargetFrameRate();       // -1: as the platform likes
void SetTargetFrameRate(int framesPerSecond);
int VerticalSyncCount();     // how often the display refreshes for each frame
void SetVerticalSyncCount(int count);

// The frame loop's side. With a fixed step the real clock too moves by it, which makes a run repeatable.
void BeginFrame();
void SetFixedStep(float seconds);  // 0: the machine's clock
bool IsStepped();                  // whether the step is fixed. Any thread
void SceneLoaded();

}  // namespace engine::time
