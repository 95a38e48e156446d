#pragma once

#include <map>
#include <string>

#include "client/progression/dailies/DailyObjectivesCard.h"
#include "client/progression/dailies/StatUtils.h"
#include "client/ui/kit/NoxPopup.h"

// What the player can do today, and gets for it.
class DailyObjectivesWindow : public NoxPopup {
 public:
  using Claimables = StatUtils::Claimables;

  static void Open() { Show<DailyObjectivesWindow>(); }

  void SetupWindow() override;
  // One that follows another comes after that one was claimed.
  static bool ShouldDisplayCard(const LocalClaimableData& entry, const Claimables& all);

  static void describe(auto& type) {
    using Window = DailyObjectivesWindow;
    Fields<&Window::Rows, &Window::Time, &Window::AllCompleteLabel, &Window::ProgressBar, &Window::ObjectiveProgress,
           &Window::DailyBonusCard, &Window::FinalGoalCard, &Window::Claimed_Label, &Window::gridItemTemplate>(type);
  }

 protected:
  void OnUpdate() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void OnStatsChanged() { isStale = true; }  // the card of what he claims has to stay until its rewards fly
  void RefreshObjectives();
  void RefreshDailyBonusData();
  void RefreshFinalGoalCard(const LocalClaimableData* goal);
  void RefreshProgress(const Claimables& goals);
  void CreateItem(const LocalClaimableData& entry);
  void Prepare(DailyObjectivesCard& card, const LocalClaimableData& entry);
  void OnClaimed(const LocalClaimableData& entry);

  Ref<engine::SceneObject> Rows;
  Ref<toolkit::Label> Time, AllCompleteLabel, ObjectiveProgress, Claimed_Label;
  Ref<toolkit::ProgressBar> ProgressBar;
  Ref<DailyObjectivesCard> DailyBonusCard, FinalGoalCard;
  engine::Held<engine::SceneObject> gridItemTemplate;

  std::map<std::string, Ref<DailyObjectivesCard>, std::less<>> m_gridCards;  // by what they show
  Claimables dailyBonuses;                                                   // but that on the bonus card
  std::int64_t resetTime = 0, lastDuration = 0;
  bool isStale = false;
};
