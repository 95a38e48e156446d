#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Catalog.h"
#include "engine/core/Json.h"

namespace engine {

// One node of a template and all that describes it, taken together from its file and the templates that it uses.
struct TemplateNode {
  struct Key {
    std::string_view name;
    Json value;
    std::string_view from;  // the used template that says so; empty for the file itself
  };

  std::string_view name;
  std::vector<Key> keys;  // a component may come several times: later fields are set over earlier ones
  std::vector<TemplateNode> kids;

  // The file must outlive it; what it uses is looked for in `home` first. Throws what is wrong, and where.
  static TemplateNode Read(const AssetFile& file, const Catalog& home);
  // "Body/Sign (from Kit/Label): ", for such messages.
  static std::string Place(std::string_view path, std::string_view from);
};

// Components are named by their class; all other keys begin with a small letter.
inline bool IsComponentKey(std::string_view key) { return !key.empty() && key[0] >= 'A' && key[0] <= 'Z'; }

}  // namespace engine
