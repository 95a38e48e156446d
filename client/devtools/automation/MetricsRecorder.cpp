/*
 * Makes the recorder known to the engine as a component class.
 */
#include "client/devtools/automation/MetricsRecorder.h"

#include "engine/core/Class.h"

namespace Vardel::Gorvane {

REGISTER_CLASS(MetricsRecorder, engine::Component);

}  // namespace Vardel::Gorvane
