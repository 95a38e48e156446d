#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/assets/Asset.h"
#include "engine/core/Class.h"

namespace engine {

// Defines the volumes of groups of sounds in each situation:
//
//   { "AudioMixer": { "snapshots": { "Region": { "Music": 0.7 }, "Battle": { "Music": 1, "Ambience": 0.2 } } } }
class AudioMixer : public Asset {
 public:
  using Volumes = std::map<std::string, float, std::less<>>;  // by group; 1 for groups that are not listed
  std::map<std::string, Volumes, std::less<>> snapshots;

  bool HasSnapshot(std::string_view name) const { return snapshots.contains(name); }
  void TransitionTo(std::string_view snapshot, float seconds) const;  // does nothing if there is no such snapshot

  static void describe(auto& type) { Fields<&AudioMixer::snapshots>(type); }
};

}  // namespace engine
