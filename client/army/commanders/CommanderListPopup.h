#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "client/army/commanders/CommanderWidget.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewStateTracker.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/ScrollView.h"

// Lists the player's commanders and those that can be unlocked. A tap on one opens its info window, which steps through
// them in the order of this list.
class CommanderListPopup : public NoxPopup {
 public:
  struct InitInfo {
    std::int32_t numRows = 2;
    bool shouldShowLockedCommanders = true;
    Hux::Action<> SetupCompleteCB;
    Hux::Function<bool, const std::string&> shouldShowCommanderInstance;  // receives the _id; not set: shows everyone
    std::string title = "ID_UI_COMMANDER_COLLECTION_TITLE";
    std::string prefab = "CommanderListPopup";
  };

  static Hux::WindowInfoPtr Open();
  static Hux::WindowInfoPtr Open(const InitInfo& options);
  static CommanderListPopup* Instance() { return m_instance.Get(); }  // null if no list is open
  static inline bool EnteredFromTour = false;                         // a tour was running when the list opened

  // Scrolls to the commander's card and points an arrow at it. Returns the arrow's key for `CalloutUI`; empty if the
  // list has no such card.
  std::string PointAtCommander(const std::string& commanderId, float duration, const std::string& iconPath);
  void OnCloseButtonTapped() { CloseWindow(); }

  void SetupWindow() override;
  void WindowReEntry() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    Fields<&CommanderListPopup::TitleLabel, &CommanderListPopup::CommanderWidgetPrefab,
           &CommanderListPopup::GridCommanders, &CommanderListPopup::scrollView>(type);
    type.method("OnCloseButtonTapped", &CommanderListPopup::OnCloseButtonTapped);
  }

 private:
  struct Entry {
    std::string commanderId;
    CommanderWidget::Commander commander;  // null: not unlocked
    CommanderWidget::DetailMode mode = CommanderWidget::DetailMode::UnlockProgress;
  };

  void Initialize();
  std::vector<Entry> FindEntries() const;
  void AddOwned(std::vector<Entry>& entries) const;
  void ShowCards(const std::vector<Entry>& entries);
  void ArrangeCards(float count);
  CommanderWidget& GetCard(std::size_t index);
  void OnCommandersChange(const CommanderManager::CommanderList&);

  static inline engine::Ref<CommanderListPopup> m_instance;

  engine::Ref<toolkit::Label> TitleLabel;
  engine::Ref<engine::SceneObject> CommanderWidgetPrefab;
  engine::Ref<toolkit::Grid> GridCommanders;
  engine::Ref<toolkit::ScrollView> scrollView;
  InitInfo initInfo;
  std::vector<engine::Ref<CommanderWidget>> cards;
  bool m_areCardsOutdated = false;  // the list changed while another window covered it
  ReactiveViewLayer::ViewStateTracker::State m_viewState;
  std::string m_pointerKey;
};
