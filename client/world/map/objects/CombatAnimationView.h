#pragma once

#include <memory>
#include <string>

#include "client/army/map/CommanderPathFollower.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct CombatAnimationProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entityData;
};

// The commander of an army that fights, on the hex of the fight.
class CombatAnimationView : public ReactiveViewLayer::View<CombatAnimationProperties> {
 public:
  static ReactiveViewLayer::ElementPtr Element(std::shared_ptr<WorldShared::EntityData> entity);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

  // Returns an empty string if the commander has no model for marches.
  static std::string GetPrefabName(const WorldShared::EntityData& entity);

 private:
  void OnPlayerCommander(engine::SceneObject* commander);
  void UpdateFromProps();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<engine::SceneObject> commanderGO{this, "PlayerCommander",
                                                            &CombatAnimationView::OnPlayerCommander};
  engine::Ref<CommanderPathFollower> pathFollower;
};
