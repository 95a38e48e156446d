#pragma once

#include <string_view>

#include "client/combat/session/SimEventDispatcher.h"
#include "client/kernel/Cog.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"

struct EntityConfig;
namespace Audio {
struct SnapshotInfo;
}
namespace engine {
class SceneObject;
}

namespace WylGameplay {

namespace audio {
class AudioManagerBehavior;
}

// Plays the game's sounds and music, by their ids in AudioConfig. Main thread.
//
//   AudioManager::Play("ui_transition_in");
class AudioManager : public WylCommon::Cog<AudioManager>, public ISimEventEarlobe {
 public:
  static AudioManager* GetInstance();  // null while the client is not running

  void Init() {}         // does nothing: Cog_Prepare starts the sounds
  void ToggleDebug() {}  // does nothing: a setting in the player's profile turns DebugAudio on

  // Queues a sound and returns its event id, by which it can be stopped; 0 if the sound is unknown or switched off in
  // the settings. It may still stay silent if more important sounds need the channels. `stereoPan`: from -1 (left) to 1
  // (right); with a pan, the sound plays once even if it usually loops.
  int Queue(std::string_view configId, float stereoPan = 0);
  // Queues the unit's own sound for one of AudioSetConfig's events.
  int Queue(const EntityConfig& entityConfig, std::string_view eventId);

  void Stop(int id);  // does nothing if the sound has ended
  void StopAll();
  void SkipTo(int eventId, float time);                // in seconds; wraps around at the end of the clip
  int GetSoundCount(std::string_view configId) const;  // returns how often the sound was queued in this frame

  // Shortcuts that are safe to call while the client is not running.
  static int Play(std::string_view configId, float stereoPan = 0);
  static void End(int& id);  // stops the sound and sets `id` to 0

  // Shows where a sound comes from if the player's profile contains "debug_comabat_audio".
  static void DebugAudio(const engine::Vector3& sourcePos, std::string_view name);
  // Shows and logs where a sound comes from if the player's profile contains "debug_comabat_audio":
  // DebugQueue("[StatusController]", "unit_dig", "Entity", "wolf", position).
  static void DebugQueue(std::string_view caller, std::string_view configId, std::string_view sourceType,
                         std::string_view sourceName, const engine::Vector3& sourcePos);

  static void DisableVFXAudio(engine::SceneObject& effect);  // suppresses the sound that the effect plays by itself

  // Between game modes, the old mode's sounds fade out, and the new mode's fade in.
  void TransitionOut(int musicId);  // `musicId`: music to stop when the fade ends
  void TransitionIn(const Audio::SnapshotInfo& snapshotInfo);

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;
  void SimEvent_Hear(WylCombatSim::SimContextKnob& simKnob, const WylCombatSim::SimEvent& simEvent) override;

 private:
  void FadeTo(const Audio::SnapshotInfo& mix, std::string_view transitionName, float extraSeconds);

  static inline AudioManager* m_instance = nullptr;
  engine::Ref<audio::AudioManagerBehavior> m_audioManagerBehavior;
  int m_transitionId = 0;         // the music that fades out; 0: none
  float m_transitionTimeout = 0;  // seconds until that music is stopped
};

}  // namespace WylGameplay
