#include "client/startup/ContentSetup.h"

#include "client/assets/Assets.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/ZipDriver.h"
#include "engine/platform/Directories.h"

namespace Hux {

void MountContent() {
  using namespace FileSystem;
  // The texture pool looks for pictures in packs, so the package's own lie in its pack too.
  ZipDriver* archives = Manager::Instance().GetDriver<ZipDriver>();
  archives->AddSearchPath(engine::directories::PackageData(), "textures/", SearchOrder::Last);
  Assets::Initialize({});
}

}  // namespace Hux
