#pragma once

#include <memory>

#include "client/rules/world/EntityData.h"
#include "client/ui/view/ViewComponent.h"

struct OverviewSacredSiteProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entityData;
};

// A sacred site on the picture of the whole continent: its number or its holder, what becomes of it, and what it gives.
class OverviewSacredSitePipOverlay : public ReactiveViewLayer::View<OverviewSacredSiteProperties> {
 public:
  struct Status {
    const char* icon;  // its sprite; null: none
    const char* text;  // the id of a text; null: the time that is left
  };
  static Status StatusOf(const WorldShared::EntityData& site);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using Part = ReactiveViewLayer::Child<engine::SceneObject>;

  Part rewardsGrid{this, "RewardsGrid"}, seasonGrid{this, "SeasonGrid"}, ssGrid{this, "SSGrid"};
  // Where there is nothing of that kind.
  Part rewardsGridPlaceholder{this, "RewardsGridPlaceholder"}, seasonGridPlaceholder{this, "SeasonGridPlaceholder"},
      shelvesPlaceholder{this, "ShelvesPlaceholder"};
};
