#include "engine/audio/AudioMixer.h"

#include "engine/audio/Mixer.h"

namespace engine {

void AudioMixer::TransitionTo(std::string_view snapshot, float seconds) const {
  const auto found = snapshots.find(snapshot);
  if (found != snapshots.end()) audio::Mixer::Instance().FadeGroups(found->second, seconds);
}

REGISTER_CLASS(AudioMixer, Asset);

}  // namespace engine
