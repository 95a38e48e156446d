/*
 * Connects scene objects to the shared Mixer. A source keeps only voice ids, while the mixer holds
 * the playing sounds. Settings turns the fields and the position relative to the listener into
 * volume and pan; it runs when a sound starts and, for the voice of Play, again in each
 * OnLateUpdate. One-shots keep the settings they started with.
 */
#include "engine/audio/AudioSource.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

Ref<AudioListener> listener;

audio::Mixer& TheMixer() { return audio::Mixer::Instance(); }

}  // namespace

void AudioListener::OnEnable() { listener = this; }
void AudioListener::OnDisable() {
  // If another listener was enabled in the meantime, it stays in use.
  if (listener.Get() == this) listener = nullptr;
}

void AudioSource::Play(float seconds) {
  // Stops the old voice before its id is overwritten, since a looping one could not be reached
  // afterwards.
  TheMixer().Stop(voice_);
  voice_ = clip && IsActiveAndEnabled() ? TheMixer().Play(clip->Sound(), Settings(loop), seconds) : 0;
}

void AudioSource::PlayOneShot(const AudioClip& sound) {
  if (!IsActiveAndEnabled()) return;
  // Forgets shots that have ended, so the list does not grow with each call.
  std::erase_if(shots_, [](auto shot) { return !TheMixer().IsPlaying(shot); });
  shots_.push_back(TheMixer().Play(sound.Sound(), Settings(false)));
}

void AudioSource::Stop() {
  TheMixer().Stop(voice_);
  for (const auto shot : shots_) TheMixer().Stop(shot);
  voice_ = 0;
  shots_.clear();
}

bool AudioSource::IsPlaying() const {
  return TheMixer().IsPlaying(voice_) ||
         std::ranges::any_of(shots_, [](auto shot) { return TheMixer().IsPlaying(shot); });
}

float AudioSource::Time() const { return TheMixer().PlaybackSeconds(voice_); }
void AudioSource::SetTime(float seconds) { TheMixer().SetPlaybackSeconds(voice_, seconds); }

void AudioSource::OnEnable() {
  if (playOnAwake) Play();
}

void AudioSource::OnDisable() { Stop(); }

void AudioSource::OnLateUpdate() {
  if (voice_ == 0) return;
  TheMixer().SetSettings(voice_, Settings(loop));
}

audio::VoiceSettings AudioSource::Settings(bool isLooped) const {
  audio::VoiceSettings settings{isMuted ? 0 : volume, pitch, panStereo, isLooped, group};
  if (spatialBlend <= 0 || !listener) return settings;
  const Vector3 position = listener->Owner().ToLocal(Owner().Position());
  const float distance = glm::length(position);
  // At distance 4 with minDistance 1, this gives 1/4; a blend of 0.5 then scales the volume by 1 +
  // (0.25 - 1) * 0.5 = 0.625.
  const float attenuation = distance > minDistance ? minDistance / distance : 1;
  // The listener's own position has no side, and dividing by its distance of 0 would give NaN.
  const float side = distance > 0 ? position.x / distance : 0;
  settings.volume *= 1 + (attenuation - 1) * spatialBlend;
  settings.pan = std::clamp(panStereo + side * spatialBlend, -1.0f, 1.0f);
  return settings;
}

REGISTER_CLASS(AudioListener, Component);
REGISTER_CLASS(AudioSource, Component);

}  // namespace engine
