#pragma once

#include <memory>

#include "client/rules/world/EntityData.h"
#include "client/ui/view/ViewComponent.h"

struct OverviewSacredSiteProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entityData;
};

// A sacred site on the overview picture of the continent: its number or owner, its state and its rewards.
class OverviewSacredSitePipOverlay : public ReactiveViewLayer::View<OverviewSacredSiteProperties> {
 public:
  struct Status {
    const char* icon;  // sprite name; null: none
    const char* text;  // localization id; null: the remaining time
  };
  static Status StatusOf(const WorldShared::EntityData& site);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using Part = ReactiveViewLayer::Child<engine::SceneObject>;

  Part rewardsGrid{this, "RewardsGrid"}, seasonGrid{this, "SeasonGrid"}, ssGrid{this, "SSGrid"};
  // Shown instead of rewards if there are none.
  Part rewardsGridPlaceholder{this, "RewardsGridPlaceholder"}, seasonGridPlaceholder{this, "SeasonGridPlaceholder"},
      shelvesPlaceholder{this, "ShelvesPlaceholder"};
};
