#pragma once

#include <memory>
#include <string>

#include "client/army/rallies/RallySummaryStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct RallySummaryDetailsProperties : ReactiveViewLayer::GameObjectProperties {
  RallySummaryMode mode{};
  std::shared_ptr<WorldShared::EntityData> entity;  // the entity that has the group
  bool showBaseAsDefeated = false;                  // true if the other side has won
};

// Shows one side of the rally that the player fights in: its armies or, if the player switches to it, the base that
// they defend. Requires "continentContext" in the view context.
class RallySummaryDetailsView : public ReactiveViewLayer::View<RallySummaryDetailsProperties> {
 public:
  static ReactiveViewLayer::ElementPtr Element(std::string id, std::shared_ptr<WorldShared::EntityData> entity,
                                               RallySummaryMode mode, bool showBaseAsDefeated);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  bool ShowsBase() const;
  bool IsAttacker() const;
  void AddHeader(ReactiveViewLayer::ViewElement& root);
  void AddBase(ReactiveViewLayer::ViewElement& root);
  std::string GetTitle() const;
  std::string GetSubtitle() const;  // why the commanders got health back
  void OnModeToggled(bool isBase);

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::FromStore<RallySummaryStore> rally{this};
};
