/*
 * Hands a named snapshot's volumes to the shared Mixer, which then fades its groups by itself.
 */
#include "engine/audio/AudioMixer.h"

#include "engine/audio/Mixer.h"
#include "engine/core/Find.h"

namespace engine {

void AudioMixer::TransitionTo(std::string_view snapshot, float seconds) const {
  if (const auto* volumes = FindByKey(snapshots, snapshot)) audio::Mixer::Instance().FadeGroups(*volumes, seconds);
}

REGISTER_CLASS(AudioMixer, Asset);

}  // namespace engine
