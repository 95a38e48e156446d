#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"
#include "client/world/data/ClientContinentContext.h"

struct CommandersBusyProperties : ReactiveViewLayer::GameObjectProperties {
  std::string eid;  // the commander's army; empty if it is not on the map
  std::string commanderId;
  std::string classId;
};

struct CommandersBusyState {
  std::string statusText;
  int secondsLeft = -1;   // below 0: unknown
  int secondsTotal = -1;  // below 1: there is no progress to show
  std::string assignmentText;
};

// Shown if all commanders that could march are away or hurt. Presents one of them, with the time until they are free.
// One button leads to this commander, the other to new ones in the store. Closes once the commander is free.
class CommandersBusyModal : public ReactiveViewLayer::View<CommandersBusyProperties, CommandersBusyState> {
 public:
  static void Open(const std::string& eid, const CommanderConfig& commander);
  static const char* WhyBusy(std::string_view commanderId);  // returns a text id

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using Entity = std::shared_ptr<WorldShared::EntityData>;

  void LoadKeyArt();
  void OncePerSecond();
  void UpdateStatus();
  CmdrDisplayStatus GetDisplayStatus(const Entity& army) const;
  bool UpdateShownStatus(CmdrDisplayStatus status, const Entity& army);  // false: there is nothing to wait for
  Entity FindArmy() const;
  void OnGotoClicked();
  void OnGetMoreClicked();
  void Close();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  ReactiveViewLayer::Child<engine::SceneObject> keyArt{this, "PremiumGachaArt"};
  CmdrDisplayStatus m_currentDisplayStatus = CmdrDisplayStatus::None;
  State m_shown;
};
