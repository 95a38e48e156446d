#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"

namespace engine::audio {

constexpr int kRate = 44100;  // steps a second of what is heard

// A recording: one value for each step, or two, for left and right, in turn.
struct Sound {
  std::vector<std::int16_t> samples;
  int channels = 1;
  int rate = kRate;

  std::size_t Steps() const { return samples.size() / channels; }
  float Seconds() const { return static_cast<float>(Steps()) / static_cast<float>(rate); }
};

// These throw what is wrong with the file.
Sound ReadSound(BytesView file);           // WAV, Ogg Vorbis, or a recipe
Sound CookSound(std::string_view recipe);  // see Recipe.cpp
Bytes WriteWav(const Sound& sound);

}  // namespace engine::audio
