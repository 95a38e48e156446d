#pragma once

#include "client/core/runtime/Symbols.h"

namespace Hux {

// Gives everything that shows texts what it needs, and loads those of a language. Call it before the first screen.
void SetUpTexts(Language language);

}  // namespace Hux
