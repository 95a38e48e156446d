#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/assets/vfs/Driver.h"

namespace engine {
class ZipArchive;
}

namespace Hux::FileSystem {

// Files in archives: the application package, and archives that were added later. File names ignore case.
class ZipDriver : public Driver {
 public:
  ZipDriver();
  explicit ZipDriver(const std::string& dataPath);  // path of the application package; ignored if it is a folder

  std::string Name() const override { return "zip"; }
  bool Exists(const std::string& filename, std::string& url, FindOptions options) override;
  // `prefix` is put in front of each name that is looked up in this archive. An invalid archive is ignored.
  void AddSearchPath(const std::string& path, const std::string& prefix, SearchOrder order);

 private:
  struct ZipInfo {
    std::shared_ptr<const engine::ZipArchive> file;
    std::string path;
    std::string prefix;
  };
  std::vector<ZipInfo> _files;
};

}  // namespace Hux::FileSystem
