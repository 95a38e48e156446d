#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/progression/quests/screens/QuestReqRow.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/scroll/ScrollView.h"

namespace Hux::Zentro {
class EventsEvent;
}

// Attached to a button that leads to a quest giver.
class QuestGoToButton : public engine::Component {
 public:
  std::string QuestId, GiverId;  // if `GiverId` is empty, the button leads to the giver of the quest
};

// All active quests of the player. The popup slides in from the side.
class QuestingOverviewUIPopup : public NoxPopup {
 public:
  static constexpr const char* NAME = "QuestsOverviewPopup";
  struct InitInfo {
    Hux::Action<> confirmationCallback;  // called after the popup has slid out
  };

  static void Open(const Hux::Action<>& onConfirm = {});

  void SetupWindow() override;
  void ClosePopup();
  void OnBackClicked() override { ClosePopup(); }
  void OnGoToDisplayable(const std::string& id);  // closes the popup, and leads to a source of the good `id`
  // Returns the rank of the player or of their alliance; -1 if it is unknown.
  static std::int32_t GetRank(const Hux::Zentro::EventsEvent& event);

  static void describe(auto& type) {
    using Popup = QuestingOverviewUIPopup;
    Fields<&Popup::eventScroll, &Popup::eventGrid, &Popup::eventList, &Popup::tab>(type);
    type.field("panelTarget", &Popup::panelTarget).ref("OffPanelTarget");
    type.method("ClosePopup", &Popup::ClosePopup);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void Refresh();
  void InitQuestItem(const QuestData& quest);
  void HandleAnyClick(engine::SceneObject*) { ClosePopup(); }
  void OnCloseFinished();
  void OnGoTo(engine::SceneObject* tapped);
  void OnClickFind(QuestReqRow* row);

  Ref<engine::SceneObject> panelTarget;  // the area beside the list; a tap there or on `tab` closes the popup
  Ref<engine::SceneObject> eventGrid, tab;
  Ref<toolkit::ScrollView> eventScroll;
  Ref<toolkit::PositionTween> eventList;        // moves the list in
  engine::Held<engine::SceneObject> questItem;  // template of a row
  std::shared_ptr<InitInfo> initInfo;           // null: opened without data
  bool isClosing_ = false;
};
