#include "client/assets/download/JarExtractor.h"

#include "client/assets/download/HashFile.h"
#include "client/core/data/Hash.h"
#include "client/core/runtime/DeviceBridge.h"
#include "engine/assets/ZipArchive.h"
#include "engine/core/Log.h"
#include "engine/core/NewFile.h"
#include "engine/core/Worker.h"
#include "engine/platform/Directories.h"

namespace Hux {
namespace {

namespace fs = std::filesystem;
constexpr std::size_t kBuffer = 1'232'896;
constexpr std::int32_t kStep = 51'200;  // bytes in a frame

void ExtractAll(const std::string& packagePath, const std::map<std::string, std::int32_t>& hashes) {
  engine::log::Info("[JarExtractor] Loading jar file: {}", packagePath);
  const engine::ZipArchive archive(packagePath);
  engine::Bytes buffer(kBuffer);
  for (const engine::ZipArchive::Entry& entry : archive.Entries()) {
    if (!entry.name.ends_with(".assetbundle")) {
      engine::log::Info("[JarExtractor] Skipping {}", entry.name);
      continue;
    }
    engine::log::Info("[JarExtractor] Got entry {} {}", entry.name, entry.size);
    const std::string path = JarExtractor::GetOutFilename(entry.name);
    const HashFile hashFile(path);
    const auto hash = hashes.find(fs::path(entry.name).stem());
    std::error_code absent;
    if (hash == hashes.end() || (hashFile.Holds(hash->second) && fs::file_size(path, absent) == entry.size)) continue;
    engine::log::Info("[JarExtractor] Writing file {}", path);
    const auto source = archive.Open(entry.name);
    engine::NewFile file(path);
    std::size_t total = 0;
    while (const std::size_t count = source->Read(buffer)) {
      file.Write({buffer.data(), count});
      total += count;
    }
    hashFile.Remove();  // it tells of the old one
    file.Close();
    engine::log::Info("[JarExtractor] Wrote: {} {}", total, entry.size);
    hashFile.Write(hash->second);
  }
}

}  // namespace

bool JarExtractor::IsValid() { return DeviceBridge::Instance().HasPackages(); }

std::int32_t JarExtractor::GenerateJarLoadID(const std::string& packagePath, const std::string& filePath) {
  return Hash::StringHash(packagePath + ":" + filePath);
}

std::string JarExtractor::GetOutFilename(const std::string& fileName) {
  return engine::directories::Persistent() + "/" + fs::path(fileName).filename().string();
}

engine::Routine JarExtractor::SyncLoadFromJar(std::string packagePath, std::string filePath, std::string outputPath,
                                              std::int32_t expectedHash, Action<bool> callback) {
  if (!IsValid()) co_return callback(false);
  const HashFile hashFile(GetOutFilename(filePath));
  if (hashFile.Holds(expectedHash) && fs::exists(outputPath)) co_return callback(true);
  const auto extraction = DeviceBridge::Instance().ExtractFromJar(packagePath, filePath, outputPath);
  hashFile.Remove();  // until all was copied: the game may end before
  if (!extraction || !extraction->StartExtractFromJar()) co_return callback(false);
  do {
    co_await engine::NextFrame();
  } while (!extraction->StepExtractFromJar(kStep));
  extraction->CompleteExtractFromJar();
  hashFile.Write(expectedHash);
  callback(true);
}

void JarExtractor::ExtractAssetBundles(const std::string& packagePath, std::map<std::string, std::int32_t> hashes,
                                       Action<bool> callback) {
  engine::RunOnWorker([packagePath, hashes = std::move(hashes), callback = std::move(callback)] {
    bool isWhole = true;
    try {
      ExtractAll(packagePath, hashes);
    } catch (const std::exception& fault) {
      engine::log::Error("[JarExtractor] Failed to extract bundles!{}", fault.what());
      isWhole = false;
    }
    callback(isWhole);
  });
}

}  // namespace Hux
