#pragma once

#include "engine/scene/Component.h"

// What is not seen while its unit is about to be deployed.
class HideDuringPreview : public engine::Component {};
