#pragma once

#include "engine/scene/Component.h"

// Marks parts of a unit that are hidden in the preview of its deployment.
class HideDuringPreview : public engine::Component {};
