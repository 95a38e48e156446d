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
    Fields<&ShaderReplaceConfig::originalShaderName, &ShaderReplaceConfig::replacement>(type);
  }
};

// How models are shown among widgets.
class SidebarConfig : public engine::Asset {
 public:
  struct ModelConfig {  // how a model of the map stands there
    float pitch = 0, yaw = 0;
    engine::Vector3 offset{0}, scale{1};

    static void describe(auto& type) {
      Fields<&ModelConfig::pitch, &ModelConfig::yaw, &ModelConfig::offset, &ModelConfig::scale>(type);
    }
  };
  struct ObjectModelOverrideConfig {
    std::string prefabName;
    ModelConfig config;

    static void describe(auto& type) {
      Fields<&ObjectModelOverrideConfig::prefabName, &ObjectModelOverrideConfig::config>(type);
    }
  };

  struct BaseIndicator {  // the button that points to what is out of sight
    // The ellipse around the middle of the screen on which it goes, as shares of the screen's width and height
    float kMajorRadiusModifier = 0, kMinorRadiusModifer = 0;
    float kMinorHeightOffset = 0;          // its middle is that much higher
    float kMinTimeBetweenDistUpdates = 0;  // in seconds

    static void describe(auto& type) {
      Fields<&BaseIndicator::kMajorRadiusModifier, &BaseIndicator::kMinorRadiusModifer,
             &BaseIndicator::kMinorHeightOffset, &BaseIndicator::kMinTimeBetweenDistUpdates>(type);
    }
  };

  // The column of armies, from the right edge and the middle of the screen on.
  float HorizontalPadding = 0, VerticalOffset = 0;
  float ButtonSize = 0, ButtonVerticalSpacing = 0;
  float BattleDetailsOffset = 0;  // of the way to all battles, from the first army on
  float StencilQuadSize = 75;
  float MarchBuilderTargetViewScale = 2.5f;  // of the target of a march
  float LogTargetViewScale = 1.4f;           // of what was harvested, in the player's log
  ModelConfig npcModel, baseModel, harvestableModel, rallyHarvestableModel, encampModel;
  std::vector<ObjectModelOverrideConfig> objectModelOverrides;
  std::vector<ShaderReplaceConfig> shaderReplacements;
  BaseIndicator baseIndicator;
  std::vector<std::string> tagsToHide;  // the parts of a building that are only for the home base

  static const SidebarConfig* Instance();                                    // null when its file is missing
  engine::Shader* GetReplacementShader(const engine::Shader& shader) const;  // null when there is none
  bool IsReplacementShader(const engine::Shader& shader) const;
  // Of the template of that name, unless it is like all of its kind.
  const ModelConfig& GetModelConfig(std::string_view prefabName, const ModelConfig& usual) const;

  static void describe(auto& type) {
    Fields<&SidebarConfig::HorizontalPadding, &SidebarConfig::VerticalOffset, &SidebarConfig::ButtonSize,
           &SidebarConfig::ButtonVerticalSpacing,
           &SidebarConfig::BattleDetailsOffset, &SidebarConfig::StencilQuadSize,
           &SidebarConfig::MarchBuilderTargetViewScale, &SidebarConfig::npcModel, &SidebarConfig::baseModel,
           &SidebarConfig::harvestableModel, &SidebarConfig::rallyHarvestableModel, &SidebarConfig::encampModel,
           &SidebarConfig::objectModelOverrides, &SidebarConfig::shaderReplacements,
           &SidebarConfig::baseIndicator, &SidebarConfig::tagsToHide>(type);
  }
};
