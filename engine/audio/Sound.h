#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"

namespace engine::audio {

constexpr int kSampleRate = 44100;  // of the output, in Hz

// A recording, as a sequence of sample frames. Each has one sample, or two for left and right.
struct Sound {
  std::vector<std::int16_t> samples;
  int channels = 1;
  int sampleRate = kSampleRate;

  std::size_t FrameCount() const { return samples.size() / channels; }
  float Seconds() const { return static_cast<float>(FrameCount()) / static_cast<float>(sampleRate); }
};

// Reads a WAV or Ogg Vorbis file, or a recipe. Throws if it is invalid.
Sound ReadSound(BytesView file);
// Creates the sound that a recipe describes; Recipe.cpp explains how. Throws if the recipe is invalid.
Sound SynthesizeSound(std::string_view recipe);
Bytes WriteWav(const Sound& sound);

}  // namespace engine::audio
