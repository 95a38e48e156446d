/*
 * Lets one of two drivers pull sound from the shared Mixer: SDL's audio thread through FillBuffer
 * if a device is open, or else Update on the game's clock. Only Update appends to the recording,
 * which the destructor writes as a WAV file.
 */
#include "engine/audio/Output.h"

#include <fmt/format.h>
#include <SDL2/SDL.h>

#include <cmath>

#include "engine/audio/Mixer.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Log.h"

namespace engine::audio {
namespace {

constexpr Uint16 kFramesPerCallback = 1024;  // 23 ms

void FillBuffer(void*, Uint8* bytes, int size) {
  // SDL gives the size in bytes: 1024 frames of two floats are 8192 bytes, or 2048 values.
  Mixer::Instance().Mix({reinterpret_cast<float*>(bytes), static_cast<std::size_t>(size) / sizeof(float)});
}

}  // namespace

struct Output::Recording {
  std::string file;
  Sound sound{{}, 2, kSampleRate};
};

Output::Output(bool opensDevice, std::string file) {
  if (!file.empty()) recording_ = std::make_unique<Recording>(Recording{std::move(file), {{}, 2, kSampleRate}});
  if (!opensDevice) return;
  SDL_AudioSpec format{};
  format.freq = kSampleRate;
  format.format = AUDIO_F32SYS;
  format.channels = 2;
  format.samples = kFramesPerCallback;
  format.callback = FillBuffer;
  // The last 0 allows no deviation from the format, so SDL converts if needed and FillBuffer can
  // rely on stereo floats.
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device_ = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
  if (device_ == 0) log::Info("The game is silent: {}", SDL_GetError());
  // SDL opens devices paused.
  Pause(false);
}

Output::~Output() {
  // Closing first ends the callbacks, so none of them mixes after Clear.
  if (device_ != 0) SDL_CloseAudioDevice(device_);
  Mixer::Instance().Clear();
  if (!recording_) return;
  Guarded("writing the sound recording", [&] { WriteFile(recording_->file, WriteWav(recording_->sound)); });
}

void Output::Update(float seconds) {
  if (device_ != 0) return;
  sampleFramesDue_ += seconds * kSampleRate;
  const float sampleFrames = std::floor(sampleFramesDue_);
  // Carries the fraction over: 306.25 due frames mix 306 and leave 0.25, so the sound does not
  // drift from the clock.
  sampleFramesDue_ -= sampleFrames;
  mix_.resize(static_cast<std::size_t>(std::max(0.0f, sampleFrames)) * 2);
  Mixer::Instance().Mix(mix_);
  if (!recording_) return;
  auto& samples = recording_->sound.samples;
  // Mix clamps to the range from -1 to 1, so the product fits into 16 bits.
  for (const float value : mix_) samples.push_back(static_cast<std::int16_t>(std::lround(value * 32767)));
}

void Output::Pause(bool paused) {
  if (device_ != 0) SDL_PauseAudioDevice(device_, paused ? 1 : 0);
}

}  // namespace engine::audio
