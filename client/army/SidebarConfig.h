#pragma once

#include <string>
#include <string_view>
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
  struct ModelConfig {  // how a model of the map stands there
    float pitch = 0, yaw = 0;
    engine::Vector3 offset{0}, scale{1};

    static void describe(auto& type) {
      type.field("pitch", &ModelConfig::pitch);
      type.field("yaw", &ModelConfig::yaw);
      type.field("offset", &ModelConfig::offset);
      type.field("scale", &ModelConfig::scale);
    }
  };
  struct ObjectModelOverrideConfig {
    std::string prefabName;
    ModelConfig config;

    static void describe(auto& type) {
      type.field("prefabName", &ObjectModelOverrideConfig::prefabName);
      type.field("config", &ObjectModelOverrideConfig::config);
    }
  };

  // The column of armies, from the right edge and the middle of the screen on.
  float HorizontalPadding = 0, VerticalOffset = 0;
  float ButtonSize = 0, ButtonVerticalSpacing = 0;
  float StencilQuadSize = 75;
  float MarchBuilderTargetViewScale = 2.5f;  // of the target of a march
  float LogTargetViewScale = 1.4f;        // of what was harvested, in the player's log
  ModelConfig npcModel, baseModel, harvestableModel, rallyHarvestableModel, encampModel;
  std::vector<ObjectModelOverrideConfig> objectModelOverrides;
  std::vector<ShaderReplaceConfig> shaderReplacements;
  std::vector<std::string> tagsToHide;  // the parts of a building that are only for the home base

  static const SidebarConfig* Instance();                                    // null when its file is missing
  engine::Shader* GetReplacementShader(const engine::Shader& shader) const;  // null when there is none
  bool IsReplacementShader(const engine::Shader& shader) const;
  // Of the template of that name, unless it is like all of its kind.
  const ModelConfig& GetModelConfig(std::string_view prefabName, const ModelConfig& usual) const;

  static void describe(auto& type) {
    type.field("HorizontalPadding", &SidebarConfig::HorizontalPadding);
    type.field("VerticalOffset", &SidebarConfig::VerticalOffset);
    type.field("ButtonSize", &SidebarConfig::ButtonSize);
    type.field("ButtonVerticalSpacing", &SidebarConfig::ButtonVerticalSpacing);
    type.field("StencilQuadSize", &SidebarConfig::StencilQuadSize);
    type.field("MarchBuilderTargetViewScale", &SidebarConfig::MarchBuilderTargetViewScale);
    type.field("npcModel", &SidebarConfig::npcModel);
    type.field("baseModel", &SidebarConfig::baseModel);
    type.field("harvestableModel", &SidebarConfig::harvestableModel);
    type.field("rallyHarvestableModel", &SidebarConfig::rallyHarvestableModel);
    type.field("encampModel", &SidebarConfig::encampModel);
    type.field("objectModelOverrides", &SidebarConfig::objectModelOverrides);
    type.field("shaderReplacements", &SidebarConfig::shaderReplacements);
    type.field("tagsToHide", &SidebarConfig::tagsToHide);
  }
};
