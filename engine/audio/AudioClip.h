#pragma once

#include <memory>
#include <utility>

#include "engine/assets/Asset.h"
#include "engine/audio/Sound.h"

namespace engine {

// A sound that can be played, loaded from a WAV, Ogg or recipe file in content/sounds/.
class AudioClip : public Asset {
 public:
  explicit AudioClip(audio::Sound sound) : sound_(std::make_shared<const audio::Sound>(std::move(sound))) {}

  float Length() const { return sound_->Seconds(); }
  const std::shared_ptr<const audio::Sound>& Sound() const { return sound_; }  // may outlive the clip

 private:
  std::shared_ptr<const audio::Sound> sound_;
};

}  // namespace engine
