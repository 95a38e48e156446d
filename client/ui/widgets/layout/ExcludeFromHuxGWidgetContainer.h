#pragma once

#include "engine/scene/Component.h"

namespace Hux {

// Excludes its object, and everything below, from any HuxGWidgetContainer above.
struct ExcludeFromHuxGWidgetContainer : engine::Component {};

}  // namespace Hux
