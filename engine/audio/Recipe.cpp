// Sounds as text: parts that play their notes at the same time.
//
//   { "beat": 0.25, "loop": true, "hall": 0.3,
//     "parts": [
//       { "wave": "Triangle", "notes": "A2+E3*4 F2+C3*4", "attack": 0.3, "release": 1.2, "volume": 0.3 },
//       { "wave": "Noise", "notes": "- 400", "soft": 900, "release": 0.1, "volume": 0.1 } ] }
//
// A note is a letter with its octave, such as "C#4", or a frequency in Hz; "+" joins several to a chord, "-" is
// silence. Each takes one beat, or the number of beats after "*". In a loop, shorter parts repeat until the longest one
// ends. "soft" is the cutoff frequency of a low-pass filter in Hz, "hall" the amount of reverb.

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>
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
  float beat = 0;         // seconds; 0: uses the recipe's beat
  float attack = 0.005f;  // seconds until a note reaches full volume
  float decay = 0;        // seconds until the note is half as loud; 0: it does not decay
  float release = 0.1f;   // seconds that a note takes to fade after its beats
  float slide = 1;        // factor by which the frequency changes during a note
  float soft = 0;         // cutoff frequency of a low-pass filter in Hz; 0: none
  float volume = 0.5f;
  float pan = 0;  // from -1, left, to 1, right

  static void describe(auto& type) {
    Fields<&SoundPart::wave, &SoundPart::notes, &SoundPart::beat, &SoundPart::attack, &SoundPart::decay,
           &SoundPart::release, &SoundPart::slide, &SoundPart::soft, &SoundPart::volume, &SoundPart::pan>(type);
  }
};

struct SoundRecipe {
  float beat = 0.05f;  // seconds
  bool loop = false;   // notes that sound beyond the end continue at the beginning
  float hall = 0;      // amount of reverb, from 0 to 1
  std::vector<SoundPart> parts;

  static void describe(auto& type) {
    Fields<&SoundRecipe::beat, &SoundRecipe::loop, &SoundRecipe::hall, &SoundRecipe::parts>(type);
  }
};

struct Note {
  std::vector<float> frequencies;  // in Hz; empty: silence
  float beats = 1;
};

float ReadPitch(std::string_view text) {
  if (const auto frequency = TextToNumber(text); frequency && *frequency > 0 && *frequency <= kSampleRate) {
    return static_cast<float>(*frequency);
  }
  constexpr std::string_view kKeys = "C D EF G A B";
  const std::size_t key = text.empty() ? kKeys.npos : kKeys.find(text[0]);
  const bool isSharp = text.size() == 3 && text[1] == '#';
  if (key == kKeys.npos || text[0] == ' ' || text.size() != (isSharp ? 3 : 2) || !IsAsciiDigit(text.back())) {
    throw std::runtime_error(fmt::format("invalid note \"{}\"", text));
  }
  const int semitones = (text.back() - '0') * 12 + static_cast<int>(key) + isSharp;
  constexpr int kA4 = 4 * 12 + 9;
  return 440 * std::exp2(static_cast<float>(semitones - kA4) / 12);
}

std::vector<Note> ReadNotes(std::string_view text) {
  std::vector<Note> notes;
  for (std::string_view beats : Split(text, ' ')) {
    std::string_view word = TakeUntil('*', beats);
    if (word.empty()) continue;
    Note& note = notes.emplace_back();
    if (!beats.empty()) note.beats = static_cast<float>(TextToNumber(beats).value_or(0));
    if (!(note.beats > 0)) throw std::runtime_error(fmt::format("invalid number of beats \"{}\"", beats));
    if (word == "-") continue;
    for (std::string_view pitch : Split(word, '+')) note.frequencies.push_back(ReadPitch(pitch));
  }
  return notes;
}

// The reverb of a large room for one channel: echoes of echoes, which get denser and duller.
class Reverb {
 public:
  explicit Reverb(std::size_t extraFrames) {  // differs between the channels, for a stereo effect
    for (const std::size_t frames : {1553, 1747, 1973, 2239}) {
      echoes_.push_back({std::vector<float>(frames + extraFrames)});
    }
    for (const std::size_t frames : {241, 563}) diffusers_.push_back({std::vector<float>(frames + extraFrames)});
  }

  float Process(float value) {
    constexpr float kFeedback = 0.8f, kDamping = 0.35f, kDiffusion = 0.5f;
    float output = 0;
    for (DelayLine& line : echoes_) {
      const float echo = line.Now();
      line.last = echo + (line.last - echo) * kDamping;
      line.Put(value + line.last * kFeedback);
      output += echo / 4;
    }
    for (DelayLine& line : diffusers_) {
      const float before = line.Now();
      line.Put(output + before * kDiffusion);
      output = before - output * kDiffusion;
    }
    return output;
  }

 private:
  struct DelayLine {
    std::vector<float> values;
    std::size_t at = 0;
    float last = 0;

    float Now() const { return values[at]; }
    void Put(float value) {
      values[at] = value;
      if (++at == values.size()) at = 0;
    }
  };
  std::vector<DelayLine> echoes_, diffusers_;
};

class Synthesizer {
 public:
  explicit Synthesizer(const SoundRecipe& recipe) : recipe_(recipe) {
    constexpr float kMaxSeconds = 300;
    for (const SoundPart& part : recipe.parts) {
      if (BeatSeconds(part) < 0.001f) throw std::runtime_error("a beat must take at least a millisecond");
      float length = recipe.loop ? 0 : part.release;
      for (const Note& note : ReadNotes(part.notes)) length += note.beats * BeatSeconds(part);
      length_ = std::max(length_, length);
      if (part.release > kMaxSeconds)
        throw std::runtime_error(fmt::format("release is too long: {} seconds", part.release));
    }
    if (!(length_ > 0) || length_ > kMaxSeconds)
      throw std::runtime_error(fmt::format("invalid length: {} seconds", length_));
    const bool hasReverbTail = recipe.hall > 0 && !recipe.loop;  // the reverb makes the sound longer
    mix_.resize(ToFrames(length_ + (hasReverbTail ? kReverbSeconds : 0)) * 2);
    for (const SoundPart& part : recipe.parts) Play(part);
    if (recipe.hall > 0) AddReverb();
    if (hasReverbTail) DropSilence();
  }

  Sound ToSound() const {
    Sound sound{{}, 2, kSampleRate};
    sound.samples.reserve(mix_.size());
    for (const float value : mix_) {
      sound.samples.push_back(static_cast<std::int16_t>(std::clamp(value, -1.0f, 1.0f) * 32767));
    }
    return sound;
  }

 private:
  static constexpr float kReverbSeconds = 2;  // seconds until the reverb has faded

  static std::size_t ToFrames(float seconds) { return static_cast<std::size_t>(std::max(0.0f, seconds) * kSampleRate); }

  float BeatSeconds(const SoundPart& part) const { return part.beat > 0 ? part.beat : recipe_.beat; }

  void Play(const SoundPart& part) {
    const std::vector<Note> notes = ReadNotes(part.notes);
    float start = 0;
    do {
      for (const Note& note : notes) {
        const float length = note.beats * BeatSeconds(part);
        if (recipe_.loop && start + length / 2 > length_) return;
        for (const float frequency : note.frequencies) Add(part, frequency, ToFrames(start), length);
        start += length;
      }
    } while (recipe_.loop && !notes.empty());
  }

  void Add(const SoundPart& part, float frequency, std::size_t from, float heldSeconds) {
    const std::size_t frames = ToFrames(heldSeconds + part.release);
    const float left = part.volume * Clamp01(1 - part.pan);
    const float right = part.volume * Clamp01(1 + part.pan);
    const float attackStep = part.attack > 0 ? 1 / (part.attack * kSampleRate) : 1;  // per sample frame
    const float releaseStep = part.release > 0 ? 1 / (part.release * kSampleRate) : 1;
    const float slide = std::pow(part.slide, 1 / static_cast<float>(frames));
    const float smoothing = part.soft > 0 ? std::exp(-2 * std::numbers::pi_v<float> * part.soft / kSampleRate) : 0;
    const float decay = part.decay > 0 ? std::exp2(-1 / (part.decay * kSampleRate)) : 1;
    float loudness = 1;
    float phaseStep = frequency / kSampleRate;
    float phase = 0;  // from 0 to 1
    float filteredOnce = 0, filteredTwice = 0;
    float noise = NextNoise();
    const Wave wave = part.wave;
    const std::span<float> mix = mix_;
    std::size_t index = from * 2;
    for (std::size_t i = 0; i < frames; ++i, index += 2) {
      if (index >= mix.size()) {
        if (!recipe_.loop) break;
        index = 0;
      }
      filteredOnce = filteredOnce * smoothing + SampleWave(wave, phase, noise) * (1 - smoothing);
      filteredTwice = filteredTwice * smoothing + filteredOnce * (1 - smoothing);
      const float fade = std::min(1.0f, static_cast<float>(frames - i) * releaseStep);
      const float value = filteredTwice * loudness * std::min(1.0f, static_cast<float>(i) * attackStep) * fade * fade;
      loudness *= decay;
      mix[index] += value * left;
      mix[index + 1] += value * right;
      phase += phaseStep;
      phaseStep = std::min(1.0f, phaseStep * slide);
      if (phase >= 1) {
        phase -= static_cast<float>(static_cast<int>(phase));
        noise = NextNoise();
      }
    }
  }

  void AddReverb() {
    for (const std::size_t channel : {0, 1}) {
      Reverb reverb(channel * 29);
      if (recipe_.loop) {  // the reverb of the end continues at the beginning
        const std::size_t tail = std::min(mix_.size(), ToFrames(kReverbSeconds) * 2);
        for (std::size_t i = mix_.size() - tail + channel; i < mix_.size(); i += 2) reverb.Process(mix_[i]);
      }
      for (std::size_t i = channel; i < mix_.size(); i += 2) mix_[i] += reverb.Process(mix_[i]) * recipe_.hall;
    }
  }

  void DropSilence() {
    constexpr float kSilence = 0.0003f;
    const auto last = std::find_if(mix_.rbegin(), mix_.rend(), [](float value) { return std::abs(value) > kSilence; });
    const auto used = static_cast<std::size_t>(mix_.rend() - last);
    mix_.resize(std::max(ToFrames(length_) * 2, used + used % 2));
  }

  static float SampleWave(Wave wave, float phase, float noise) {
    switch (wave) {
      case Wave::Sine: return SineOf(phase);
      case Wave::Triangle: return 1 - 4 * std::abs(phase - 0.5f);
      case Wave::Square: return phase < 0.5f ? 0.6f : -0.6f;
      case Wave::Saw: return 0.7f - 1.4f * phase;
      case Wave::Noise: return noise;
    }
    return 0;
  }

  static float SineOf(float phase) {  // approximates the sine to 0.001, much faster than std::sin
    const float x = 1 - 2 * phase;
    const float arc = 4 * x * (1 - std::abs(x));
    return arc + 0.225f * (arc * std::abs(arc) - arc);
  }

  float NextNoise() {  // returns the same sequence in every run
    seed_ = seed_ * 1664525 + 1013904223;
    return static_cast<float>(seed_ >> 8) / (1 << 23) - 1;
  }

  const SoundRecipe& recipe_;
  float length_ = 0;  // seconds
  std::vector<float> mix_;
  std::uint32_t seed_ = 1;
};

}  // namespace

Sound SynthesizeSound(std::string_view recipe) { return Synthesizer(ReadRecordText<SoundRecipe>(recipe)).ToSound(); }

}  // namespace engine::audio
