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
  static AudioManager* GetInstance();  // null unless the client runs

  // The sound's event, by which it can be stopped; 0 when it is unknown or the player has switched its kind off. It may
  // stay silent all the same where more important ones need the channels. One with a pan, from -1, left, to 1, right,
  // plays once even if it usually loops.
  int Queue(std::string_view configId, float stereoPan = 0);
  // The unit's own sound for one of AudioSetConfig's events.
  int Queue(const EntityConfig& entityConfig, std::string_view eventId);

  // Nothing happens for an event that is over.
  void Stop(int id);
  void StopAll();
  void SkipTo(int eventId, float time);                // seconds; beyond the end it goes on from the beginning
  int GetSoundCount(std::string_view configId) const;  // how many were queued in this frame

  // For who keeps a sound that goes on. Without a client nothing is heard.
  static int Play(std::string_view configId, float stereoPan = 0);
  static void End(int& id);  // and forgets it

  // With "debug_comabat_audio" in the player's profile one sees where sounds come from. DebugQueue also logs them:
  // DebugQueue("[StatusController]", "unit_dig", "Entity", "wolf", position).
  static void DebugAudio(const engine::Vector3& sourcePos, std::string_view name);
  static void DebugQueue(std::string_view by, std::string_view configId, std::string_view what, std::string_view whose,
                         const engine::Vector3& sourcePos);

  static void DisableVFXAudio(engine::SceneObject& effect);  // its delayed sound will not come

  // Between modes the sounds of the old one fade while those of the new one come.
  void TransitionOut(int musicId);  // stopped when the fade is over
  void TransitionIn(const Audio::SnapshotInfo& snapshotInfo);

  void Cog_Prepare(WylCommon::CogManager& mgrCogs) override;
  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;
  void SimEvent_Hear(WylCombatSim::SimContextKnob& simKnob, const WylCombatSim::SimEvent& simEvent) override;

 private:
  void FadeTo(const Audio::SnapshotInfo& mix, std::string_view step, float rest);

  static inline AudioManager* m_instance = nullptr;
  engine::Ref<audio::AudioManagerBehavior> m_audioManagerBehavior;
  int m_transitionId = 0;         // the music that fades out; 0: none
  float m_transitionTimeout = 0;  // seconds until it is stopped
};

}  // namespace WylGameplay
