/*
 * Registers a marker component that has no data or behavior.
 */
#include "client/ui/kit/HideDuringPreview.h"

REGISTER_CLASS(HideDuringPreview, engine::Component);
