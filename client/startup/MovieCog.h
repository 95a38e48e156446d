#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Plays the intro movie.
class MovieCog : public WylCommon::Cog<MovieCog> {};

}  // namespace WylApp
