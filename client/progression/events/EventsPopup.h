#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/events/EventsEvent.h"
#include "client/ui/window/Window.h"
#include "toolkit/scroll/ScrollView.h"

// A plain list of active and upcoming events, with their sub-events. The game itself shows EventCenterPopup instead.
class EventsPopup : public Hux::Window {
 public:
  using Event = std::shared_ptr<Hux::Zentro::EventsEvent>;
  struct InitInfo {
    Hux::Action<> confirmationCallback;  // called when the window closes
  };

  static Hux::WindowInfoPtr Open(const InitInfo& info);
  static std::int32_t GetRank(const Hux::Zentro::EventsEvent& event);  // the player's or alliance's rank; -1: unknown

  void SetupWindow() override;
  void ClosePopup();

  static void describe(auto& type) {
    Fields<&EventsPopup::eventScroll, &EventsPopup::eventGrid>(type);
    type.method("ClosePopup", &EventsPopup::ClosePopup);
  }

 private:
  void RefreshEvents();
  void OnEventUpdated(const Event&) { RefreshEvents(); }
  void InitEventItem(const Event& event);
  const Event* EventOf(const engine::SceneObject& button) const;  // null if its row is gone
  void OnClaimMilestone(engine::SceneObject* button);
  void OnClaimRankReward(engine::SceneObject* button);  // no row has a button for this yet

  struct Row {
    engine::Ref<engine::SceneObject> object;
    Event event;
  };
  InitInfo initInfo;
  engine::Ref<toolkit::ScrollView> eventScroll;
  engine::Ref<engine::SceneObject> eventGrid;
  std::vector<Row> rows_;
};
