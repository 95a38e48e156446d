#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/progression/events/AchievementManager.h"
#include "client/progression/events/EventAbout.h"
#include "client/progression/events/EventRows.h"
#include "client/ui/kit/NoxPopup.h"

// Shows a bundle of goals with the player's progress. The player claims rewards here, and can go from an open goal to
// where progress is possible.
class AchievementCardPopup : public NoxPopup {
 public:
  struct InitInfo {
    std::string otaId;
  };
  static Hux::WindowInfoPtr Open(const std::string& otaId);  // null if the player has not started the bundle

  void SetupWindow() override;

  static void describe(auto& type) {
    using Popup = AchievementCardPopup;
    Fields<&Popup::About, &Popup::SubAchievementContainer, &Popup::SubAchievementTemplate, &Popup::RewardsWidget>(type);
    type.method("OnClickInfoButton", &Popup::OnClickInfoButton);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  using AchievementManager = Wyl::Shared::Managers::AchievementManager;
  using State = AchievementManager::State;

  // A goal, or the whole bundle. For the bundle, `id` is the bundle's id.
  struct Line {
    std::string id, title, stat;
    const std::vector<RedeemerObject>* prizes;
    double points, threshold;
    State state;
    std::int64_t priority;
  };

  void OnPlayerDataChanged(const std::shared_ptr<PlayerData>&) { RefreshPopup(); }
  void RefreshPopup();
  void ListGoals();
  void OncePerSecond();
  bool IsOver() const;

  void OnClickEntry(EventRow* row);
  void Select(std::size_t index);
  void OnClickRewardCta();
  void Claim(const Line& line);
  void OnClickInfoButton();

  Ref<EventAbout> About;
  Ref<engine::SceneObject> SubAchievementContainer;
  engine::Held<engine::SceneObject> SubAchievementTemplate;
  Ref<ChallengeRewardsWidget> RewardsWidget;

  std::string otaId;
  AchievementManager::OTAInfo achievementData;  // the last known state, if the bundle has ended
  std::vector<Line> lines;
  std::size_t selected = 0;
  bool wasOver = false;  // whether the bundle was over when the lines were filled
};
