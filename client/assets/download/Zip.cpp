#include "client/assets/download/Zip.h"

#include <cstdlib>
#include <map>

#include "client/assets/download/EntryCopy.h"
#include "client/core/data/Hash.h"
#include "client/core/runtime/Debug.h"
#include "engine/core/PathInside.h"
#include "engine/platform/Directories.h"

namespace Hux {
namespace {

namespace fs = std::filesystem;
using engine::ZipArchive;

std::shared_ptr<const ZipArchive> GetZipFile(const std::string& path) {
  static std::map<std::string, std::shared_ptr<const ZipArchive>> _zipFiles;  // archives stay open
  // A reference into the map, so the assignment below also fills the cache. After a failure the
  // slot stays null, and the next call for this path tries to open the archive again.
  std::shared_ptr<const ZipArchive>& archive = _zipFiles[path];
  if (archive) return archive;
  try {
    archive = std::make_shared<ZipArchive>(path);
  } catch (const std::exception& error) {
    Debug::Log("[CoreZip] Failed to create zip file ", error.what());
  }
  return archive;
}

EntryCopy MakeEntryCopy(const Zip::ZipInfo& info) {
  return {info.file, *info.entry, Zip::GetOutFilename(info), info.entry->crc};
}

// Takes its arguments by value because a coroutine can outlive the caller's variables. The
// callback gets either an error and no URL, or an empty error and a URL.
engine::Routine _Extract(std::string url, Zip::OnExtracted callback) {
  const auto info = Zip::_GetInfo(url);
  if (!info) co_return callback("invalid zip entry", "");
  if (info->IsPlainFile()) co_return callback("", info->PlainFileUrl());
  EntryCopy copy = MakeEntryCopy(*info);
  std::string errorMessage;
  for (bool isNeeded = copy.IsNeeded(); isNeeded;) {
    try {
      isNeeded = copy.Step();
    } catch (const std::exception& error) {
      // Exceptions end up in the callback's message here, whereas ExtractSync lets them through to
      // its caller.
      errorMessage = error.what();
      break;
    }
    // Waits only if work remains, so the callback runs in the same frame as the last step, and at
    // once if no copy is needed.
    if (isNeeded) co_await engine::NextFrame();
  }
  callback(errorMessage, errorMessage.empty() ? "file://" + Zip::GetOutFilename(*info) : "");
}

}  // namespace

Coroutines::RoutineHandle Zip::Extract(const std::string& url, const OnExtracted& callback) {
  return Coroutines::Run(_Extract(url, callback));
}

bool Zip::ExtractSync(const std::string& url, std::string& cacheUrl) {
  cacheUrl.clear();
  const auto info = _GetInfo(url);
  if (!info) {
    Debug::LogError("Invalid Entry: {0}", url);
    return false;
  }
  if (info->IsPlainFile()) {
    cacheUrl = info->PlainFileUrl();
    return true;
  }
  EntryCopy copy = MakeEntryCopy(*info);
  if (copy.IsNeeded()) {
    while (copy.Step()) continue;
  }
  cacheUrl = "file://" + GetOutFilename(*info);
  return true;
}

std::int64_t Zip::GeUncompressedFileOffset(const std::string& url, std::string& archivePath) {
  const auto info = _GetInfo(url);
  // Only a file in a folder or an entry stored without compression has its bytes readable in
  // place.
  if (!info || (!info->IsPlainFile() && !info->entry->isStored)) return -1;
  archivePath = info->filename;
  return 0;  // callers only check whether it is negative
}

std::unique_ptr<Zip::ZipInfo> Zip::_GetInfo(const std::string& url) {
  std::string_view rest = url;
  for (const std::string_view prefix : {kJarPrefix, kFilePrefix}) {
    if (!rest.starts_with(prefix)) return nullptr;
    rest.remove_prefix(prefix.size());
  }
  const std::size_t mark = rest.find('!');
  // Exactly one "!" is allowed, as a second would leave it unclear where the package's path ends.
  if (mark == std::string_view::npos || rest.find('!', mark + 1) != std::string_view::npos) return nullptr;
  auto info = std::make_unique<ZipInfo>();
  info->filename = rest.substr(0, mark);
  info->entryname = rest.substr(mark + 1);
  if (info->entryname.starts_with('/')) info->entryname.erase(0, 1);
  // For a folder, `file` and `entry` stay null, which is what IsPlainFile tests. Callers must
  // check it before they use `entry`.
  if (fs::is_directory(info->filename)) {
    const auto path = engine::PathInside(info->filename, info->entryname);
    return path && fs::is_regular_file(*path) ? std::move(info) : nullptr;
  }
  info->file = GetZipFile(info->filename);
  info->entry = info->file ? info->file->Find(info->entryname) : nullptr;
  return info->entry ? std::move(info) : nullptr;
}

std::string Zip::GetOutFilename(const ZipInfo& info) {
  const std::string& entry = info.entryname;
  const std::size_t slash = entry.rfind('/');
  const std::string folder = slash == std::string::npos ? "" : entry.substr(0, slash);
  // The package's path and the entry's folder go into the hash, so that files of the same name
  // from different places get different copies.
  const std::int64_t hash = Hash::StringHash(info.filename + folder);
  // If the hash of package and folder were -5, "assets/a.txt" would become "zip_cache/100a.txt": 5
  // + 95, then the name. Without a slash, npos + 1 wraps to 0 and the whole entry name is used.
  return engine::directories::Persistent() + "/zip_cache/" + std::to_string(std::abs(hash) + 95) +
         entry.substr(slash + 1);
}

}  // namespace Hux
