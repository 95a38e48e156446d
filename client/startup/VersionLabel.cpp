#include "client/startup/VersionLabel.h"

#include "client/core/runtime/Version.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

namespace WylApp {

REGISTER_CLASS(VersionLabel, engine::Component);

void VersionLabel::OnStart() { Owner().Get<toolkit::Label>()->SetText("V." + Hux::Version::GetVersion()); }

}  // namespace WylApp
