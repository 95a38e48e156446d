#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Class.h"

namespace WylApp {

// The shaders and keywords that a family of scenes uses, so that they can be compiled before they are first drawn.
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

  bool WarmUp() const;  // compiles all variants; if one fails, logs an error and returns false

  static void describe(auto& type) { Fields<&ShaderVariantCollection::variants>(type); }
};

}  // namespace WylApp
