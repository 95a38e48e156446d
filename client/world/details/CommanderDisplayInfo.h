#pragma once

#include <cstdint>
#include <string>

#include "client/rules/world/EntityData.h"
#include "client/rules/world/ObjectData.h"
#include "client/ui/view/ViewComponent.h"

class ClientContinentContext;

// The commander on a card of the details window, as of the time of rendering.
struct CommanderDisplayInfo : ReactiveViewLayer::GameObjectProperties {
  std::string Title;        // what the commander is doing
  std::string Subtitle;     // the owner's name
  std::string CommanderId;  // empty if nobody defends the place
  std::int32_t Level = 0;
  std::int32_t Power = 0;  // of the army
  float Health = 1;        // fraction of full health
  WorldShared::ParticipantState State = WorldShared::ParticipantState::Ready;
  Hux::Action<> OnHeaderClicked;
};

// The leader of an army, or the defender of a base.
struct EntityCommanderDisplayInfo : CommanderDisplayInfo {
  EntityCommanderDisplayInfo(const ClientContinentContext& context, WorldShared::EntityData& entity, std::string title,
                             WorldShared::ParticipantState state = WorldShared::ParticipantState::Ready);
};

// The defender of a camp.
struct AttackableCommanderDisplayInfo : CommanderDisplayInfo {
  AttackableCommanderDisplayInfo(const WorldShared::ObjectData& attackable, std::string title);
};

// The commander's portrait, with a mark when the commander is out of the fight.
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
