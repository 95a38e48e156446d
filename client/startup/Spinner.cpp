/*
 * Each update turns the object by its rate times the frame's duration, whatever the frame rate.
 */
#include "client/startup/Spinner.h"

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

REGISTER_CLASS(Spinner, engine::Component);

void Spinner::OnUpdate() {
  Owner().SetLocalRotation(Owner().LocalRotation() * engine::FromEuler(degreesPerSecond * engine::time::FrameTime()));
}

}  // namespace Hux
