#pragma once

#include <string>
#include <vector>

#include "client/assets/vfs/Driver.h"

namespace Hux::FileSystem {

// Plain files: by their whole path, or below the search paths. Never below the folder that the game was started from,
// where anything may lie.
class FileDriver : public Driver {
 public:
  std::string Name() const override { return "file"; }
  bool Exists(const std::string& filename, std::string& url, FindOptions options) override;
  void AddSearchPath(const std::string& path, SearchOrder order);  // a folder

 private:
  std::vector<std::string> _paths;
};

}  // namespace Hux::FileSystem
