#pragma once

#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Class.h"
#include "engine/render/Shader.h"

struct ShaderReplaceConfig {
  std::string originalShaderName;
  engine::Held<engine::Shader> replacement;

  static void describe(auto& type) {
    type.field("originalShaderName", &ShaderReplaceConfig::originalShaderName);
    type.field("replacement", &ShaderReplaceConfig::replacement);
  }
};

// How models are shown among widgets.
class SidebarConfig : public engine::Asset {
 public:
  std::vector<ShaderReplaceConfig> shaderReplacements;

  static const SidebarConfig* Instance();                                    // null when its file is missing
  engine::Shader* GetReplacementShader(const engine::Shader& shader) const;  // null when there is none
  bool IsReplacementShader(const engine::Shader& shader) const;

  static void describe(auto& type) { type.field("shaderReplacements", &SidebarConfig::shaderReplacements); }
};
