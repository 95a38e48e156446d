#pragma once

#include "client/assets/vfs/Driver.h"

namespace Hux::FileSystem {

// Takes every web address for a file that is there.
class HttpDriver : public Driver {
 public:
  std::string Name() const override { return "http"; }
  bool Exists(const std::string& filename, std::string& url, FindOptions options) override;
};

}  // namespace Hux::FileSystem
