#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/rules/world/EntityData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct GroupWidgetProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> groupEntity;  // whose group it is
};

// Who takes part in a rally, or defends a base or site, and how they are while they fight:
//
//   root->Add(GroupWidgetView::Element("GroupView", leader));
//
// Players have two places in each line, with those that are still free or locked; the computer's armies three, and
// scroll. A tap leads to the battle that one is in. The tree needs "continentContext".
class GroupWidgetView : public ReactiveViewLayer::View<GroupWidgetProperties> {
 public:
  static ReactiveViewLayer::ElementPtr Element(std::string id, std::shared_ptr<WorldShared::EntityData> groupEntity);

  GroupWidgetView();
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  using Entities = std::vector<std::shared_ptr<WorldShared::EntityData>>;

  static constexpr int kStatusCardWidth = 192, kStatusCardHeight = 130;
  static constexpr int kNPCRallyStatusCardWidth = 130, kNPCRallyStatusCardHeight = 130, kNPCRallyStatusCardsPerRow = 3;

  Entities FindArmies() const;  // of the participants in their order; null where it is still to come
  void AddSlots(ReactiveViewLayer::ViewElement& root);
  void AddNPCs(ReactiveViewLayer::ViewElement& root);
  void OnEntitiesChanged();
  void OncePerSecond();
  void OnParticipantTapped(const std::string& eid);

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  Entities armies_;  // as they were when it was last rendered
  int secondsPerUpdate = 0;  // until it asks again how they are
};
