#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Plays sounds and music.
class AudioManager : public WylCommon::Cog<AudioManager> {};

}  // namespace WylGameplay
