#pragma once

#include <string>

namespace WylCommon {

// Where packaged files can be read and where the client may write its own, without a separator at the end. Nothing
// here makes a folder: who needs one below these makes it.
struct WylPlatformUtils {
  static constexpr const char* PATH_SEP = "/";

  static std::string GetReadableAssetsDir();
  static std::string GetReadableResourcesDir() { return GetReadableAssetsDir(); }
  static std::string GetStreamingAssetsDir();  // the raw files of the package

  static std::string GetWritableFilesDir() { return GetPerisistentSaveDir_Private(); }
  static std::string GetPerisistentSaveDir_Private() { return GetPerisistentSaveDir_Private_Android(); }
  static std::string GetPerisistentSaveDir_Public() { return GetPersistentSaveDir_Public_Android(); }
  // What the device says, or else the engine's folder for what the game keeps.
  static std::string GetPerisistentSaveDir_Private_Android();
  static std::string GetPersistentSaveDir_Public_Android();

  static std::string GetBaselineBootstrapConfigDir() { return GetPerisistentSaveDir_Private() + "/Baseline"; }
  static std::string GetGameRulesConfigDir() { return GetPerisistentSaveDir_Private() + "/Config"; }
};

}  // namespace WylCommon
