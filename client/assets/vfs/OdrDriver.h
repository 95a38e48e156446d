#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/assets/vfs/Driver.h"

namespace Hux::FileSystem {

// Files of on-demand content. The on-demand resource manager provides their URLs, and also loads the bundles among
// them.
class OdrDriver : public Driver {
 public:
  static constexpr std::string_view ODR_SCHEMA = "odr://";
  static bool IsOdrSchema(std::string_view url) { return url.starts_with(ODR_SCHEMA); }

  std::string Name() const override { return "odr"; }
  bool Remote() const override { return true; }
  bool Exists(const std::string& filename, std::string& url, FindOptions options) override;

  void AddTags(const std::vector<std::string>& tags);  // ignores tags that it already has
  std::vector<std::string> GetTags() const { return _tags; }

 private:
  std::vector<std::string> _tags;
};

}  // namespace Hux::FileSystem
