/*
 * Takes requests for sounds from the rest of the client, resolves them to AudioConfig ids, and
 * hands them to an AudioManagerBehavior, which queues and plays them. Cog_Prepare creates that
 * component on its own scene object and publishes m_instance; before that and after Cog_Finish,
 * GetInstance returns null, and Play and End reach no component. Units get their sounds through
 * SimEvent_Hear or the Queue overload that takes an EntityConfig. A change of mode leaves the old
 * music's id in m_transitionId, and Cog_UpdateTickMain counts down the fade and then stops it.
 */
#include "client/fx/AudioManager.h"

#include "client/assets/BundleManager.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/core/runtime/Time.h"
#include "client/fx/AudioCache.h"
#include "client/fx/AudioEventHandler.h"
#include "client/fx/AudioManagerBehavior.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/CogManager.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/PlayerProfileManager.h"
#include "client/world/render/DeveloperSettings.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Log.h"

namespace WylGameplay {

static WylCommon::WylLogger& AudioLog() { return WylCommon::WylLogger::GetLogger<AudioManager>(); }

// Searches a small table that pairs event names with fields of the set; the pre-attack event reads
// `attack`. An unknown event gives an empty view, as does a blank field. The view points into
// `set`, so it must not outlive that row.
static std::string_view SoundOf(const AudioSetConfig& set, std::string_view eventId) {
  constexpr std::pair<std::string_view, std::string AudioSetConfig::*> kSounds[] = {
      {AudioSetConfig::EVENT_CREATE, &AudioSetConfig::create},
      {AudioSetConfig::EVENT_DEPLOY, &AudioSetConfig::deploy},
      {AudioSetConfig::EVENT_HIT, &AudioSetConfig::hit},
      {AudioSetConfig::EVENT_DIE, &AudioSetConfig::die},
      {AudioSetConfig::EVENT_PRE_ATTACK, &AudioSetConfig::attack}};
  for (const auto& [event, sound] : kSounds) {
    if (event == eventId) return set.*sound;
  }
  return {};
}

AudioManager* AudioManager::GetInstance() {
  return m_instance && m_instance->m_audioManagerBehavior ? m_instance : nullptr;
}

void AudioManager::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  engine::SceneObject* object = engine::SceneObject::Create("AudioManager");
  object->KeepAcrossScenes();
  m_audioManagerBehavior = object->Add<audio::AudioManagerBehavior>();
  mgrCogs.CogMgr_GetCog<SimEventDispatcher>()->AttachEarlobe(this);
  m_instance = this;
}

void AudioManager::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  // Cleared first, so that Play, End and a mixer that finishes loading later find no instance
  // while the rest is torn down.
  m_instance = nullptr;
  mgrCogs.CogMgr_GetCog<SimEventDispatcher>()->DetachEarlobe(this);
  if (m_audioManagerBehavior) engine::Destroy(&m_audioManagerBehavior->Owner());
}

void AudioManager::Cog_UpdateTickMain(WylCommon::CogManager&, float dt) {
  if (m_transitionId == 0) return;
  m_transitionTimeout -= dt;
  if (m_transitionTimeout > 0) return;
  audio::AudioCache::Clear();
  // The exchange leaves 0 behind, so the music is stopped once and later updates return at the
  // top.
  Stop(std::exchange(m_transitionId, 0));
}

int AudioManager::Queue(std::string_view configId, float stereoPan) {
  if (DeveloperSettings::Instance().disableAudio) return 0;
  return m_audioManagerBehavior->Queue(configId, stereoPan);
}

// Goes from the entity's id to its EntitySetupConfig, from there to the AudioSet, and from the set
// to a sound id. A missing row is logged, while a unit without a set, or a set without this sound,
// quietly gives 0.
int AudioManager::Queue(const EntityConfig& entityConfig, std::string_view eventId) {
  const Rules& rules = *RulesFacade::Instance().rules;
  const EntitySetupConfig* setup = rules.EntitySetupConfigs.Find(entityConfig.id);
  if (!setup) {
    AudioLog().Error("Audio: can't find EntitySetupConfig=" + entityConfig.id);
    return 0;
  }
  if (setup->AudioSet.empty()) return 0;
  const AudioSetConfig* set = rules.AudioSetConfig.Find(setup->AudioSet);
  if (!set) {
    AudioLog().Error("Audio: can't find AudioSet=" + setup->AudioSet);
    return 0;
  }
  const std::string_view sound = SoundOf(*set, eventId);
  return sound.empty() ? 0 : Queue(sound);
}

void AudioManager::SimEvent_Hear(WylCombatSim::SimContextKnob&, const WylCombatSim::SimEvent& simEvent) {
  if (simEvent.eventType != SimBridge::kSET_HitTarget) return;
  // A negative parameter wraps around to the unsigned hash: -1 looks up 4294967295.
  const auto hash = static_cast<std::uint32_t>(simEvent.intParam0);
  const EntityConfig* hit = EntityConfigManager::Instance().GetEntityConfigByID(hash);
  if (hit) Queue(*hit, AudioSetConfig::EVENT_HIT);
}

int AudioManager::Play(std::string_view configId, float stereoPan) {
  AudioManager* audio = GetInstance();
  return audio ? audio->Queue(configId, stereoPan) : 0;
}

// The id is reset even if there is no instance, so a caller never keeps a stale one, and a second
// call does nothing.
void AudioManager::End(int& id) {
  AudioManager* audio = GetInstance();
  if (audio && id != 0) audio->Stop(id);
  id = 0;
}

void AudioManager::Stop(int id) { m_audioManagerBehavior->Stop(id); }
void AudioManager::StopAll() { m_audioManagerBehavior->StopAll(); }
void AudioManager::SkipTo(int eventId, float time) { m_audioManagerBehavior->SkipTo(eventId, time); }
int AudioManager::GetSoundCount(std::string_view configId) const {
  return m_audioManagerBehavior->GetSoundCount(configId);
}

void AudioManager::DebugAudio(const engine::Vector3& sourcePos, std::string_view name) {
  if (!PlayerProfileManager::GetDebugShowAudioDebug()) return;
  FloatingTextManager::SpawnText(FloatingTextManager::Appearance::WorldEntity, std::string(name), sourcePos);
}

// Queues nothing itself: callers request the sound separately.
void AudioManager::DebugQueue(std::string_view caller, std::string_view configId, std::string_view sourceType,
                              std::string_view sourceName, const engine::Vector3& sourcePos) {
  if (!PlayerProfileManager::GetDebugShowAudioDebug()) return;
  engine::log::Info("Audio: {} Queueing AudioEvent={} | {}={} | time={}", caller, configId, sourceType, sourceName,
                    Hux::Time::NowMS());
  DebugAudio(sourcePos, configId);
}

void AudioManager::DisableVFXAudio(engine::SceneObject& effect) {
  if (auto* handler = effect.Get<AudioEventHandler>()) handler->SetEnabled(false);
}

// ---- Transitions between modes

void AudioManager::TransitionOut(int musicId) {
  // Only one id can wait, so music still fading from an earlier transition is cut off here. If
  // none is waiting, the id is 0, which matches no sound.
  Stop(std::exchange(m_transitionId, musicId));
  FadeTo(BalanceDataFacade::Instance().Section(&BalanceData::audio).TransitionOutMix, "TransitionOut", 0.5f);
}

void AudioManager::TransitionIn(const Audio::SnapshotInfo& snapshotInfo) { FadeTo(snapshotInfo, "TransitionIn", 0.3f); }

// Restarts the countdown for the waiting music: a TransitionOut mix of 1 second gives 1.5, and a
// TransitionIn of 2 seconds after it sets 2.3. An empty snapshot gives 0, so the next update stops
// the music.
void AudioManager::FadeTo(const Audio::SnapshotInfo& mix, std::string_view transitionName, float extraSeconds) {
  if (DeveloperSettings::Instance().disableAudio) return;
  m_transitionTimeout = mix.Snapshot.empty() ? 0 : mix.Transition + extraSeconds;
  if (mix.Snapshot.empty()) return;
  const std::string& url = BalanceDataFacade::Instance().Section(&BalanceData::audio).MixerUrl;
  // `mix` is copied because loading may finish after the caller's object is gone. `transitionName`
  // stays a view, which holds only because both callers pass literals.
  BundleManager::LoadAsync<engine::AudioMixer>(url, [mix, transitionName](const engine::AudioMixer* mixer) {
    if (!mixer || !m_instance) return;
    if (mixer->HasSnapshot(mix.Snapshot)) return mixer->TransitionTo(mix.Snapshot, mix.Transition);
    AudioLog().Error(
        fmt::format("On {}: snapshot= {} not found mixer={}", transitionName, mix.Snapshot, mixer->Name()));
    // Without a fade there is nothing to wait for, so the next update stops the old music.
    m_instance->m_transitionTimeout = 0;
  });
}

}  // namespace WylGameplay
