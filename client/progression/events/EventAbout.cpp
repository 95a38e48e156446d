#include "client/progression/events/EventAbout.h"

#include "client/army/commanders/KeyArtTexture.h"
#include "client/progression/events/ChallengeCard.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"

REGISTER_CLASS(EventAbout, engine::Component);

void EventAbout::Show(const ChallengesConfig& config) { ShowConfig(config); }
void EventAbout::Show(const AchievementBundleConfig& config) { ShowConfig(config); }

void EventAbout::ShowConfig(const auto& config) {
  EventDescLabel->SetText(config.Description());
  KeyArtTexture::ShowEither(*KeyArt, LocalPlayerUtils::IsTehlani() ? config.keyArtTehlani : config.keyArtKovant, {});
  std::string giverId = config.GetSpecificGiverId();
  if (config.faction == PlayerFaction::ALL && LocalPlayerUtils::IsKovant()) giverId += "_Kovant";
  const QuestGiversConfig* giver = RulesFacade::Instance().GetQuestGiversConfig(giverId);
  if (!giver) return;
  QuestGiverNameLabel->SetText(giver->FlavorName());
  QuestGiverIcon->SetSpriteName(
      PlayerFaction::IconForCurrentFactionWithIcons(giver->uiIconTehlani, giver->uiIconKovant));
}

void EventAbout::ShowTime(std::string_view captionId, std::int64_t moment) {
  TimerArea->SetActive(moment > 0);
  if (moment > 0) ChallengeCard::ShowTime(*TimerContextLabel, *EndTimerLabel, captionId, moment);
}

void EventAbout::ShowCount(std::string_view what, const std::string& count) {
  CountTitleLabel->SetText(what);
  CountLabel->SetText(count);
}
