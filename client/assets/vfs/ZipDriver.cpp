/*
 * Finds files in a list of zip archives, where the first archive with a match wins, and returns a
 * jar URL that names both archive and entry. If the package data is an .apk, the driver starts
 * with the package's own archives.
 */
#include "client/assets/vfs/ZipDriver.h"

#include <exception>
#include <filesystem>

#include "engine/assets/ZipArchive.h"
#include "engine/core/Format.h"
#include "engine/platform/Directories.h"

namespace Hux::FileSystem {

ZipDriver::ZipDriver() : ZipDriver(engine::directories::PackageData()) {}

ZipDriver::ZipDriver(const std::string& dataPath) {
  if (!dataPath.ends_with(".apk")) return;
  const std::string folder = dataPath.substr(0, dataPath.rfind('/'));
  AddSearchPath(folder + "/base.apk", "assets/", SearchOrder::First);
  // Added second but at the front, so it is searched before base.apk.
  AddSearchPath(folder + "/split_global.apk", "assets/", SearchOrder::First);
}

void ZipDriver::AddSearchPath(const std::string& path, const std::string& prefix, SearchOrder order) {
  try {
    // Opened before the insertion, so a failure leaves the list as it was.
    ZipInfo info{std::make_shared<engine::ZipArchive>(path), path, prefix};
    _files.insert(order == SearchOrder::First ? _files.begin() : _files.end(), std::move(info));
  } catch (const std::exception&) {
    // Ignored, because not every device has every archive.
  }
}

bool ZipDriver::Exists(const std::string& filename, std::string& url, FindOptions /*options*/) {
  url.clear();
  for (const ZipInfo& info : _files) {
    // Case is ignored whatever the options say, and the URL keeps the requested spelling.
    if (!info.file->FindInAnyCase(info.prefix + filename)) continue;
    url = engine::Format("jar:file://{0}!/{1}{2}", info.path, info.prefix, filename);
    return true;
  }
  return false;
}

}  // namespace Hux::FileSystem
