#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Class.h"
#include "engine/render/Shader.h"

// The shaders that screens choose from: in color, and in grayscale for what is locked.
class StyleGuideConfig : public engine::Asset {
 public:
  engine::Held<engine::Shader> BlendColored, BlendColoredGreyscale;

  static const StyleGuideConfig* Instance();  // null if its file is missing

  static void describe(auto& type) {
    Fields<&StyleGuideConfig::BlendColored, &StyleGuideConfig::BlendColoredGreyscale>(type);
  }
};
