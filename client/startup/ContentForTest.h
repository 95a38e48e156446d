#pragma once

#include "client/assets/Assets.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/ZipDriver.h"
#include "client/startup/ContentSetup.h"
#include "engine/platform/Directories.h"

namespace Hux {

// For tests: starts mounting the packs that ship with the game, even after tests that had content of their own.
inline void MountShippedContent() {
  auto* archives = FileSystem::Manager::Instance().GetDriver<FileSystem::ZipDriver>();
  archives->AddSearchPath(engine::directories::PackageData(), "assets/", FileSystem::SearchOrder::First);
  MountContent(true);
}

}  // namespace Hux
