#pragma once

#include "engine/scene/Component.h"

namespace Hux {

// Its object, and all below, is no part of any HuxGWidgetContainer above.
struct ExcludeFromHuxGWidgetContainer : engine::Component {};

}  // namespace Hux
