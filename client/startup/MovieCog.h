#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Plays the film that a new player sees while the game loads behind it.
class MovieCog : public WylCommon::Cog<MovieCog> {
 public:
  void Stop() {}
};

}  // namespace WylApp
