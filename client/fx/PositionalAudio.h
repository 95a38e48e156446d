#pragma once

#include <string>
#include <vector>

#include "client/session/settings/SettingsUtils.h"
#include "engine/audio/AudioSource.h"

// Sounds of objects on the map. If an object's source is on a child, the child is moved so that it is as far from the
// camera as the object is from the point that the camera looks at. So objects in the center of the screen are loudest,
// however high the camera is.

// A sound that always plays, unless the player has switched sounds off.
class PositionalAmbientAudio : public engine::Component {
 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

 private:
  void FollowSettings(const SettingsUtils::SettingsChanged&);

  engine::Ref<engine::AudioSource> source_;
};

// Plays sounds on events of the object's animation clips.
class PositionalAudioByEvents : public engine::Component {
 public:
  struct PositionalAudioEvent {
    std::vector<engine::Held<engine::AudioClip>> eventAudioClips;  // a random one is played
    float chanceToPlayBlankAudio = 0;                              // chance that an event stays silent, from 0 to 1

    static void describe(auto& type) {
      Fields<&PositionalAudioEvent::eventAudioClips, &PositionalAudioEvent::chanceToPlayBlankAudio>(type);
    }
  };
  std::vector<PositionalAudioEvent> positionalAudioEvents;

  void PlayAudioEvent(const std::string& playEvent);  // `playEvent`: the event's number, from 1

  static void describe(auto& type) {
    Fields<&PositionalAudioByEvents::positionalAudioEvents>(type);
    type.method("PlayAudioEvent", &PositionalAudioByEvents::PlayAudioEvent);
  }

 protected:
  void OnStart() override;

 private:
  engine::Ref<engine::AudioSource> audioSource;
};
