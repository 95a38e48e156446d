#include "client/progression/events/EventAbout.h"

#include "client/army/commanders/KeyArtTexture.h"
#include "client/core/runtime/Util.h"
#include "client/progression/events/ChallengeCard.h"
#include "client/progression/quests/region/AssetCache.h"
#include "client/region/life/VendorZoom.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/UIModels.h"
#include "client/ui/widgets/UIUtils.h"

REGISTER_CLASS(EventAbout, engine::Component);

void EventAbout::Show(const ChallengesConfig& config, const std::string& description) {
  EventDescLabel->SetText(description);
  ShowConfig(config);
}
void EventAbout::Show(const AchievementBundleConfig& config) {
  EventDescLabel->SetText(config.Description());
  ShowConfig(config);
}

void EventAbout::ShowConfig(const auto& config) {
  KeyArtTexture::ShowTagOrUrl(*KeyArt, BySide(config.keyArtTehlani, config.keyArtKovant), {});
  giverId = config.GetSpecificGiverId();
  if (config.faction == PlayerFaction::ALL) giverId += BySide("", "_Kovant");
  const QuestGiversConfig* giver = RulesFacade::Instance().GetQuestGiversConfig(giverId);
  if (!giver) return;
  QuestGiverNameLabel->SetText(giver->FlavorName());
  BorrowQuestGiver();
}

// ---- Quest giver. There is only one model of each; the card that was opened last has it

void EventAbout::BorrowQuestGiver() {
  AssetCache::Instance().GetQuestGiver(QuestGiverContainer, RulesFacade::Instance().GetQuestGiversConfig(giverId),
                                       {this, &EventAbout::OnQuestGiver});
}

bool EventAbout::HasQuestGiver() const { return questGiver && questGiver->Parent() == QuestGiverContainer.Get(); }

void EventAbout::OnQuestGiver(engine::SceneObject* model) {
  if (!model) return;
  questGiver = model;
  model->SetLocalPosition(engine::Vector3(0));
  model->SetLocalRotation(engine::kNoRotation);
  model->SetLocalScale(engine::Vector3(1));
  Hux::Util::SetLayerRecursive(model, QuestGiverContainer->Layer());
  Hux::UIUtils::SetChildrenShadersToUIMode(*model, true);
  modelQueue = -1;
  if (auto* zoom = model->Get<VendorZoom>()) zoom->ShowStateZoomedIn();
}

void EventAbout::OnUpdate() {
  if (HasQuestGiver()) {
    Hux::UIUtils::DrawInFrontOf(*questGiver, *KeyArt, modelQueue);
  } else if (questGiver && !questGiver->IsActiveInHierarchy()) {
    BorrowQuestGiver();  // the card above this one has closed
  }
}

void EventAbout::OnDestroy() {
  if (HasQuestGiver()) AssetCache::Instance().ReturnQuestGiverToPool(questGiver);
}

// ---- Time and count

void EventAbout::ShowTime(std::string_view textId, std::int64_t moment) {
  TimerArea->SetActive(moment > 0);
  if (moment > 0) EndTimerLabel->SetText(ChallengeCard::TextOfTime(textId, moment));
}

void EventAbout::ShowCount(std::string_view what, const std::string& count) {
  CountTitleLabel->SetText(what);
  CountLabel->SetText(count);
}
