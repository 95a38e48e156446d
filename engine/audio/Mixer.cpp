/*
 * Adds up all voices in blocks of at most 256 sample frames. The control methods only change ids,
 * settings, positions or group targets under the mutex; Mix turns these changes into sound. Each
 * voice remembers the left and right volumes that its last block ended with, and MixVoice moves
 * from them to the current Gains, so a change becomes a short ramp. A stopped voice has id 0 and
 * stays for one more block to fade out.
 */
#include "engine/audio/Mixer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <tuple>

#include "engine/core/Find.h"
#include "engine/core/Math.h"

namespace engine::audio {
namespace {

// MixVoice's buffer on the stack has room for just this many, so Mix must not pass longer blocks.
constexpr std::size_t kBlockFrames = 256;  // volumes change linearly within a block

double PositionAt(const Sound& sound, float seconds) {
  // Rounds down to a whole sample frame, so that Read can copy without interpolating at the
  // original speed. Negative times give the start, times past the end give FrameCount, which Read
  // treats as the end, and NaN or infinity give 0.
  const double position = std::floor(static_cast<double>(seconds) * sound.sampleRate);
  return std::isfinite(position) ? std::clamp(position, 0.0, static_cast<double>(sound.FrameCount())) : 0;
}

}  // namespace

Mixer& Mixer::Instance() {
  static Mixer mixer;
  return mixer;
}

Mixer::VoiceId Mixer::Play(std::shared_ptr<const Sound> sound, const VoiceSettings& settings, float seconds) {
  // An empty sound must not become a voice: looping it would make Read compute fmod by 0.
  if (!sound || sound->samples.empty()) return 0;
  const std::lock_guard lock(mutex_);
  // Ids count up and are not reset by Clear, so an old id cannot reach a newer voice.
  Voice voice{++lastId_, std::move(sound), settings};
  voice.position = PositionAt(*voice.sound, seconds);
  // From the very beginning, a sound starts at full volume, which keeps its attack crisp; from the
  // middle, it rises from 0 during the first block.
  if (voice.position == 0) std::tie(voice.left, voice.right) = Gains(voice);
  voices_.push_back(std::move(voice));
  return lastId_;
}

void Mixer::Stop(VoiceId voice) {
  const std::lock_guard lock(mutex_);
  // Keeps the voice for its fade, yet Find no longer returns it, so it counts as ended at once.
  if (Voice* found = Find(voice)) found->id = 0;
}

void Mixer::SetSettings(VoiceId voice, const VoiceSettings& settings) {
  const std::lock_guard lock(mutex_);
  if (Voice* found = Find(voice)) found->settings = settings;
}

bool Mixer::IsPlaying(VoiceId voice) const {
  const std::lock_guard lock(mutex_);
  return Find(voice) != nullptr;
}

float Mixer::PlaybackSeconds(VoiceId voice) const {
  const std::lock_guard lock(mutex_);
  const Voice* found = Find(voice);
  return found ? static_cast<float>(found->position / found->sound->sampleRate) : 0;
}

void Mixer::SetPlaybackSeconds(VoiceId voice, float seconds) {
  const std::lock_guard lock(mutex_);
  Voice* found = Find(voice);
  if (!found) return;
  // The old voice fades out where it was while a copy with the same id fades in at the new
  // position. The copy is made before the id is cleared, and push_back may invalidate `found`.
  Voice moved = *found;
  found->id = 0;
  moved.position = PositionAt(*moved.sound, seconds);
  moved.left = moved.right = 0;
  voices_.push_back(std::move(moved));
}

void Mixer::FadeGroups(const std::map<std::string, float, std::less<>>& volumes, float seconds) {
  const std::lock_guard lock(mutex_);
  // New groups start at volume 1; known ones keep their current volume, so a fade can interrupt
  // another.
  for (const auto& [name, volume] : volumes) groups_.try_emplace(name);
  // At least one sample frame, so that 0 seconds means a jump and not a division by 0.
  const float frames = std::max(1.0f, seconds * kSampleRate);
  for (auto& [name, group] : groups_) {
    const float* newVolume = FindByKey(volumes, name);
    group.targetVolume = newVolume ? std::max(0.0f, *newVolume) : 1;
    group.change = (group.targetVolume - group.volume) / frames;
  }
}

void Mixer::Mix(std::span<float> stereo) {
  std::ranges::fill(stereo, 0.0f);
  const std::lock_guard lock(mutex_);
  while (!stereo.empty()) {
    const std::span<float> block = stereo.first(std::min(stereo.size(), kBlockFrames * 2));
    stereo = stereo.subspan(block.size());
    // Comes before the voices, whose Gains then aim at the group volumes for the end of this
    // block.
    for (auto& [name, group] : groups_) group.AdvanceFade(block.size() / 2);
    // The predicate does the mixing; erase_if calls it exactly once per voice.
    std::erase_if(voices_, [&](Voice& voice) { return !MixVoice(voice, block); });
    // Clamps only the finished sum, since voices may cancel each other out.
    for (float& value : block) value = std::clamp(value, -1.0f, 1.0f);
  }
}

void Mixer::Clear() {
  const std::lock_guard lock(mutex_);
  voices_.clear();
  groups_.clear();
}

void Mixer::Group::AdvanceFade(std::size_t frames) {
  const float next = volume + change * static_cast<float>(frames);
  // Stops at the target from either side, as the last block may overshoot it.
  volume = change > 0 ? std::min(next, targetVolume) : std::max(next, targetVolume);
}

const Mixer::Voice* Mixer::Find(VoiceId voice) const {
  return voice == 0 ? nullptr : engine::Find(voices_, voice, &Voice::id);
}

std::pair<float, float> Mixer::Gains(const Voice& voice) const {
  if (voice.id == 0) return {0, 0};
  const Group* group = FindByKey(groups_, voice.settings.group);
  // Dividing by 32768 brings 16-bit samples into the range from -1 to 1.
  const float volume = voice.settings.volume * (group ? group->volume : 1) / 32768;
  // A pan of 0 leaves both sides at full volume, and 0.5 gives 0.5 on the left and 1 on the right.
  return {volume * Clamp01(1 - voice.settings.pan), volume * Clamp01(1 + voice.settings.pan)};
}

bool Mixer::MixVoice(Voice& voice, std::span<float> block) {
  std::array<float, kBlockFrames * 2> sound;
  const std::size_t frames = block.size() / 2;
  const std::size_t count = voice.Read(std::span(sound).first(block.size()));
  const auto [left, right] = Gains(voice);
  const float leftChange = (left - voice.left) / static_cast<float>(frames);
  const float rightChange = (right - voice.right) / static_cast<float>(frames);
  for (std::size_t i = 0; i < count; ++i) {
    block[i * 2] += sound[i * 2] * (voice.left + leftChange * static_cast<float>(i));
    block[i * 2 + 1] += sound[i * 2 + 1] * (voice.right + rightChange * static_cast<float>(i));
  }
  voice.left = left;
  voice.right = right;
  // Ends stopped voices after the block that faded them, and others once their sound ran out
  // within the block.
  return voice.id != 0 && count == frames;
}

std::size_t Mixer::Voice::Read(std::span<float> stereo) {
  // The minimum keeps the position moving forward even at pitch 0 or below. A sound with half of
  // kSampleRate has speed 0.5 at pitch 1.
  const double speed = std::max(0.01, static_cast<double>(settings.pitch)) * sound->sampleRate / kSampleRate;
  const std::size_t end = sound->FrameCount();
  const auto channels = static_cast<std::size_t>(sound->channels);
  const std::int16_t* samples = sound->samples.data();
  std::size_t done = 0;
  while (done < stereo.size()) {
    if (position >= static_cast<double>(end)) {
      if (!settings.loop) break;
      // Keeps the overshoot, so the loop stays in time: with 100 frames, 100.5 becomes 0.5.
      position = std::fmod(position, static_cast<double>(end));
    }
    const auto at = static_cast<std::size_t>(position);
    const std::int16_t* current = samples + at * channels;
    const auto fraction = static_cast<float>(position - static_cast<double>(at));
    if (speed == 1 && fraction == 0) {  // at the original speed: no interpolation needed
      // Counts values, two per frame even for mono, up to the buffer's or the sound's end,
      // whichever comes first.
      const std::size_t run = std::min(stereo.size() - done, (end - at) * 2);
      for (std::size_t i = 0; i < run; ++i) stereo[done + i] = channels == 2 ? current[i] : current[i / 2];
      position += static_cast<double>(run / 2);
      done += run;
      continue;
    }
    std::size_t next = at + 1;
    // The last frame blends into the first one in a loop; otherwise it is held.
    if (next == end) next = settings.loop ? 0 : at;
    const std::int16_t* following = samples + next * channels;
    // For mono, both are channel 0, so each pass writes two values either way.
    for (const std::size_t channel : {std::size_t{0}, channels - 1}) {
      stereo[done++] =
          static_cast<float>(current[channel]) + static_cast<float>(following[channel] - current[channel]) * fraction;
    }
    position += speed;
  }
  return done / 2;
}

}  // namespace engine::audio
