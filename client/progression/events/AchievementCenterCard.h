#pragma once

#include "client/progression/events/EventCenterCard.h"
#include "client/rules/data/AchievementLog.h"

struct AchievementBundleConfig;

// Fills the card of a bundle of goals.
class AchievementCenterCard : public engine::Component, public IEventCenterCard {
 public:
  Hux::Action<const AchievementBundleConfig&> OnClickCard;

  void Initialize(const AchievementBundleConfig& bundle);  // sets what never changes; Refresh does the rest
  void Refresh() override;

 protected:
  void OnDestroy() override;

 private:
  void ShowTime();
  void OnCardClicked(engine::SceneObject*);

  engine::Ref<ChallengeCard> card;
  const AchievementBundleConfig* ota = nullptr;
  AchievementLog achievementLog;  // the last known state, if the bundle has ended
};
