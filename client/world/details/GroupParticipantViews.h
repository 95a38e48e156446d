#pragma once

#include <memory>
#include <string>

#include "client/army/rallies/RallySummaryStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "toolkit/controls/ProgressBar.h"

struct GroupParticipantProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entity;  // his army; null while it is not known, or where there is none
  WorldShared::ParticipantState participantState = WorldShared::ParticipantState::Ready;
};

struct GroupParticipantStatusProperties : GroupParticipantProperties {
  bool isSlotAvailable = true;  // else a later level of the alliance opens it
  int slotIndex = 0;
};

// A place in a rally, or beside the defenders of a base, and who has taken it. When the rally is over, it shows how
// much of his health he gets back. The tree needs "continentContext".
class GroupParticipantStatusView : public ReactiveViewLayer::View<GroupParticipantStatusProperties> {
 public:
  static ReactiveViewLayer::ElementPtr CreateElement(std::string id, Properties props);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { MaybeAnimate(); }
  void ComponentDidUpdate() override { MaybeAnimate(); }

 private:
  const WorldShared::RallyHealthBackInfo* FindHealthBack() const;  // null: none
  void MaybeAnimate();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::FromStore<RallySummaryStore> rally{this};
  ReactiveViewLayer::Child<toolkit::ProgressBar> healthBar{this, "Health"}, healthBackBar{this, "HealthBack"};
  bool m_animationStarted = false;  // from then on the bars are its own
};

// One of the computer's armies that hold an outpost: a small picture.
struct GroupParticipantNPCStatusView {
  static ReactiveViewLayer::ElementPtr CreateElement(const ClientContinentContext& context, std::string id,
                                                     GroupParticipantProperties props);
};

// The same as a row, with his name and the power of his army.
struct GroupParticipantListEntryView {
  static ReactiveViewLayer::ElementPtr CreateElement(const ClientContinentContext& context, std::string id,
                                                     GroupParticipantProperties props);
};
