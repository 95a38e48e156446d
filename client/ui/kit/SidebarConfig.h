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

// How the column of armies is laid out, and how models are shown among widgets.
class SidebarConfig : public engine::Asset {
 public:
  struct ModelConfig {  // placement of a map model among widgets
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

  struct BaseIndicator {  // the button that points to a target outside the screen
    // The ellipse around the center of the screen on which the button moves. Radii are fractions of the screen size.
    float kMajorRadiusModifier = 0.4f, kMinorRadiusModifer = 0.35f;
    float kMinorHeightOffset = 0.05f;      // raises the center, as a fraction of the screen height
    float kMinTimeBetweenDistUpdates = 1;  // in seconds

    static void describe(auto& type) {
      Fields<&BaseIndicator::kMajorRadiusModifier, &BaseIndicator::kMinorRadiusModifer,
             &BaseIndicator::kMinorHeightOffset, &BaseIndicator::kMinTimeBetweenDistUpdates>(type);
    }
  };

  // The column of armies, relative to the middle of the right screen edge.
  float HorizontalPadding = 0, VerticalOffset = 0;
  float ButtonSize = 0, ButtonVerticalSpacing = 0;
  float BattleDetailsOffset = 0;  // how far the button for all battles is above the first army
  float StencilQuadSize = 75;
  float MarchBuilderTargetViewScale = 4;  // scale of a march's target
  float LogTargetViewScale = 2;           // scale of harvested objects in the player's log
  ModelConfig npcModel, baseModel, harvestableModel, rallyHarvestableModel, encampModel;
  std::vector<ObjectModelOverrideConfig> objectModelOverrides;
  std::vector<ShaderReplaceConfig> shaderReplacements;
  BaseIndicator baseIndicator;
  std::vector<std::string> tagsToHide;  // tags of building parts that are hidden on cards, as in the build menu

  static const SidebarConfig* Instance();                                    // null if its file is missing
  engine::Shader* GetReplacementShader(const engine::Shader& shader) const;  // null if there is none
  bool IsReplacementShader(const engine::Shader& shader) const;
  // Returns the override for the template with this name; `defaultConfig` if there is none.
  const ModelConfig& GetModelConfig(std::string_view prefabName, const ModelConfig& defaultConfig) const;

  static void describe(auto& type) {
    Fields<&SidebarConfig::HorizontalPadding, &SidebarConfig::VerticalOffset, &SidebarConfig::ButtonSize,
           &SidebarConfig::ButtonVerticalSpacing, &SidebarConfig::BattleDetailsOffset, &SidebarConfig::StencilQuadSize,
           &SidebarConfig::MarchBuilderTargetViewScale, &SidebarConfig::LogTargetViewScale, &SidebarConfig::npcModel,
           &SidebarConfig::baseModel, &SidebarConfig::harvestableModel, &SidebarConfig::rallyHarvestableModel,
           &SidebarConfig::encampModel, &SidebarConfig::objectModelOverrides, &SidebarConfig::shaderReplacements,
           &SidebarConfig::baseIndicator, &SidebarConfig::tagsToHide>(type);
  }
};
