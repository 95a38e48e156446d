#pragma once

#include <deque>
#include <memory>
#include <string>

#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewStateTracker.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A quest giver introduces a new quest. The text appears letter by letter, in pages. A tap anywhere continues; on the
// last page, it accepts the quest.
class QuestingFlavourUIPopup : public NoxPopup {
 public:
  static constexpr const char* NAME = "QuestingFlavourUIPopup";
  using OnAccepted = Hux::Action<const std::string&>;  // receives the quest id

  struct InitInfo {
    std::string questText, giverId, focusGiverId;
    OnAccepted confirmationCallback;
    std::string questId, focusKey;
  };

  static void Open(const std::string& title, const std::string& text, const std::string& giverId,
                   const std::string& focusGiverId, const OnAccepted& closeCallback, const std::string& focusKey,
                   const std::string& questId);

  void SetupWindow() override;
  void OnOutroTransitionBegin() override;
  void TeardownWindow() override;

  void OnConfirmClick();
  void OnCloseWindow() { CloseWindow(); }  // leaves the quest unaccepted

  // Splits the text into pages that fit the label. Returns none if one line is enough.
  static std::deque<std::string> HandleTextOverflow(toolkit::Label& label, std::string text);

  static void describe(auto& type) {
    using Popup = QuestingFlavourUIPopup;
    Fields<&Popup::questGiverName, &Popup::offPanelTarget>(type);
    type.field("questGiverInfo", &Popup::questGiverInfo).ref("QuestGiver");
    type.field("questDetails", &Popup::questDetails).ref("TextRegion");
    type.field("continueIndicator", &Popup::continueIndicator).ref("ContinueClick");
    type.method("OnConfirmClick", &QuestingFlavourUIPopup::OnConfirmClick);
    type.method("OnCloseWindow", &QuestingFlavourUIPopup::OnCloseWindow);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void ReleaseCamera() const;
  void InitText();
  void ResetTextBox();
  void OnTypingFinished();
  void HandleAnyClick(engine::SceneObject*) { OnConfirmClick(); }

  Ref<toolkit::Label> questGiverName, questDetails;
  Ref<toolkit::Sprite> questGiverInfo, continueIndicator;
  Ref<engine::SceneObject> offPanelTarget;
  std::shared_ptr<InitInfo> initInfo;  // null: opened without data
  std::deque<std::string> questText;   // remaining pages
  ReactiveViewLayer::ViewStateTracker::State m_viewState;
  bool typingComplete = false, m_isAccepted = false;
};
