/*
 * Keeps one mode's music playing through AudioManager, by the event id in m_audioId, and stops or
 * restarts it whenever the settings change, until dispose ends that link.
 */
#include "client/fx/AudioMusic.h"

#include "client/fx/AudioCache.h"
#include "client/fx/AudioManager.h"
#include "client/ui/view/Dispatcher.h"

using ReactiveViewLayer::Dispatcher;

AudioMusic::AudioMusic(std::string musicId) : m_eventId(std::move(musicId)) {
  Dispatcher::RegisterHandler(this, &AudioMusic::OnSettingsChanged);
}

void AudioMusic::start() {
  stop();
  m_audioId = WylGameplay::AudioManager::Play(m_eventId);
}

void AudioMusic::stop() {
  WylGameplay::AudioManager::End(m_audioId);
  WylGameplay::audio::AudioCache::Clear();
}

void AudioMusic::dispose() {
  // The exchange makes this happen once, since the destructor calls dispose again.
  if (std::exchange(m_followsSettings, false)) Dispatcher::UnregisterHandler(this, &AudioMusic::OnSettingsChanged);
  m_audioId = 0;
}

void AudioMusic::OnSettingsChanged(const SettingsUtils::SettingsChanged&) {
  stop();
  if (SettingsUtils::IsMusicEnabled()) start();
}
