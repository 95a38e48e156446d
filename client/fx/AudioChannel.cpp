/*
 * Takes one sound event at a time from request to playback: playEvent stores it and asks the
 * AudioCache for the asset, and the callback fills the source and starts it. The loading flag and
 * the event's id tie the two halves together, so a result that arrives after a stop or a newer
 * event is dropped.
 */
#include "client/fx/AudioChannel.h"

#include <cmath>

#include "client/fx/AudioCache.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/WylLogger.h"
#include "engine/core/Time.h"

namespace WylGameplay::audio {

// Maps a time into the clip: 25 seconds in a clip of 10 becomes 5. Negative times and clips of
// length 0 give 0.
static float WrapTime(float time, const engine::AudioClip& clip) {
  return clip.Length() > 0 ? std::fmod(std::max(0.0f, time), clip.Length()) : 0;
}

bool AudioChannel::isPlaying(const AudioConfig& config) const {
  return !canPlay() && m_event.config && m_event.config->id == config.id;
}

int AudioChannel::Priority() const {
  return m_event.config ? m_event.config->priority : std::numeric_limits<std::int32_t>::max();
}

void AudioChannel::playEvent(const AudioEvent& event) {
  m_event = event;
  // The event and this flag must be set before LoadAsset, because for a cached sound the callback
  // runs at once and would otherwise give up.
  m_loading = true;
  m_started = LOADING;
  const std::string address = event.config->getAssetName();
  AudioCache::LoadAsset(address, [this, source = m_source, id = event.id, address](bool success) {
    if (!source || !m_loading || m_event.id != id) return;  // the channel was destroyed, stopped or reused
    m_loading = false;
    if (success) Start(address);
  });
}

void AudioChannel::Start(const std::string& address) {
  AudioCache::PopulateSource(*m_event.config, address, *m_source);
  const engine::AudioClip* clip = m_source->clip.Get();
  if (!clip) return;
  if (m_event.stereoPan != 0) {
    // The event's pan replaces the one that PopulateSource has just set, so the order matters.
    m_source->panStereo = m_event.stereoPan;
    m_source->PlayOneShot(*clip);
  } else if (m_event.time == 0 && m_event.config->randomStart != 0) {
    m_source->Play(m_event.config->getStart(clip->Length()));
  } else {
    m_source->Play(WrapTime(m_event.time, *clip));
  }
  m_started = engine::time::FrameNumber();
}

void AudioChannel::stop() {
  m_source->Stop();
  m_event = {};
  m_started = 0;
  m_loading = false;
}

void AudioChannel::settingsUpdated(bool music, bool sfx) {
  // Only a `music` value of 1 follows the music switch; other values follow the one for effects.
  if (m_event.config && !(m_event.config->music == 1 ? music : sfx)) stop();
}

void AudioChannel::skipTo(float time) {
  if (m_loading) {
    // Start() reads this time once the sound is loaded. A time other than 0 also rules out the
    // random start.
    m_event.time = time;
  } else if (const engine::AudioClip* clip = m_source->clip.Get()) {
    m_source->SetTime(WrapTime(time, *clip));
  } else {
    WylCommon::WylLogger::GetLogger<AudioManager>().Error("m_source.clip == null");
  }
}

}  // namespace WylGameplay::audio
