/*
 * Finds expansion files on external storage and mounts the main one through ZipDriver, ahead of
 * the archives it already has. Mount starts DoMount, which works out the folder, checks the free
 * space, requests a missing file and looks for it again before it adds the archive. Each way out
 * passes one result to the callback.
 */
#include "client/assets/vfs/Obb.h"

#include <filesystem>

#include "client/assets/download/DriveInfo.h"
#include "client/assets/vfs/ZipDriver.h"
#include "client/core/runtime/DeviceBridge.h"
#include "engine/core/Format.h"

namespace Hux::FileSystem {
namespace {

// The version code is part of the name, as in "main.7.a.game.obb" for version 7 of a.game, so a
// file for another version counts as missing.
std::optional<std::string> ExpansionFile(std::string_view kind, const std::optional<std::string>& directory) {
  if (!directory) return {};
  DeviceBridge& device = DeviceBridge::Instance();
  std::string path =
      engine::Format("{0}/{1}.{2}.{3}.obb", *directory, kind, device.GetVersionCode(), device.GetPackageName());
  // With an error code, a path that can't be examined counts as no file instead of throwing.
  std::error_code error;
  return std::filesystem::is_regular_file(path, error) ? std::optional(std::move(path)) : std::nullopt;
}

engine::Routine DoMount(std::int64_t sizeInBytes, std::int64_t extractSizeInBytes, Action<Error> callback) {
  const auto directory = Obb::GetExpansionFilePath();
  if (!directory) co_return callback(Error::PathFailed);
  if (!Obb::GetMainOBBPath(directory)) {
    const std::int64_t space = DriveInfo::GetAvailableSpaceInBytes(*directory);
    // For sizes of 100 and 30, a free space of 130 is refused and 131 accepted.
    if (space <= sizeInBytes + extractSizeInBytes) co_return callback(Error::NoSpace);
    Obb::FetchOBB();
    co_await engine::Seconds(1);
  }
  // A download may have used up space since the first check. If the file was already there, this
  // is the only check.
  if (DriveInfo::GetAvailableSpaceInBytes(*directory) < extractSizeInBytes) co_return callback(Error::NoSpace);
  const auto main = Obb::GetMainOBBPath(directory);
  if (!main) co_return callback(Error::DataDownloadFailed);
  Manager::Instance().GetDriver<ZipDriver>()->AddSearchPath(*main, "", SearchOrder::First);
  callback(Error::None);
}

}  // namespace

Coroutines::RoutineHandle Obb::Mount(std::int64_t sizeInBytes, std::int64_t extractSizeInBytes,
                                     Action<Error> callback) {
  return Coroutines::Run(DoMount(sizeInBytes, extractSizeInBytes, std::move(callback)));
}

std::optional<std::string> Obb::GetExpansionFilePath() {
  DeviceBridge& device = DeviceBridge::Instance();
  if (device.GetExternalStorageState() != Environment_MEDIA_MOUNTED) return {};
  return engine::Format("{0}/{1}/{2}", device.GetExternalStorageDirectory(), "Android/obb", device.GetPackageName());
}

std::optional<std::string> Obb::GetMainOBBPath(const std::optional<std::string>& directory) {
  return ExpansionFile("main", directory);
}
std::optional<std::string> Obb::GetPatchOBBPath(const std::optional<std::string>& directory) {
  return ExpansionFile("patch", directory);
}

void Obb::FetchOBB() { DeviceBridge::Instance().FetchExpansionFiles(); }

}  // namespace Hux::FileSystem
