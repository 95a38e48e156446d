/*
 * Finds the fastest source for a URL: a local file, a cached copy or the web.
 * LoadFromCacheOrDownload makes that choice and returns the request at once; for a download it
 * also starts Save, which waits for the same request and writes its body to the cache. Precache
 * uses the same path, and its callback variant then checks whether the file has appeared. Cache
 * problems are logged, and loading goes on without the cache.
 */
#include "client/assets/download/Cache.h"

#include <filesystem>

#include "client/assets/download/DriveInfo.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/OdrDriver.h"
#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/Uri.h"
#include "client/core/runtime/Debug.h"
#include "engine/assets/BundleCache.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Log.h"
#include "engine/platform/Directories.h"

namespace Hux {
namespace {

namespace fs = std::filesystem;

// Takes its arguments by value because it outlives the caller. Failed or empty downloads leave no
// file, so the next request tries the web again.
engine::Routine Save(std::string url, Cache::Request request) {
  co_await engine::Done(request);
  if (request->Error().empty() && !request->Body().empty()) Cache::SaveToCache(url, request->Body());
}

engine::Routine DoPreCache(std::string url, Action<std::string> callback) {
  if (!Cache::CanUseCache()) co_return callback(url);
  if (const Cache::Request request = Cache::LoadFromCacheOrDownload(url)) co_await engine::Done(request);
  co_await engine::NextFrame();  // `Save` has waited for the same request, and writes the file in this frame
  const std::string file = Cache::GetCacheFile(url);
  callback(fs::exists(file) ? "file://" + file : url);
}

}  // namespace

bool Cache::DiskCache = false;

std::string Cache::CacheFolder() { return engine::directories::Persistent() + "/asset_cache"; }

// The name is the SHA-1 of the whole URL plus the extension of its path. For a URL ending in
// /a/hero.png?v=2 that is 40 hex digits and ".png"; with ?v=3 the hash differs, so a new version
// gets its own file.
std::string Cache::GetCacheFile(const std::string& url) {
  Uri uri;
  const std::string path = uri.Parse(url) ? uri.Path() : url.substr(0, url.find('?'));
  const std::string name = path.substr(path.rfind('/') + 1);
  const std::size_t dot = name.rfind('.');
  return CacheFolder() + "/" + Encoding::ToHexString(Digest::Sha1().Hash(engine::AsBytes(url))) +
         (dot == std::string::npos ? "" : name.substr(dot));
}

void Cache::EnsureCacheDirExists() {
  std::error_code error;
  fs::create_directories(CacheFolder(), error);
  if (error) engine::log::Warning("Cannot create the folder {}: {}", CacheFolder(), error.message());
}

bool Cache::CanUseCache() {
  // Comes first because the free space is measured at this folder.
  EnsureCacheDirExists();
  return fs::is_directory(CacheFolder()) && DriveInfo::GetAvailableSpaceInBytes(CacheFolder()) >= kMinDiskFree;
}

Cache::Request Cache::LoadFromCacheOrDownload(std::string url, bool& disposable) {
  disposable = true;
  if (url.empty()) return nullptr;
  if (url.starts_with("jar:") || !CanUseCache()) return engine::WebRequest::Send({.url = url});
  // On-demand addresses are resolved before the cache lookup, so the file name below is derived
  // from the resolved URL.
  if (FileSystem::OdrDriver::IsOdrSchema(url)) {
    std::string found;
    FileSystem::Manager::Instance().Find(url, found);
    if (!found.empty()) url = found;
  }
  Uri uri;
  if (!uri.Parse(url)) {
    Debug::LogError("[CoreCache::LoadFromCacheOrDownload] LoadFromCacheOrDownload Parse Failed {0}", url);
    return nullptr;
  }
  if (uri.Scheme() != "file") {
    const std::string file = GetCacheFile(url);
    if (!fs::exists(file)) {
      const Request request = engine::WebRequest::Send({.url = url});
      // Save still has to read the body after this function returns.
      disposable = false;
      Coroutines::Run(Save(url, request));
      return request;
    }
    // From here on, a cached copy is handled like any local file.
    url = "file://" + file;
  }
  // Cached bundles are recognized too, as GetCacheFile keeps the extension.
  if (DiskCache && url.ends_with(".assetbundle")) return engine::bundle_cache::Load(url, "1");
  return engine::WebRequest::Send({.url = url});
}

void Cache::SaveToCache(const std::string& url, engine::BytesView bytes) {
  // A failed write must not end the routine that saves the download: the caller already has its
  // data.
  try {
    engine::WriteFile(GetCacheFile(url), bytes);
    Debug::Log("[CoreCache::SaveToCache] Cached asset: {0}->{1}", url, GetCacheFile(url));
  } catch (const std::exception& error) {
    engine::log::Warning("Cannot cache a download: {}", error.what());
  }
}

void Cache::Precache(const std::string& url) {
  // The returned request can be dropped, since a running Save holds its own reference.
  if (CanUseCache()) LoadFromCacheOrDownload(url);
}

Coroutines::RoutineHandle Cache::Precache(const std::string& url, const Action<std::string>& callback) {
  return Coroutines::Run(DoPreCache(url, callback));
}

}  // namespace Hux
