#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>

#include "client/ui/view/CallbackTimer.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct BaseViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> data;
};

// A base on the map, of a player or the computer: its model, level, shield, damage and defenders.
class BaseViewComponent : public ReactiveViewLayer::View<BaseViewProperties> {
 public:
  enum class BaseHealthState { Healthy, Damaged, Zeroed };

  // Overrides for developers, which apply to the bases of all players.
  static inline bool DebugShowShields = false, DebugShowMaxReinforcements = false;
  static inline std::optional<BaseHealthState> DebugHealthState;

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;
  void ComponentWillUpdate(const BaseViewProperties& newProps) override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

  static BaseHealthState GetState(const ClientContinentContext& context, WorldShared::EntityData& base);
  static int GetNPCBaseVisualState(const WorldShared::EntityData& base);  // which part of the base's model is visible

 private:
  bool IsShieldShown() const;
  ReactiveViewLayer::ElementPtr RenderShield();
  void UpdateFromProps();
  void ShowBaseHealthVFX(BaseHealthState newState);
  void EndBaseHealthVFX();
  std::string VFXId(int index) const { return props->data->eid + std::to_string(index); }
  engine::Vector3 WorldPosition() const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<engine::SceneObject> baseGO{this, "Model"};
  ReactiveViewLayer::Child<engine::SceneObject> levelGO{this, "LevelModel"};
  ReactiveViewLayer::Child<engine::SceneObject> baseHealthVFXLocator{this, "BaseHealthVFX_loc"};
  BaseHealthState state_ = BaseHealthState::Healthy;
  std::span<const char* const> vfxDict;  // the effects, by state
  int vfxCount = 0;                      // number of visible effects
  ReactiveViewLayer::CallbackTimer callbackTimer;
};
