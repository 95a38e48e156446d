#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "client/progression/dailies/DailyObjectivesCard.h"
#include "client/progression/dailies/StatUtils.h"
#include "client/ui/kit/NoxPopup.h"

// Shows the goals and bonuses of the day, with their rewards.
class DailyObjectivesWindow : public NoxPopup {
 public:
  using Claimables = StatUtils::Claimables;
  static constexpr const char* NAME = "DailyObjectives";

  static void Open() { Window::Show(QueltWindowLayer::Popup(), NAME, {}); }

  void SetupWindow() override;
  // Returns false for claimed entries, and for goals whose required goal is not claimed yet.
  static bool ShouldDisplayCard(const LocalClaimableData& entry, const Claimables& allEntries);
  // Returns the goal with this id; if there is none, the bonus.
  std::optional<LocalClaimableData> GetLocalStatsForId(std::string_view id) const;

  static void describe(auto& type) {
    using Window = DailyObjectivesWindow;
    Fields<&Window::Rows, &Window::Time, &Window::AllCompleteLabel, &Window::ProgressBar, &Window::ObjectiveProgress,
           &Window::DailyBonusCard, &Window::FinalGoalCard, &Window::Claimed_Label, &Window::gridItemTemplate,
           &Window::gridEndSpacerTemplate>(type);
  }

 protected:
  void OnUpdate() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void OnStatsChanged() { isStale = true; }  // refreshed later: a claimed card must stay until its rewards fly
  void OnRefreshList() { RefreshObjectives(/*reposition=*/true); }
  void RefreshObjectives(bool reposition);  // `reposition`: scrolls the list back to its start
  void RefreshDailyBonusData();
  void RefreshFinalGoalCard(const LocalClaimableData* goal);
  void RefreshProgress(const Claimables& goals);
  void CreateItem(const LocalClaimableData& entry);
  void CreateSpacer();
  void Prepare(DailyObjectivesCard& card, const LocalClaimableData& entry);
  void OnClaimed(const LocalClaimableData& entry);

  Ref<engine::SceneObject> Rows;
  Ref<toolkit::Label> Time, AllCompleteLabel, ObjectiveProgress, Claimed_Label;
  Ref<toolkit::ProgressBar> ProgressBar;
  Ref<DailyObjectivesCard> DailyBonusCard, FinalGoalCard;
  engine::Held<engine::SceneObject> gridItemTemplate, gridEndSpacerTemplate;

  std::map<std::string, Ref<DailyObjectivesCard>, std::less<>> m_gridCards;  // by id of the goal or bonus
  Claimables dailyBonuses;                                                   // all except the one on DailyBonusCard
  std::int64_t resetTime = 0, lastDuration = 0;
  Ref<engine::SceneObject> gridEndSpacer;  // the last of the rows while the final goal is open, otherwise null
  bool isStale = false;
};
