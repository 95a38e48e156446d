#include "engine/assets/BundleCache.h"

#include <filesystem>

#include "engine/core/Log.h"
#include "engine/platform/Directories.h"

namespace engine::bundle_cache {

namespace fs = std::filesystem;

// Names are taken from URLs, and must not lead out of the cache.
static bool IsPlainName(const std::string& name) {
  return !name.empty() && name != "." && name != ".." && name.find_first_of("/\\") == std::string::npos;
}

std::string Directory() { return directories::TemporaryCache() + "/bundles"; }

std::vector<std::string> Versions(const std::string& name) {
  std::vector<std::string> versions;
  std::error_code ignored;
  if (!IsPlainName(name)) return versions;
  for (const auto& entry : fs::directory_iterator(fs::path(Directory()) / name, ignored)) {
    if (entry.path().extension() != ".part") versions.push_back(entry.path().filename().string());
  }
  return versions;
}

// Returns an empty path if the URL has no usable name.
static fs::path FileOf(const std::string& url, const std::string& version) {
  const std::string address = url.substr(0, url.find_first_of("?#"));
  const std::string name = address.substr(address.rfind('/') + 1);
  return IsPlainName(name) && IsPlainName(version) ? fs::path(Directory()) / name / version : fs::path();
}

std::shared_ptr<WebRequest> Load(const std::string& url, const std::string& version) {
  const fs::path file = FileOf(url, version);
  if (file.empty()) return WebRequest::Send({.url = url});
  if (fs::exists(file)) return WebRequest::Send({.url = "file://" + file.string()});
  return WebRequest::Send({.url = url, .file = file});
}

void Delete(const std::string& url, const std::string& version) {
  std::error_code ignored;
  fs::remove(FileOf(url, version), ignored);
}

}  // namespace engine::bundle_cache
