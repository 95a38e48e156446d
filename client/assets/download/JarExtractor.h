#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "client/core/runtime/Coroutines.h"

namespace Hux {

// Copies bundles out of the application package into the game's own folder, once for each hash that the caller expects
// of them; a file "NAME.hash" beside the copy keeps it.
class JarExtractor {
 public:
  static bool IsValid();  // whether the device has packages that only it can read
  static std::int32_t GenerateJarLoadID(const std::string& packagePath, const std::string& filePath);
  static std::string GetOutFilename(const std::string& fileName);

  // One file by means of the device, a slice in each frame. False when it cannot be copied.
  static engine::Routine SyncLoadFromJar(std::string packagePath, std::string filePath, std::string outputPath,
                                         std::int32_t expectedHash, Action<bool> callback);
  // All bundles "NAME.assetbundle" that the map names, in the background. The callback comes there, false when a copy
  // failed.
  static void ExtractAssetBundles(const std::string& packagePath, std::map<std::string, std::int32_t> hashes,
                                  Action<bool> callback);
};

}  // namespace Hux
