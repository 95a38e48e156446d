#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

#include "client/fx/AudioChannel.h"
#include "client/session/settings/SettingsUtils.h"

namespace WylGameplay::audio {

// Collects the sounds requested in a frame, and gives the channels to the most important ones.
class AudioManagerBehavior : public engine::Component {
 public:
  static constexpr std::size_t MAX_CHANNELS = 10;

  // See AudioManager.
  int Queue(std::string_view configId, float stereoPan);
  void Stop(int id);
  void StopAll();
  void SkipTo(int eventId, float time);
  int GetSoundCount(std::string_view configId) const;

  void HandleSettingsChanged(const SettingsUtils::SettingsChanged&);

 protected:
  void OnCreate() override;
  void OnDestroy() override;
  void OnLateUpdate() override;

 private:
  AudioChannel* getFreeChannel(const AudioConfig& config);  // null: the sound stays silent
  AudioChannel* getChannelForStopping(const AudioConfig& config);
  AudioChannel* FindChannel(int id);

  std::vector<AudioChannel> m_channels;
  std::vector<AudioEvent> m_events;  // queued in this frame
  int m_eventId = 0;                 // id of the last event
};

}  // namespace WylGameplay::audio
