#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/rules/data/AudioRows.h"
#include "engine/audio/AudioSource.h"

namespace WylGameplay::audio {

// The clips among which the AudioSource beside it takes turns, each once before any comes again.
class AudioClipList : public engine::Component {
 public:
  std::vector<engine::Ref<engine::AudioClip>> Clips;

  static void describe(auto& type) { Fields<&AudioClipList::Clips>(type); }
};

// Keeps the sounds that were played, by their addresses. An address leads to a clip, or to a template whose AudioSource
// also says how the sound is played. One that leads nowhere is remembered, too.
class AudioCache {
 public:
  // Answers whether there is such a sound: within the call when that is known, otherwise later.
  static void LoadAsset(const std::string& address, const Hux::Action<bool>& callback);
  // Makes the source ready to play what was loaded. Its clip is null when there is none.
  static void PopulateSource(const AudioConfig& config, const std::string& address, engine::AudioSource& source);
  static void Clear();
};

}  // namespace WylGameplay::audio
