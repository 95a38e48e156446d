/*
 * Looks up display settings by name in the lists of the SidebarConfig asset. Shaders are matched
 * by name rather than by object, so another instance with the same name counts as the same shader.
 */
#include "client/ui/kit/SidebarConfig.h"

#include <algorithm>

#include "client/assets/Settings.h"
#include "engine/core/Find.h"

REGISTER_CLASS(ShaderReplaceConfig, engine::NoBase);
REGISTER_CLASS(SidebarConfig, engine::Asset);

const SidebarConfig* SidebarConfig::Instance() { return Settings::Find<SidebarConfig>(); }

engine::Shader* SidebarConfig::GetReplacementShader(const engine::Shader& shader) const {
  const auto* found = engine::Find(shaderReplacements, shader.Name(), &ShaderReplaceConfig::originalShaderName);
  // Also null if the entry exists but has no replacement set.
  return found ? found->replacement.Get() : nullptr;
}

bool SidebarConfig::IsReplacementShader(const engine::Shader& shader) const {
  return std::ranges::any_of(shaderReplacements, [&](const ShaderReplaceConfig& each) {
    return each.replacement && each.replacement->Name() == shader.Name();
  });
}

const SidebarConfig::ModelConfig& SidebarConfig::GetModelConfig(std::string_view prefabName,
                                                                const ModelConfig& defaultConfig) const {
  const auto* modelOverride = engine::Find(objectModelOverrides, prefabName, &ObjectModelOverrideConfig::prefabName);
  // Returns a reference to one of the two, so `defaultConfig` must outlive the use of the result.
  return modelOverride ? modelOverride->config : defaultConfig;
}
