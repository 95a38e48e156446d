/*
 * Follows the phase of the battle and swaps three sounds by their event ids: the music, a rising
 * lead-in during the preview, and a background. The set of sounds is chosen once, at construction.
 * Each update compares the phase with the last one and acts only on a change. After halt() updates
 * do nothing, while the music's id stays available to the caller.
 */
#include "client/fx/AudioCombatMusic.h"

#include "client/fx/AudioCache.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/MathUtility.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/world/render/VerdanceClock.h"
#include "engine/core/Enum.h"

using WylCombatSim::SimContextKnob;
using WylGameplay::AudioManager;

// Chooses the same music for everybody in the battle.
static Audio::CombatMusicSet ChooseMusic(const SimContextKnob& knob) {
  const auto& sets = BalanceDataFacade::Instance().Section(&BalanceData::audio).CombatMusicSets;
  if (sets.empty()) return {};
  const auto count = static_cast<int>(sets.size());
  // The start timestamp is the same for all players, so they agree on the index without exchanging
  // it: 1003 with 4 sets gives 3.
  const auto index = static_cast<int>(knob.combatInitData->StartTimestamp % count);
  return sets[MathUtility::ClampListIndex(index, count)];
}

// The result points into `set`, which must outlive it. Phases without music of their own give an
// empty name.
static std::string_view MusicOf(const Audio::CombatMusicSet& set, SimBridge::eCombatPhase phase) {
  if (AudioCombatMusic::isCombat(phase)) return set.Main;
  if (phase == SimBridge::kCP_Overtime) return set.Overtime;
  if (phase == SimBridge::kCP_Preview) return set.Intro;
  return {};
}

AudioCombatMusic::AudioCombatMusic(const SimContextKnob& knob) : m_knob(&knob), m_set(ChooseMusic(knob)) {}

void AudioCombatMusic::update(std::string_view configId) {
  if (!m_knob) return;
  const SimBridge::eCombatPhase phase = m_knob->userData.combatState.phase;
  // Both combat phases count as one, so the main music is not restarted between them.
  if (same(phase, m_lastPhase)) return;
  // Must be set before the calls below, because LogSound prints it.
  m_lastPhase = phase;
  PlayMusic(phase, configId);
  PlayBackground();
  if (phase != SimBridge::kCP_Preview) return;
  LogSound("[AudioCombatMusic] (shepard)", m_set.Shepard);
  // This has to follow PlayMusic, which ends the lead-in sound whenever it starts new music.
  m_shepardId = AudioManager::Play(m_set.Shepard);
}

void AudioCombatMusic::LogSound(std::string_view caller, std::string_view sound) const {
  AudioManager::DebugQueue(caller, sound, "Phase", engine::EnumName(m_lastPhase), engine::Vector3(0));
}

void AudioCombatMusic::PlayMusic(SimBridge::eCombatPhase phase, std::string_view configId) {
  const std::string_view music = MusicOf(m_set, phase);
  // Returning before the End calls lets the previous music continue through a phase that has none.
  if (music.empty()) return;
  AudioManager::End(m_shepardId);
  AudioManager::End(m_musicId);
  LogSound("[AudioCombatMusic]", music);
  m_musicId = AudioManager::Play(music);
  if (!isCombat(phase) || m_musicId == 0) return;
  // Players who join late hear the same part of the music as everybody else.
  const auto* config = WorldRulesFacade::Instance().worldRules->CombatStateConfig.Find(configId);
  // Frames divided by the frame rate give the seconds since the battle began. At 40 seconds, with
  // a preview of 10, the main music should be at 30.
  const int late =
      m_knob->frameInfoGameplay.frameNumber / SimContextKnob::TARGET_FPS - (config ? config->PreviewSeconds : 0);
  // Up to 5 seconds of delay are ignored, and the music plays from its beginning.
  if (late > 5) AudioManager::GetInstance()->SkipTo(m_musicId, static_cast<float>(late));
}

void AudioCombatMusic::PlayBackground() {
  const VerdanceClock* clock = VerdanceClock::Instance();
  // Without a clock it counts as day. A battle of type AvE has its own background at any hour.
  const bool isNight = clock && clock->DayPhaseUTC() == DayPhase::Night;
  const std::string& background = m_knob->combatInitData->CombatType == CombatType::AvE ? m_set.BackgroundAvE
                                  : isNight                                             ? m_set.BackgroundNight
                                                                                        : m_set.BackgroundDay;
  if (background.empty()) return;
  AudioManager::End(m_backgroundId);
  LogSound("[AudioCombatMusic]", background);
  m_backgroundId = AudioManager::Play(background);
}

void AudioCombatMusic::halt() {
  // update() checks this pointer, so no later phase change can start a sound again.
  m_knob = nullptr;
  AudioManager::End(m_shepardId);
  AudioManager::End(m_backgroundId);
}

void AudioCombatMusic::stop() {
  AudioManager::End(m_musicId);
  AudioManager::End(m_shepardId);
  AudioManager::End(m_backgroundId);
  // The cache is shared, so this unloads everything in it, not just the sounds of this battle.
  WylGameplay::audio::AudioCache::Clear();
}
