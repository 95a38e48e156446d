#pragma once

#include <string>

namespace WylCommon {

// Folders for reading packaged files and for writing the client's own, without a trailing separator. Nothing here
// creates a folder; callers create the subfolders they need.
struct WylPlatformUtils {
  static constexpr const char* PATH_SEP = "/";

  static std::string GetReadableAssetsDir();
  static std::string GetReadableResourcesDir() { return GetReadableAssetsDir(); }
  static std::string GetStreamingAssetsDir();  // the raw files of the package

  static std::string GetWritableFilesDir() { return GetPerisistentSaveDir_Private(); }
  static std::string GetPerisistentSaveDir_Private() { return GetPerisistentSaveDir_Private_Android(); }
  static std::string GetPerisistentSaveDir_Public() { return GetPersistentSaveDir_Public_Android(); }
  // Returns the device's folder for private files; if it reports none, the engine's folder for persistent data.
  static std::string GetPerisistentSaveDir_Private_Android();
  // Returns the device's folder for files that other programs can read; if it reports none, the engine's folder for
  // persistent data.
  static std::string GetPersistentSaveDir_Public_Android();

  static std::string GetBaselineBootstrapConfigDir() { return GetPerisistentSaveDir_Private() + "/Baseline"; }
  static std::string GetGameRulesConfigDir() { return GetPerisistentSaveDir_Private() + "/Config"; }
};

}  // namespace WylCommon
