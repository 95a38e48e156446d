#pragma once

#include <cstdint>
#include <string>

#include "client/army/commanders/CommanderWidget.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/ObjectData.h"
#include "client/ui/view/ViewComponent.h"

class ClientContinentContext;

// Whom a card of the details window shows, as he is when it is described.
struct CommanderDisplayInfo : ReactiveViewLayer::GameObjectProperties {
  std::string Title, Subtitle;  // what he does, and whose he is
  std::string CommanderId;      // empty: nobody defends the place
  std::int32_t Level = 0;
  std::int32_t Power = 0;  // of his army
  float Health = 1;
  WorldShared::ParticipantState State = WorldShared::ParticipantState::Ready;
  Hux::Action<> OnHeaderClicked;
};

// Who leads an army, or defends a base.
struct EntityCommanderDisplayInfo : CommanderDisplayInfo {
  EntityCommanderDisplayInfo(const ClientContinentContext& context, WorldShared::EntityData& entity, std::string title,
                             WorldShared::ParticipantState state = WorldShared::ParticipantState::Ready);
};

// Who holds a camp.
struct AttackableCommanderDisplayInfo : CommanderDisplayInfo {
  AttackableCommanderDisplayInfo(const WorldShared::ObjectData& attackable, std::string action);
};

// His picture, with a mark when he is out of the fight.
class DetailsCommanderWidgetView : public ReactiveViewLayer::View<CommanderDisplayInfo> {
 public:
  static constexpr const char* kCommanderWidgetPrefabPath = "UI/SharedComponents/CommanderWidget";
  static constexpr const char* kDefeatedPrefabPath = "UI/SharedComponents/WorldDetails/DefeatedIcon";

  static ReactiveViewLayer::ElementPtr CreateElement(const CommanderDisplayInfo& info);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void UpdateFromProps();
};
