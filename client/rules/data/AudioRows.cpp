/*
 * Picks the clip, volume, pitch and start position of a sound at random. OnRead has to run once
 * url, volume and pitch are filled, because the getters use only the shuffled indices and numeric
 * bounds that it derives from them. Drawing a clip advances mutable state even though getAssetName
 * is const.
 */
#include "client/rules/data/AudioRows.h"

#include <fmt/format.h>

#include <numeric>
#include <stdexcept>

#include "engine/core/Random.h"
#include "engine/core/Text.h"

namespace {

// Returns a random number from 0 to just below 1.
float RandomFraction() {
  // A float holds every integer up to 2^24 exactly, so the largest draw gives 16777215/16777216
  // and does not round up to 1.
  constexpr int kSteps = 1 << 24;
  return static_cast<float>(engine::random::Range(0, kSteps)) / kSteps;
}

}  // namespace

// Starting the position at the end makes the first draw shuffle.
AudioRandomIndices::AudioRandomIndices(int count)
    : m_urlIndices(static_cast<std::size_t>(count)), m_urlIndex(m_urlIndices.size()) {
  std::iota(m_urlIndices.begin(), m_urlIndices.end(), 0);
}

int AudioRandomIndices::getNextIndex() {
  if (m_urlIndex == m_urlIndices.size()) {
    // With three entries, a random one of slots 0 to 2 goes to slot 2, then one of slots 0 to 1
    // goes to slot 1. Rounds are independent, so a new one may open with the index that closed the
    // last.
    for (int left = static_cast<int>(m_urlIndices.size()); left > 1; --left) {
      std::swap(m_urlIndices[engine::random::Range(0, left)], m_urlIndices[left - 1]);
    }
    m_urlIndex = 0;
  }
  // With a count of 0, at() throws here.
  return m_urlIndices.at(m_urlIndex++);
}

const std::string& AudioConfig::getAssetName() const { return url[indices_.getNextIndex()]; }
float AudioConfig::getVolume() const { return volume_.low + (volume_.high - volume_.low) * RandomFraction(); }
float AudioConfig::getPitch() const { return pitch_.low + (pitch_.high - pitch_.low) * RandomFraction(); }
float AudioConfig::getStart(float length) const { return RandomFraction() * length; }
bool AudioConfig::willPlay() const { return percent < 1 || engine::random::Range(0, 100) <= percent; }

float AudioConfig::getFloat(std::string_view text) {
  if (const auto number = engine::TextToNumber(text)) return static_cast<float>(*number);
  throw std::runtime_error(fmt::format("\"{}\" is not a number", text));
}

void AudioConfig::OnRead() {
  indices_ = AudioRandomIndices(static_cast<int>(url.size()));
  volume_ = ReadBounds(volume);
  pitch_ = ReadBounds(pitch);
}

AudioConfig::Bounds AudioConfig::ReadBounds(const std::vector<std::string>& numbers) {
  // Both bounds stay 1, so the random fraction has no effect.
  if (numbers.empty()) return {};
  if (numbers.size() == 1) throw std::runtime_error("volume and pitch need two numbers or none");
  return {getFloat(numbers[0]), getFloat(numbers[1])};
}
