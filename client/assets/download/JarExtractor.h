#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "client/core/runtime/Coroutines.h"

namespace Hux {

// Copies bundles from the application package into the game's own folder, unless the copy already has the expected
// hash, which is stored next to it in a file "NAME.hash".
class JarExtractor {
 public:
  static bool IsValid();  // whether packages must be read through the device's API
  static std::int32_t GenerateJarLoadID(const std::string& packagePath, const std::string& filePath);
  static std::string GetOutFilename(const std::string& fileName);

  // Copies a single file through the device's API, one slice per frame. Calls back with false if it fails.
  static engine::Routine SyncLoadFromJar(std::string packagePath, std::string filePath, std::string outputPath,
                                         std::int32_t expectedHash, Action<bool> callback);
  // Copies all bundles "NAME.assetbundle" that the map lists, on a worker thread. Calls back on that thread, with false
  // if a copy failed.
  static void ExtractAssetBundles(const std::string& packagePath, std::map<std::string, std::int32_t> hashes,
                                  Action<bool> callback);
};

}  // namespace Hux
