#pragma once

#include <string>
#include <vector>

#include "client/assets/vfs/Driver.h"

namespace Hux::FileSystem {

// Plain files, by absolute path or relative to the search paths. Never relative to the working directory, which may
// contain anything.
class FileDriver : public Driver {
 public:
  std::string Name() const override { return "file"; }
  bool Exists(const std::string& filename, std::string& url, FindOptions options) override;
  void AddSearchPath(const std::string& path, SearchOrder order);  // `path` is a folder

 private:
  std::vector<std::string> _paths;
};

}  // namespace Hux::FileSystem
