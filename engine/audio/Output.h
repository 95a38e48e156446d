#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine::audio {

// Plays the mix on the audio device. Without a device, sounds advance with the game's clock, so they still end.
class Output {
 public:
  // `file`: WAV file for everything that is played, which is written only without a device; empty: none.
  Output(bool opensDevice, std::string file);
  ~Output();
  Output(const Output&) = delete;

  void Update(float seconds);  // call it once per frame; without a device, mixes the next `seconds` of sound
  void Pause(bool paused);

 private:
  struct Recording;
  std::uint32_t device_ = 0;   // 0: none
  float sampleFramesDue_ = 0;  // sample frames by which the game's clock is ahead of the mix
  std::vector<float> mix_;     // samples of the game's last frame
  std::unique_ptr<Recording> recording_;
};

}  // namespace engine::audio
