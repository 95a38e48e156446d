/*
 * Extracts asset bundles from packages into the persistent folder and skips those whose stored
 * hash is already the expected one. SyncLoadFromJar copies one file through the device bridge, a
 * little per frame, as a routine. ExtractAssetBundles unpacks all known bundles of a package in
 * one go on a worker thread. Both leave a hash file behind once a copy is complete.
 */
#include "client/assets/download/JarExtractor.h"

#include "client/assets/download/EntryCopy.h"
#include "client/assets/download/HashFile.h"
#include "client/core/data/Hash.h"
#include "client/core/runtime/DeviceBridge.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Worker.h"
#include "engine/platform/Directories.h"

namespace Hux {
namespace {

namespace fs = std::filesystem;
// At 60 frames per second this gives about 3 MB per second.
constexpr std::int32_t kBytesPerFrame = 51'200;

// Throws if the package can't be read or a bundle can't be written. Bundles finished before that
// keep their hashes, so another call skips them.
void ExtractAll(const std::string& packagePath, const std::map<std::string, std::int32_t>& hashes) {
  engine::log::Info("[JarExtractor] Loading jar file: {}", packagePath);
  const auto archive = std::make_shared<engine::ZipArchive>(packagePath);
  for (const engine::ZipArchive::Entry& entry : archive->Entries()) {
    if (!entry.name.ends_with(".assetbundle")) {
      engine::log::Info("[JarExtractor] Skipping {}", entry.name);
      continue;
    }
    engine::log::Info("[JarExtractor] Got entry {} {}", entry.name, entry.size);
    const std::string path = JarExtractor::GetOutFilename(entry.name);
    // The keys have neither folder nor extension: "assets/ui.assetbundle" is looked up as "ui".
    // Bundles without a hash are not extracted.
    const int* hash = engine::FindByKey(hashes, fs::path(entry.name).stem());
    if (!hash) continue;
    EntryCopy copy(archive, entry, path, *hash);
    if (!copy.IsNeeded()) continue;
    engine::log::Info("[JarExtractor] Writing file {}", path);
    while (copy.Step()) continue;
    engine::log::Info("[JarExtractor] Wrote: {} {}", fs::file_size(path), entry.size);
  }
}

}  // namespace

bool JarExtractor::IsValid() { return DeviceBridge::Instance().HasPackages(); }

std::int32_t JarExtractor::GenerateJarLoadID(const std::string& packagePath, const std::string& filePath) {
  return Hash::StringHash(packagePath + ":" + filePath);
}

// Drops the folders of the name, so "assets/ui.assetbundle" lands directly in the persistent
// folder.
std::string JarExtractor::GetOutFilename(const std::string& fileName) {
  return engine::directories::Persistent() + "/" + fs::path(fileName).filename().string();
}

// Takes its strings by value, because the routine continues in later frames, when the caller's
// arguments may be gone.
engine::Routine JarExtractor::SyncLoadFromJar(std::string packagePath, std::string filePath, std::string outputPath,
                                              std::int32_t expectedHash, Action<bool> callback) {
  if (!IsValid()) co_return callback(false);
  // The hash file is named after the file in the package, not after `outputPath`, so the existence
  // of the output has to be checked separately.
  const HashFile hashFile(GetOutFilename(filePath));
  if (hashFile.Matches(expectedHash) && fs::exists(outputPath)) co_return callback(true);
  const auto extraction = DeviceBridge::Instance().ExtractFromJar(packagePath, filePath, outputPath);
  hashFile.Remove();  // absent until the copy is complete, in case the game ends earlier
  // The hash is already removed here, so after a failed start the next call tries again.
  if (!extraction || !extraction->StartExtractFromJar()) co_return callback(false);
  do {
    co_await engine::NextFrame();
  } while (!extraction->StepExtractFromJar(kBytesPerFrame));
  extraction->CompleteExtractFromJar();
  hashFile.Write(expectedHash);
  callback(true);
}

void JarExtractor::ExtractAssetBundles(const std::string& packagePath, std::map<std::string, std::int32_t> hashes,
                                       Action<bool> callback) {
  // The task owns copies of its arguments, since it may run after this method has returned. The
  // callback is called on the worker thread, too.
  engine::RunOnWorker([packagePath, hashes = std::move(hashes), callback = std::move(callback)] {
    bool isComplete = true;
    try {
      ExtractAll(packagePath, hashes);
    } catch (const std::exception& error) {
      engine::log::Error("[JarExtractor] Failed to extract bundles!{}", error.what());
      isComplete = false;
    }
    callback(isComplete);
  });
}

}  // namespace Hux
