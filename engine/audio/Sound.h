#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"

namespace engine::audio {

constexpr int kSampleRate = 44100;  // output rate in steps per second

// A recording. Each step in time has one sample, or two for left and right.
struct Sound {
  std::vector<std::int16_t> samples;
  int channels = 1;
  int sampleRate = kSampleRate;

  std::size_t FrameCount() const { return samples.size() / channels; }
  float Seconds() const { return static_cast<float>(FrameCount()) / static_cast<float>(sampleRate); }
};

// The first two throw if the sound is invalid.
Sound ReadSound(BytesView file);                 // WAV, Ogg Vorbis, or a recipe
Sound SynthesizeSound(std::string_view recipe);  // see Recipe.cpp
Bytes WriteWav(const Sound& sound);

}  // namespace engine::audio
