/*
 * Finds the client's folders by asking the engine or the device bridge. Both device queries share
 * one helper, which logs a failure and falls back to the engine's persistent folder, so callers
 * get a path in either case.
 */
#include "client/kernel/WylPlatformUtils.h"

#include "client/core/runtime/DeviceBridge.h"
#include "client/kernel/WylLogger.h"
#include "engine/platform/Directories.h"

namespace WylCommon {
namespace {

std::string QueryDevice(std::string (Hux::DeviceBridge::*query)(), std::string_view errorMessage) {
  std::string folder;
  try {
    // If the query throws, the folder stays empty and takes the same fallback as a device that
    // reports none.
    folder = (Hux::DeviceBridge::Instance().*query)();
  } catch (...) {
    WylLogger::GetLogger<WylPlatformUtils>().ReportException(std::current_exception(), /*suppressed=*/true,
                                                             errorMessage);
  }
  return folder.empty() ? engine::directories::Persistent() : folder;
}

}  // namespace

std::string WylPlatformUtils::GetReadableAssetsDir() { return engine::directories::PackageData(); }
std::string WylPlatformUtils::GetStreamingAssetsDir() { return engine::directories::RawFiles(); }

std::string WylPlatformUtils::GetPerisistentSaveDir_Private_Android() {
  return QueryDevice(&Hux::DeviceBridge::GetFilesDir, "Badness during private path query");
}
std::string WylPlatformUtils::GetPersistentSaveDir_Public_Android() {
  return QueryDevice(&Hux::DeviceBridge::GetExternalFilesDir, "Badness during public path query");
}

}  // namespace WylCommon
