#include "engine/audio/Mixer.h"

#include <algorithm>
#include <cmath>

namespace engine::audio {
namespace {

double StepAt(const Sound& sound, float seconds) {
  const double step = static_cast<double>(seconds) * sound.rate;
  return std::isfinite(step) ? std::clamp(step, 0.0, static_cast<double>(sound.Steps())) : 0;
}

}  // namespace

Mixer& Mixer::Instance() {
  static Mixer mixer;
  return mixer;
}

Mixer::VoiceId Mixer::Play(std::shared_ptr<const Sound> sound, const VoiceSettings& settings, float seconds) {
  if (!sound || sound->samples.empty()) return 0;
  const std::lock_guard lock(mutex_);
  const double step = StepAt(*sound, seconds);
  voices_.push_back({++lastId_, std::move(sound), settings, step, -1, -1});
  return lastId_;
}

void Mixer::Stop(VoiceId voice) {
  const std::lock_guard lock(mutex_);
  std::erase_if(voices_, [&](const Voice& other) { return other.id == voice; });
}

void Mixer::Change(VoiceId voice, const VoiceSettings& settings) {
  const std::lock_guard lock(mutex_);
  if (Voice* found = Find(voice)) found->settings = settings;
}

bool Mixer::IsPlaying(VoiceId voice) const {
  const std::lock_guard lock(mutex_);
  return Find(voice) != nullptr;
}

float Mixer::Seconds(VoiceId voice) const {
  const std::lock_guard lock(mutex_);
  const Voice* found = Find(voice);
  return found ? static_cast<float>(found->step / found->sound->rate) : 0;
}

void Mixer::SetSeconds(VoiceId voice, float seconds) {
  const std::lock_guard lock(mutex_);
  if (Voice* found = Find(voice)) found->step = StepAt(*found->sound, seconds);
}

void Mixer::FadeGroups(const std::map<std::string, float, std::less<>>& volumes, float seconds) {
  const std::lock_guard lock(mutex_);
  for (const auto& [name, volume] : volumes) groups_.try_emplace(name);
  const float steps = std::max(1.0f, seconds * kRate);
  for (auto& [name, group] : groups_) {
    const auto wanted = volumes.find(name);
    group.wanted = wanted == volumes.end() ? 1 : std::max(0.0f, wanted->second);
    group.change = (group.wanted - group.volume) / steps;
  }
}

void Mixer::Mix(std::span<float> stereo) {
  std::ranges::fill(stereo, 0.0f);
  const std::lock_guard lock(mutex_);
  for (auto& [name, group] : groups_) group.Move(stereo.size() / 2);
  std::erase_if(voices_, [&](Voice& voice) { return !MixVoice(voice, stereo); });
  for (float& value : stereo) value = std::clamp(value, -1.0f, 1.0f);
}

void Mixer::Clear() {
  const std::lock_guard lock(mutex_);
  voices_.clear();
  groups_.clear();
}

void Mixer::Group::Move(std::size_t steps) {
  const float next = volume + change * static_cast<float>(steps);
  volume = change > 0 ? std::min(next, wanted) : std::max(next, wanted);
}

const Mixer::Voice* Mixer::Find(VoiceId voice) const {
  const auto found = std::ranges::find(voices_, voice, &Voice::id);
  return found == voices_.end() ? nullptr : &*found;
}

bool Mixer::MixVoice(Voice& voice, std::span<float> stereo) {
  const Sound& sound = *voice.sound;
  const auto group = groups_.find(voice.settings.group);
  const float volume = voice.settings.volume * (group == groups_.end() ? 1 : group->second.volume) / 32768;
  const float left = volume * std::clamp(1 - voice.settings.pan, 0.0f, 1.0f);
  const float right = volume * std::clamp(1 + voice.settings.pan, 0.0f, 1.0f);
  if (voice.left < 0) {  // it begins
    voice.left = left;
    voice.right = right;
  }
  const auto steps = static_cast<float>(stereo.size() / 2);
  const float leftChange = (left - voice.left) / steps;
  const float rightChange = (right - voice.right) / steps;
  const double speed = std::max(0.01, static_cast<double>(voice.settings.pitch)) * sound.rate / kRate;
  const std::size_t end = sound.Steps();
  const int other = sound.channels - 1;
  for (std::size_t i = 0; i + 1 < stereo.size(); i += 2) {
    if (voice.step >= static_cast<double>(end)) {
      if (!voice.settings.loop) return false;
      voice.step = std::fmod(voice.step, static_cast<double>(end));
    }
    const auto at = static_cast<std::size_t>(voice.step);
    const std::size_t next = at + 1 < end ? at + 1 : voice.settings.loop ? 0 : at;
    const auto between = static_cast<float>(voice.step - static_cast<double>(at));
    const std::int16_t* now = &sound.samples[at * sound.channels];
    const std::int16_t* then = &sound.samples[next * sound.channels];
    stereo[i] += voice.left * (static_cast<float>(now[0]) * (1 - between) + static_cast<float>(then[0]) * between);
    stereo[i + 1] +=
        voice.right * (static_cast<float>(now[other]) * (1 - between) + static_cast<float>(then[other]) * between);
    voice.left += leftChange;
    voice.right += rightChange;
    voice.step += speed;
  }
  voice.left = left;
  voice.right = right;
  return true;
}

}  // namespace engine::audio
