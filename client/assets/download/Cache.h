#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Coroutines.h"
#include "engine/assets/WebRequest.h"

namespace Hux {

// What came from the web once and need not come again: a file for each address, named by the address alone. Nothing is
// kept, or looked for, where less than kMinDiskFree is free. Main thread.
class Cache {
 public:
  using Request = std::shared_ptr<engine::WebRequest>;

  static constexpr std::int64_t kMinDiskFree = 10'485'760;
  static bool DiskCache;  // whether bundles go through the engine's own cache of them

  static std::string CacheFolder();
  static std::string GetCacheFile(const std::string& url);  // whether or not it is there
  static void EnsureCacheDirExists();
  static bool CanUseCache();

  // A request that reads the cache, or else the web and then saves what came. Null when the address is none.
  // `disposable` is false while the cache itself still needs the request, which callers need not heed.
  static Request LoadFromCacheOrDownload(std::string url, bool& disposable);
  static Request LoadFromCacheOrDownload(const std::string& url) {
    bool disposable;
    return LoadFromCacheOrDownload(url, disposable);
  }
  static void DisposeOnComplete(Request /*request*/) {}  // the caller's share ends here; the cache keeps its own

  static void SaveToCache(const std::string& url, engine::BytesView bytes);

  static void Precache(const std::string& url);
  // Tells where to load it from: the cached file, or the address itself when it could not be cached.
  static Coroutines::RoutineHandle Precache(const std::string& url, const Action<std::string>& callback);
};

}  // namespace Hux
