#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/progression/quests/screens/QuestReqRow.h"
#include "client/rules/data/QuestLog.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewStateTracker.h"
#include "toolkit/scroll/ScrollView.h"

struct PlayerData;
struct QuestsConfig;

struct QuestingSummaryClosed {};  // tells the tutorial that the window has closed

// Shows an accepted quest: its requirements, its rewards, and a button that leads to what is missing or claims the
// reward. Meanwhile the camera looks at the quest giver.
class QuestingSummaryUIPopup : public NoxPopup {
 public:
  static constexpr const char* NAME = "QuestingSummaryUIPopup";

  struct InitInfo {
    QuestData currentQuest;
    // Claims the reward; receives the position from which the rewards fly.
    Hux::Action<const engine::Vector3&> confirmationCallback;
    Hux::Action<> cancelCallback;
    Hux::Action<const std::string&> newQuestCallback;  // receives the id of the next quest on offer
    std::string focusKey;
  };

  static void Open(const InitInfo& info);
  static void OnClaimRefused();  // shows the open window's button again

  void SetupWindow() override;
  void OnOutroTransitionBegin() override;
  void TeardownWindow() override;
  void CloseWindow() override { OnCloseWindow(true); }

  bool CanQuestBeCompleted() const;
  void OnConfirmClick();
  void OnDeclineClick();

  static void DisplayMessage(const std::string& message);  // shows floating text above the middle of the screen
  // Shows an icon on the child "Object" of the label.
  static void SetIconImage(const toolkit::Label& label, const std::string& spriteName);

  static void describe(auto& type) {
    using Popup = QuestingSummaryUIPopup;
    Fields<&Popup::questGiverName, &Popup::questName, &Popup::blurb, &Popup::offPanelTarget, &Popup::rewardsScrollView,
           &Popup::requirementsGrid, &Popup::requirementsScrollView>(type);
    type.field("questGiverIcon", &Popup::questGiverIcon).ref("QuestGiver");
    type.field("rewardsGrid", &Popup::rewardsGrid).ref("RewardGrid");
    type.field("rewardsLbl", &Popup::rewardsLbl).ref("RewardLabel");
    type.field("requirementsLbl", &Popup::requirementsLbl).ref("RequirementsLabel");
    type.field("completedLbl", &Popup::completedLbl).ref("CompletedLabel");
    type.field("buttonPlace", &Popup::buttonPlace).ref("CTAButton");
    type.method("OnDeclineClick", &Popup::OnDeclineClick);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void SetupSummaryPopup();
  void AddRequirements();
  void InitializeCostButtons(const std::vector<RedeemerObject>& rewards);
  void OnInventoryChange(std::string_view, std::int32_t) { Refresh(); }
  void OnPlayerDataChanged(const std::shared_ptr<PlayerData>&) { Refresh(); }
  void Refresh();

  void OnQuestsUpdated();
  void DoFindForIncompleteQuest();
  void OnClickFind(QuestReqRow* row);
  void OnClickRewardButton(CostButton* button);
  void CloseWindowDelegate(engine::SceneObject*);
  void OnCloseWindow(bool returnToPrevLookAtPos);
  void ReleaseCamera() const;

  Ref<toolkit::Label> questGiverName, questName, blurb, rewardsLbl, requirementsLbl, completedLbl;
  Ref<toolkit::Sprite> questGiverIcon;
  Ref<toolkit::Widget> buttonPlace;
  Ref<engine::SceneObject> offPanelTarget, rewardsGrid, requirementsGrid;
  Ref<toolkit::ScrollView> rewardsScrollView, requirementsScrollView;

  std::vector<Ref<QuestReqRow>> questReqRows;  // in the order of the quest's items
  Ref<CTAButton> button;
  std::shared_ptr<InitInfo> initInfo;  // null: opened without data
  const QuestsConfig* currentQuestConfig = nullptr;
  ReactiveViewLayer::ViewStateTracker::State m_viewState;
  bool returnToPrevLookAt = true, openedFinder = false, m_isClaimed = false;
};
