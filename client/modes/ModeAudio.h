#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/fx/AudioAmbience.h"
#include "client/fx/AudioMusic.h"

namespace Audio {
struct SnapshotInfo;
}

namespace WylGameplay {

// Plays a mode's music and its ambient sounds for day and night.
class ModeAudio {
 public:
  explicit ModeAudio(std::string mode) : m_mode(std::move(mode)) {}  // `mode`: name of the mode's class, for the log

  // The tables map factions to sounds of AudioConfig. If the player's faction has no music, nothing plays.
  void startAudio(const Table<std::string>& music, const Table<std::string>& day, const Table<std::string>& night,
                  const Audio::SnapshotInfo& mix);
  void update() {  // call each frame
    if (m_audioAmbience) m_audioAmbience->update();
  }
  void stopAudio(bool isCrossFading);  // true: the music fades out while the next mode's music fades in

 private:
  const std::string m_mode;
  std::unique_ptr<AudioMusic> m_audioMusic;
  std::unique_ptr<AudioAmbience> m_audioAmbience;
};

}  // namespace WylGameplay
