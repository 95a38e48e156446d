#pragma once

#include <memory>
#include <string>

#include "client/fx/AudioAmbience.h"
#include "client/fx/AudioMusic.h"

namespace Audio {
struct SnapshotInfo;
}

namespace WylGameplay {

// What a mode sounds like: its music, and what is heard around by day and by night.
class ModeAudio {
 public:
  explicit ModeAudio(std::string mode) : m_mode(std::move(mode)) {}  // its class, for the log

  // Sounds of AudioConfig by faction; a faction without music hears nothing.
  void startAudio(const Table<std::string>& music, const Table<std::string>& day, const Table<std::string>& night,
                  const Audio::SnapshotInfo& mix);
  void update() {  // each frame
    if (m_audioAmbience) m_audioAmbience->update();
  }
  void stopAudio(bool isCrossFading);  // whether the music fades while that of the next mode comes

 private:
  const std::string m_mode;
  std::unique_ptr<AudioMusic> m_audioMusic;
  std::unique_ptr<AudioAmbience> m_audioAmbience;
};

}  // namespace WylGameplay
