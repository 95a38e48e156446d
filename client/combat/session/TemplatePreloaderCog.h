#pragma once

#include "client/kernel/Cog.h"

namespace WylGameplay {

// Loads the templates of a battle before it begins.
class TemplatePreloaderCog : public WylCommon::Cog<TemplatePreloaderCog> {};

}  // namespace WylGameplay
