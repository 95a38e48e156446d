#pragma once

#include <memory>
#include <string>

#include "client/army/rallies/RallySummaryStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "toolkit/controls/ProgressBar.h"

struct GroupParticipantProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entity;  // the participant's army; null if there is none or it isn't known
  WorldShared::ParticipantState participantState = WorldShared::ParticipantState::Ready;
};

struct GroupParticipantStatusProperties : GroupParticipantProperties {
  bool isSlotAvailable = true;  // false if only a higher alliance level unlocks the slot
  int slotIndex = 0;
};

// A slot in a rally or among the defenders of a base, with its participant. After the rally it shows how much health
// the participant gets back. Requires "continentContext" in the view context.
class GroupParticipantStatusView : public ReactiveViewLayer::View<GroupParticipantStatusProperties> {
 public:
  static ReactiveViewLayer::ElementPtr CreateElement(std::string id, Properties props);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { MaybeAnimate(); }
  void ComponentDidUpdate() override { MaybeAnimate(); }

 private:
  const WorldShared::RallyHealthBackInfo* FindHealthBack() const;  // null if there is none
  void MaybeAnimate();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::FromStore<RallySummaryStore> rally{this};
  ReactiveViewLayer::Child<toolkit::ProgressBar> healthBar{this, "Health"}, healthBackBar{this, "HealthBack"};
  bool m_animationStarted = false;  // if true, Render leaves the bars to the animation
};

// A small picture of a computer-controlled army that holds an outpost.
struct GroupParticipantNPCStatusView {
  static ReactiveViewLayer::ElementPtr CreateElement(const ClientContinentContext& context, std::string id,
                                                     GroupParticipantProperties props);
};

// An army as a row, with the name of its commander and its power.
struct GroupParticipantListEntryView {
  static ReactiveViewLayer::ElementPtr CreateElement(const ClientContinentContext& context, std::string id,
                                                     GroupParticipantProperties props);
};
