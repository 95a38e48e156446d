#pragma once

#include <optional>
#include <string>

#include "client/rules/data/Table.h"
#include "client/session/settings/SettingsUtils.h"
#include "client/world/render/VerdanceClock.h"

// The background sounds of a game mode, by day and by night.
class AudioAmbience {
 public:
  // `day` and `night`: for each faction, a sound's id in AudioConfig. The tables must outlive this object.
  AudioAmbience(const Table<std::string>& day, const Table<std::string>& night);
  ~AudioAmbience() { stop(); }
  AudioAmbience(const AudioAmbience&) = delete;

  void update();  // call each frame, but not after stop()
  void stop();

 private:
  void OnSettingsChanged(const SettingsUtils::SettingsChanged&);

  const Table<std::string>& m_day;
  const Table<std::string>& m_night;
  std::optional<DayPhase> m_lastPhase;
  int m_audioId = 0;
  bool m_followsSettings = true;
};
