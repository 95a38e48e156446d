/*
 * Starts and stops the sounds of a mode. startAudio picks the music by the player's faction and
 * creates the ambience and the mix only if there is some; stopAudio releases both, so startAudio
 * can be called again.
 */
#include "client/modes/ModeAudio.h"

#include "client/fx/AudioManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Log.h"

namespace WylGameplay {

void ModeAudio::startAudio(const Table<std::string>& music, const Table<std::string>& day,
                           const Table<std::string>& night, const Audio::SnapshotInfo& mix) {
  const std::string& faction = LocalPlayerUtils::Faction();
  const std::string* id = music.Find(faction);
  if (!id) return engine::log::Error("startAudio: faction={} not handled", faction);
  m_audioMusic = std::make_unique<AudioMusic>(*id);
  m_audioMusic->start();
  m_audioAmbience = std::make_unique<AudioAmbience>(day, night);
  AudioManager::GetInstance()->TransitionIn(mix);
}

void ModeAudio::stopAudio(bool isCrossFading) {
  if (!m_audioMusic) {
    engine::log::Error("{} m_audioMusic == null", m_mode);
  } else if (isCrossFading) {
    // The audio manager fades the music by its ID, as this object gives up its AudioMusic right
    // below.
    AudioManager::GetInstance()->TransitionOut(m_audioMusic->AudioID());
  } else {
    m_audioMusic->stop();
  }
  m_audioMusic = nullptr;
  if (!m_audioAmbience) engine::log::Error("{} m_audioAmbience == null", m_mode);
  m_audioAmbience = nullptr;
}

}  // namespace WylGameplay
