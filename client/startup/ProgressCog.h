#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Shows the loading progress, the splash screens and the progress of a change of faction.
class ProgressCog : public WylCommon::Cog<ProgressCog> {};

}  // namespace WylApp
