#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Class.h"

namespace WylApp {

// Shaders, with the keywords that a family of scenes draws with: so they can be compiled before they are first seen.
struct ShaderVariantCollection : engine::Asset {
  struct Variant {
    std::string shader;
    std::vector<std::string> keywords;

    static void describe(auto& type) {
      type.field("shader", &Variant::shader).main();
      Fields<&Variant::keywords>(type);
    }
  };
  std::vector<Variant> variants;

  bool WarmUp() const;  // false, and the log says why, when one does not compile

  static void describe(auto& type) { Fields<&ShaderVariantCollection::variants>(type); }
};

}  // namespace WylApp
