#pragma once

#include <string>

#include "client/assets/vfs/Driver.h"

namespace Hux::FileSystem {

// Accepts every web address, without checking whether the file exists.
class HttpDriver : public Driver {
 public:
  std::string Name() const override { return "http"; }
  bool Exists(const std::string& filename, std::string& url, FindOptions options) override;
};

}  // namespace Hux::FileSystem
