#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/rules/world/EntityData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct GroupWidgetProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> groupEntity;  // the entity that has the group
};

// The participants of a rally, or the defenders of a base or site, with their current health:
//
//   root->Add(GroupWidgetView::Element("GroupView", leader));
//
// Players are shown two per line, along with free and locked slots; computer-controlled armies three per line, with
// scrolling. A tap on a participant leads to their battle. Requires "continentContext" in the view context.
class GroupWidgetView : public ReactiveViewLayer::View<GroupWidgetProperties> {
 public:
  static ReactiveViewLayer::ElementPtr Element(std::string id, std::shared_ptr<WorldShared::EntityData> groupEntity);

  GroupWidgetView();
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  using Entities = std::vector<std::shared_ptr<WorldShared::EntityData>>;

  static constexpr int kStatusCardWidth = 192, kStatusCardHeight = 130;
  static constexpr int kNPCRallyStatusCardWidth = 120, kNPCRallyStatusCardHeight = 120, kNPCRallyStatusCardsPerRow = 3;

  Entities FindArmies() const;  // the participants' armies in order; null until loaded
  void AddSlots(ReactiveViewLayer::ViewElement& root);
  void AddNPCs(ReactiveViewLayer::ViewElement& root);
  void OnEntitiesChanged();
  void OncePerSecond();
  void OnParticipantTapped(const std::string& eid);

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  Entities armies_;          // armies at the last rendering
  int secondsPerUpdate = 0;  // seconds until the armies' health is requested again
};
