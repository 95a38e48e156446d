#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Catalog.h"
#include "engine/core/Json.h"

namespace engine {

// A node of a template, merged from its file and the templates that it uses.
struct TemplateNode {
  struct Key {
    std::string_view name;
    Json value;
    std::string_view from;  // the used template that it comes from; empty for the file itself
  };

  std::string_view name;
  std::vector<Key> keys;  // a component may appear several times: later fields override earlier ones
  std::vector<TemplateNode> kids;

  // `file` must outlive the result. Used templates are looked up in `catalog` first. Throws an error that names its
  // position.
  static TemplateNode Read(const AssetFile& file, const Catalog& catalog);
  // Returns the start of an error message, such as "Body/Sign (from Kit/Label): ".
  static std::string ErrorPrefix(std::string_view path, std::string_view from);
};

// Components are named by their class; all other keys begin with a lower-case letter.
inline bool IsComponentKey(std::string_view key) { return !key.empty() && key[0] >= 'A' && key[0] <= 'Z'; }

}  // namespace engine
