#pragma once

#include <array>
#include <cstddef>

namespace Hux::Zentro {

// The minimum frame rate of each bucket. A frame counts only in the fastest bucket whose minimum it reaches.
enum class FRAME_BUCKETS {
  Slow = 0,
  Over_11 = 11,
  Over_13 = 13,
  Over_15 = 15,
  Over_17 = 17,
  Over_19 = 19,
  Over_21 = 21,
  Over_23 = 23,
  Over_25 = 25,
  Over_27 = 27,
  Over_29 = 29,
  Over_31 = 31,
  Over_33 = 33,
  Over_35 = 35,
  Over_37 = 37,
  Over_39 = 39,
  Over_41 = 41,
  Over_43 = 43,
  Over_45 = 45,
};

// Counts frames by their real duration, independent of the game's clock. Up to 30 very long frames in a row, such as
// after a pause, are ignored.
class FPSCounter {
 public:
  static constexpr std::size_t kBuckets = 19;

  FPSCounter() { ResetAndStartCounter(); }
  void ResetAndStartCounter();
  void Update();  // call this once per frame
  void PauseCounter();
  void UnPauseCounter();

  float GetCurrentFPS() const;  // -1: not enough data yet
  int GetTotalFrames() const { return _Frames; }
  const std::array<int, kBuckets>& GetCurrentFrameBuckets() const { return _BucketedFrames; }  // the slowest first

 private:
  bool _Paused = false;
  int _Frames = 0;
  int _AccumFrames = 0;  // number of frames in the average; _DTAccum is their total duration in seconds
  double _DTAccum = 0;
  float _StartTime = 0;    // time at which counting started or resumed, in seconds
  float _ElapsedTime = 0;  // seconds counted before _StartTime
  std::array<int, kBuckets> _BucketedFrames{};
  int _maxDTCounter = 0;  // ignored long frames in the current series
};

}  // namespace Hux::Zentro
