#pragma once

#include <memory>
#include <string>

#include "client/progression/events/ChallengeManager.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/TabsWidget.h"
#include "client/world/render/TimeOfDaySettings.h"
#include "toolkit/scroll/ScrollView.h"

struct AchievementBundleConfig;
struct PlayerData;

// Shows a card for each challenge and each bundle of goals. One tab has the active and upcoming ones, the other one has
// the completed ones.
class EventCenterPopup : public NoxPopup {
 public:
  struct InitInfo {
    bool isWorldMode = false;  // opened from the map
  };
  static void Open(bool isWorldMode = false);
  static EventCenterPopup* Instance() { return instance.Get(); }  // the open one, or null

  void SetupWindow() override;
  void WindowReEntry() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    using Popup = EventCenterPopup;
    Fields<&Popup::ScrollView, &Popup::Grid, &Popup::QuestgiverCardTemplate, &Popup::CardTemplate, &Popup::TabContainer,
           &Popup::EmptyLabel, &Popup::ToDDay, &Popup::ToDNight>(type);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  enum class ECMode { Active, Complete };

  void OnTabClicked(NoxTab* tab);
  void InitCards();
  void CreateEventCard(const ChallengeManager::Event& event);
  void CreateAchievementCard(const AchievementBundleConfig& ota);
  void AddQuestGiverCard();  // for the player's next quest, if there is one
  void HandleClickQuestCard(const std::string& questId, const std::string& giverId);
  void OnEventUpdated(const std::shared_ptr<Hux::Zentro::EventsEvent>&) { Refresh(); }
  void OnPlayerDataChanged(const std::shared_ptr<PlayerData>&) { Refresh(); }
  void Refresh();

  // ---- Order and position
  // Returns -1 if `left` comes first, otherwise 1. The event that ends last comes first.
  static int TimeSort(const Hux::Zentro::EventsEvent& left, const Hux::Zentro::EventsEvent& right);
  // Like TimeSort, but an event with a claimable prize for the player's rank comes first, unless both events have a
  // claimable milestone.
  static int PrizeSort(const Hux::Zentro::EventsEvent& left, const Hux::Zentro::EventsEvent& right);
  void MoveToScrollOption(const engine::SceneObject& target);  // scrolls until the card is in the middle

  static inline Ref<EventCenterPopup> instance;

  Ref<toolkit::ScrollView> ScrollView;
  Ref<engine::SceneObject> Grid, EmptyLabel, TabContainer;
  engine::Held<engine::SceneObject> QuestgiverCardTemplate, CardTemplate;
  engine::Held<TimeOfDaySettings> ToDDay, ToDNight;  // the lighting while the window is open

  ECMode mode = ECMode::Active;
  Ref<TabsWidget> tabsWidget;
};
