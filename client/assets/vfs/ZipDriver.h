#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/assets/vfs/Driver.h"

namespace engine {
class ZipArchive;
}

namespace Hux::FileSystem {

// Files in archives, in any letter case: the package that the game came in, and those that were added since.
class ZipDriver : public Driver {
 public:
  ZipDriver();
  explicit ZipDriver(const std::string& dataPath);  // of the package; a folder is none

  std::string Name() const override { return "zip"; }
  bool Exists(const std::string& filename, std::string& url, FindOptions options) override;
  // `prefix` goes before each name that is looked for in that archive. What is no archive is left out.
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
