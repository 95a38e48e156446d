#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/AudioRows.h"
#include "engine/audio/AudioSource.h"

namespace WylGameplay::audio {

// The clips that the AudioSource of the same object plays in random order, each once before any repeats.
class AudioClipList : public engine::Component {
 public:
  std::vector<engine::Ref<engine::AudioClip>> Clips;

  static void describe(auto& type) { Fields<&AudioClipList::Clips>(type); }
};

// Caches sounds by address. An address refers to a clip, or to a template whose AudioSource also has playback settings.
// Failures are cached, too.
class AudioCache {
 public:
  // Loads a sound, and reports whether that succeeded. For a cached address, reports success immediately, even if the
  // cached result is a failure.
  static void LoadAsset(const std::string& address, const Hux::Action<bool>& callback);
  // Prepares the source to play a loaded sound. Its clip is null if the sound is missing.
  static void PopulateSource(const AudioConfig& config, const std::string& address, engine::AudioSource& source);
  static void Clear();
};

}  // namespace WylGameplay::audio
