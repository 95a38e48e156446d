/*
 * Times Mixer::Mix for a sixtieth of a second of ten looping noises, next to a plain loop that
 * adds the same noises at a fixed volume. The difference is the price of locking, ramps, group
 * lookup, clamping and interpolation.
 */
#include <benchmark/benchmark.h>

#include "engine/audio/Mixer.h"

// Compares mixing ten sounds for one frame to merely adding up ten recordings.
namespace engine::audio {
namespace {

constexpr std::size_t kSources = 10;
constexpr std::size_t kFramesPerUpdate = kSampleRate / 60;

std::shared_ptr<const Sound> MakeNoise() {
  auto sound = std::make_shared<Sound>(Sound{std::vector<std::int16_t>(std::size_t{kSampleRate} * 2), 2});
  std::uint32_t seed = 1;
  // The shift leaves 12 bits, so values run from 0 to 4095 and fit into 16 bits.
  for (auto& value : sound->samples) value = static_cast<std::int16_t>((seed = seed * 1664525 + 1013904223) >> 20);
  return sound;
}

// The argument is the pitch in percent.
void MixSounds(benchmark::State& state) {
  // A mixer of its own, so nothing else plays along.
  Mixer mixer;
  for (std::size_t i = 0; i < kSources; ++i) {
    mixer.Play(MakeNoise(),
               {.volume = 0.1f, .pitch = static_cast<float>(state.range(0)) / 100, .loop = true, .group = "Music"});
  }
  std::vector<float> mix(kFramesPerUpdate * 2);
  for (auto _ : state) mixer.Mix(mix);
}
// 100 percent takes the copying path in Voice::Read, 105 percent the interpolating one.
BENCHMARK(MixSounds)->Arg(100)->Arg(105)->Unit(benchmark::kMicrosecond);

void MixSoundsBaseline(benchmark::State& state) {
  std::vector<std::shared_ptr<const Sound>> sounds;
  while (sounds.size() < kSources) sounds.push_back(MakeNoise());
  std::vector<float> mix(kFramesPerUpdate * 2);
  std::size_t offset = 0;
  for (auto _ : state) {
    std::ranges::fill(mix, 0.0f);
    for (const auto& sound : sounds) {
      const std::int16_t* from = &sound->samples[offset];
      for (std::size_t i = 0; i < mix.size(); ++i) mix[i] += 0.1f / 32768 * static_cast<float>(from[i]);
    }
    // Keeps the compiler from dropping sums that nobody reads.
    benchmark::DoNotOptimize(mix.data());
    // The remainder stays below the sound's size minus one mix, so the next pass cannot read past
    // its end.
    offset = (offset + mix.size()) % (std::size_t{kSampleRate} * 2 - mix.size());
  }
}
BENCHMARK(MixSoundsBaseline)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine::audio
