#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Draws the numbers from 0 to `count` - 1 in random order, each one once before any repeats.
class AudioRandomIndices {
 public:
  explicit AudioRandomIndices(int count = 0);
  int getNextIndex();

 private:
  std::vector<int> m_urlIndices;
  std::size_t m_urlIndex;
};

// A sound.
struct AudioConfig {
  static constexpr std::string_view TRANSITION_IN = "ui_transition_in";
  static constexpr std::string_view TRANSITION_OUT = "ui_transition_out";
  static constexpr float COMBAT_MAP_MAX_X_POSITION = 40.01f;  // at this x, sounds come from one side only

  std::string id;
  std::vector<std::string> url;     // clips; each playback takes one
  std::int32_t priority = 0;        // a sound may take the channel of one with a lower priority
  std::int32_t max = 0;             // maximum number that play at the same time; below 1: unlimited
  std::vector<std::string> volume;  // lowest and highest; empty: 1
  std::vector<std::string> pitch;   // lowest and highest; empty: 1
  std::int32_t loop = 0;            // not 0: it loops
  std::int32_t randomStart = 0;     // 1: starts anywhere in the clip
  std::int32_t percent = 0;         // chance that it plays at all; below 1: always
  std::int32_t music = 0;           // 1: the player's setting for music applies, otherwise the one for effects

  const std::string& getAssetName() const;  // draws the next clip; only for the main thread
  float getVolume() const;
  float getPitch() const;
  float getStart(float length) const;  // a random position in a clip of this length
  bool willPlay() const;
  static float getFloat(std::string_view text);

  void OnRead();

  static void describe(auto& type) {
    Fields<&AudioConfig::id, &AudioConfig::url, &AudioConfig::priority, &AudioConfig::max, &AudioConfig::volume,
           &AudioConfig::pitch, &AudioConfig::loop, &AudioConfig::randomStart, &AudioConfig::percent,
           &AudioConfig::music>(type);
  }

 private:
  struct Bounds {
    float low = 1;
    float high = 1;
  };
  static Bounds ReadBounds(const std::vector<std::string>& numbers);

  Bounds volume_;
  Bounds pitch_;
  mutable AudioRandomIndices indices_;
};

// The sounds of a unit, one for each of its events.
struct AudioSetConfig {
  static constexpr std::string_view EVENT_CREATE = "create";
  static constexpr std::string_view EVENT_DEPLOY = "deploy";
  static constexpr std::string_view EVENT_HIT = "hit";
  static constexpr std::string_view EVENT_DIE = "die";
  static constexpr std::string_view EVENT_PRE_ATTACK = "attack";

  std::string id;
  std::string create;
  std::string deploy;
  std::string hit;
  std::string die;
  std::string attack;

  static void describe(auto& type) {
    Fields<&AudioSetConfig::id, &AudioSetConfig::create, &AudioSetConfig::deploy, &AudioSetConfig::hit,
           &AudioSetConfig::die, &AudioSetConfig::attack>(type);
  }
};
