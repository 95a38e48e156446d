#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine::audio {

// Where the mix goes: to the machine's loudspeakers, or, without any, nowhere, as fast as the game's clock runs. So
// sounds end either way.
class Output {
 public:
  // With `isHeard` it looks for a device. `file` gets all that is played without one, as WAV.
  Output(bool isHeard, std::string file);
  ~Output();
  Output(const Output&) = delete;

  void TakeTurn(float seconds);  // once each frame
  void Pause(bool paused);

 private:
  struct Recording;
  std::uint32_t device_ = 0;  // 0: none
  float due_ = 0;             // steps that the game's clock is ahead
  std::vector<float> mix_;    // of the last frame
  std::unique_ptr<Recording> recording_;
};

}  // namespace engine::audio
