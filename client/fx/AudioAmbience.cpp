/*
 * Polls the day phase and swaps the looping choice of sound when it changes, picking by the local
 * player's faction. The remembered phase links the two paths: a settings change can clear it,
 * which makes the next update start the sound again.
 */
#include "client/fx/AudioAmbience.h"

#include "client/fx/AudioManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"

using ReactiveViewLayer::Dispatcher;
using WylGameplay::AudioManager;

AudioAmbience::AudioAmbience(const Table<std::string>& day, const Table<std::string>& night)
    : m_day(day), m_night(night) {
  Dispatcher::RegisterHandler(this, &AudioAmbience::OnSettingsChanged);
}

void AudioAmbience::update() {
  const VerdanceClock* clock = VerdanceClock::Instance();
  if (!clock || clock->DayPhaseUTC() == m_lastPhase) return;
  m_lastPhase = clock->DayPhaseUTC();
  // Other phases are remembered too, but the current sound plays on through them.
  if (m_lastPhase != DayPhase::Day && m_lastPhase != DayPhase::Night) return;
  const std::string* sound = (m_lastPhase == DayPhase::Day ? m_day : m_night).Find(LocalPlayerUtils::Faction());
  if (!sound) return;
  AudioManager::End(m_audioId);
  m_audioId = AudioManager::Play(*sound);
}

void AudioAmbience::stop() {
  // The exchange lets stop() run again from the destructor without unregistering twice.
  if (std::exchange(m_followsSettings, false)) Dispatcher::UnregisterHandler(this, &AudioAmbience::OnSettingsChanged);
  AudioManager::End(m_audioId);
}

void AudioAmbience::OnSettingsChanged(const SettingsUtils::SettingsChanged&) {
  AudioManager::End(m_audioId);
  if (SettingsUtils::IsSoundFXEnabled()) m_lastPhase.reset();
}
