/*
 * Checks whether the engine found any of the game's own content, and starts the asset system that
 * mounts the packs. The check looks at the engine's resources, not at the mounted packs.
 */
#include "client/startup/ContentSetup.h"

#include "client/assets/Assets.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/ZipDriver.h"
#include "client/session/ErrorReporterCog.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/platform/Directories.h"

namespace Hux {

bool HasContent() {
  if (!engine::resources::Content().Addresses().empty()) return true;
  engine::log::Error("The game's content is missing or damaged: {}", engine::directories::PackageData());
  return false;
}

void MountContent(bool isForDevelopers) {
  using namespace FileSystem;
  // The texture pool only searches packs. The package itself is therefore added as a pack, for its textures.
  ZipDriver* archives = Manager::Instance().GetDriver<ZipDriver>();
  // Last puts the package behind search paths that are already there, so theirs are tried first.
  archives->AddSearchPath(engine::directories::PackageData(), "textures/", SearchOrder::Last);
  // The reporter is looked up when an error occurs, not here. While there is none, this handler
  // drops the error.
  Assets::Options options{.OnError = [](Error error) {
    if (auto* reporter = WylApp::ErrorReporterCog::GetInstance()) reporter->ReportFileSystemError(error);
  }};
  if (isForDevelopers) options.bundles = {"DevTools"};
  Assets::Initialize(std::move(options));
}

}  // namespace Hux
