#pragma once

#include "client/core/runtime/Symbols.h"

namespace Hux {

// Connects labels to the localizer, and loads the texts of a language. Call it before the first screen opens.
void SetUpTexts(Language language);

}  // namespace Hux
