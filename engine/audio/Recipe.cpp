// Sounds as text: parts that play notes together.
//
//   { "beat": 0.25, "loop": true,
//     "parts": [
//       { "wave": "Triangle", "notes": "A2+E3 . . . F2+C3 . . .", "attack": 0.3, "release": 1.2, "volume": 0.3 },
//       { "wave": "Noise", "notes": "- 400 - 400", "release": 0.1, "volume": 0.1 } ] }
//
// A note is a letter with its octave, "C#4", or a number of swings a second; "+" joins several, "." holds the last one
// and "-" is silence. Each takes a beat.

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

#include "engine/audio/Sound.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"

namespace engine::audio {
namespace {

enum class Wave { Sine, Triangle, Square, Saw, Noise };

struct SoundPart {
  Wave wave = Wave::Sine;
  std::string notes;
  float attack = 0.005f;  // seconds until a note is at its loudest
  float release = 0.1f;   // seconds that it takes to end, behind its beats
  float slide = 1;        // what the swings are multiplied by until the end of a note
  float volume = 0.5f;
  float pan = 0;  // from -1, left, to 1, right

  static void describe(auto& type) {
    type.field("wave", &SoundPart::wave);
    type.field("notes", &SoundPart::notes);
    type.field("attack", &SoundPart::attack);
    type.field("release", &SoundPart::release);
    type.field("slide", &SoundPart::slide);
    type.field("volume", &SoundPart::volume);
    type.field("pan", &SoundPart::pan);
  }
};

struct SoundRecipe {
  float beat = 0.05f;  // seconds
  bool loop = false;   // what rings on beyond the end does so at the beginning
  std::vector<SoundPart> parts;

  static void describe(auto& type) {
    type.field("beat", &SoundRecipe::beat);
    type.field("loop", &SoundRecipe::loop);
    type.field("parts", &SoundRecipe::parts);
  }
};

struct Note {
  std::vector<float> swings;  // a second; none is silence
  int beats = 1;
};

float ReadPitch(std::string_view text) {
  if (const auto swings = TextToNumber(text); swings && *swings > 0) return static_cast<float>(*swings);
  constexpr std::string_view kKeys = "C D EF G A B";
  const std::size_t key = text.empty() ? kKeys.npos : kKeys.find(text[0]);
  const bool isSharp = text.size() == 3 && text[1] == '#';
  if (key == kKeys.npos || text[0] == ' ' || text.size() != (isSharp ? 3 : 2) || !IsAsciiDigit(text.back())) {
    throw std::runtime_error(fmt::format("\"{}\" is no note", text));
  }
  const int halfTones = (text.back() - '0') * 12 + static_cast<int>(key) + isSharp;
  constexpr int kA4 = 4 * 12 + 9;
  return 440 * std::exp2(static_cast<float>(halfTones - kA4) / 12);
}

std::vector<Note> ReadNotes(std::string_view text) {
  std::vector<Note> notes;
  while (!text.empty()) {
    std::string_view word = TakeUntil(' ', text);
    if (word.empty()) continue;
    if (word == "." && !notes.empty()) {
      ++notes.back().beats;
      continue;
    }
    Note& note = notes.emplace_back();
    if (word == "-") continue;
    while (!word.empty()) note.swings.push_back(ReadPitch(TakeUntil('+', word)));
  }
  return notes;
}

class Cook {
 public:
  explicit Cook(const SoundRecipe& recipe) : recipe_(recipe) {
    constexpr float kLongest = 300;
    float length = 0;
    for (const SoundPart& part : recipe.parts) {
      float beats = 0;
      for (const Note& note : ReadNotes(part.notes)) beats += static_cast<float>(note.beats);
      length = std::max(length, beats * recipe.beat + (recipe.loop ? 0 : part.release));
    }
    if (!(length > 0) || length > kLongest) throw std::runtime_error(fmt::format("it is {} seconds long", length));
    mix_.resize(ToSteps(length) * 2);
    for (const SoundPart& part : recipe.parts) Play(part);
  }

  Sound Serve() const {
    Sound sound{{}, 2, kRate};
    sound.samples.reserve(mix_.size());
    for (const float value : mix_) {
      sound.samples.push_back(static_cast<std::int16_t>(std::lround(std::clamp(value, -1.0f, 1.0f) * 32767)));
    }
    return sound;
  }

 private:
  static std::size_t ToSteps(float seconds) { return static_cast<std::size_t>(std::max(0.0f, seconds) * kRate); }

  void Play(const SoundPart& part) {
    float start = 0;
    for (const Note& note : ReadNotes(part.notes)) {
      const float length = static_cast<float>(note.beats) * recipe_.beat;
      for (const float swings : note.swings) Add(part, swings, ToSteps(start), length);
      start += length;
    }
  }

  void Add(const SoundPart& part, float swings, std::size_t from, float held) {
    const std::size_t steps = ToSteps(held + part.release);
    const float left = part.volume * std::min(1.0f, 1 - part.pan);
    const float right = part.volume * std::min(1.0f, 1 + part.pan);
    float turn = 0;  // of the wave, from 0 to 1
    for (std::size_t i = 0; i < steps; ++i) {
      const float seconds = static_cast<float>(i) / kRate;
      const float fade = part.release > 0 ? std::clamp((held + part.release - seconds) / part.release, 0.0f, 1.0f) : 1;
      const float rise = part.attack > 0 ? std::min(1.0f, seconds / part.attack) : 1;
      const float value = ValueOf(part.wave, turn) * rise * fade * fade;
      turn += swings * std::pow(part.slide, static_cast<float>(i) / static_cast<float>(steps)) / kRate;
      if (turn >= 1) {
        turn -= std::floor(turn);
        noise_ = NextNoise();
      }
      std::size_t place = (from + i) * 2;
      if (place >= mix_.size()) {
        if (!recipe_.loop) break;
        place %= mix_.size();
      }
      mix_[place] += value * left;
      mix_[place + 1] += value * right;
    }
  }

  float ValueOf(Wave wave, float turn) const {
    switch (wave) {
      case Wave::Sine: return std::sin(turn * 2 * std::numbers::pi_v<float>);
      case Wave::Triangle: return 1 - 4 * std::abs(turn - 0.5f);
      case Wave::Square: return turn < 0.5f ? 0.6f : -0.6f;
      case Wave::Saw: return 0.7f - 1.4f * turn;
      case Wave::Noise: return noise_;
    }
    return 0;
  }

  float NextNoise() {  // the same in every run
    seed_ = seed_ * 1664525 + 1013904223;
    return static_cast<float>(seed_ >> 8) / (1 << 23) - 1;
  }

  const SoundRecipe& recipe_;
  std::vector<float> mix_;
  std::uint32_t seed_ = 1;
  float noise_ = 0;
};

}  // namespace

Sound CookSound(std::string_view recipe) { return Cook(ReadRecordText<SoundRecipe>(recipe)).Serve(); }

}  // namespace engine::audio
