#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Coroutines.h"
#include "engine/assets/WebRequest.h"

namespace Hux {

// Files that were downloaded from the web, one per URL, named by a hash of the URL. With less than `kMinDiskFree` bytes
// of free disk space, the cache is neither read nor written. Main thread.
class Cache {
 public:
  using Request = std::shared_ptr<engine::WebRequest>;

  static constexpr std::int64_t kMinDiskFree = 10'485'760;
  static bool DiskCache;  // whether bundles use the engine's bundle cache

  static std::string CacheFolder();
  static std::string GetCacheFile(const std::string& url);  // returns the path even if the file does not exist
  static void EnsureCacheDirExists();
  static bool CanUseCache();

  // Returns a request that reads the file from the cache; if it is missing, downloads and caches it. Null if the URL is
  // invalid. `disposable` is false while the cache itself still needs the request; callers can ignore it.
  static Request LoadFromCacheOrDownload(std::string url, bool& disposable);
  static Request LoadFromCacheOrDownload(const std::string& url) {
    bool disposable;
    return LoadFromCacheOrDownload(url, disposable);
  }
  static void DisposeOnComplete(Request /*request*/) {}  // nothing to do: requests are reference-counted

  static void SaveToCache(const std::string& url, engine::BytesView bytes);

  static void Precache(const std::string& url);
  // Calls back with the URL to load from: the cached file, or the original URL if it could not be cached.
  static Coroutines::RoutineHandle Precache(const std::string& url, const Action<std::string>& callback);
};

}  // namespace Hux
