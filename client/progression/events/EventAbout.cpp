/*
 * Fills the description of a challenge or goal bundle and places the quest giver's model in it.
 * Show chooses the giver and asks AssetCache for the model, which arrives in OnQuestGiver. Another
 * card may take the model away at any time, so OnUpdate checks each frame whether it is still here
 * and asks for it again once its new place is hidden. The methods for time and count work
 * independently of this.
 */
#include "client/progression/events/EventAbout.h"

#include "client/army/commanders/KeyArtTexture.h"
#include "client/core/runtime/Util.h"
#include "client/progression/events/ChallengeCard.h"
#include "client/progression/quests/region/AssetCache.h"
#include "client/region/life/VendorZoom.h"
#include "client/rules/data/ChallengeRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/UIModels.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/anim/Animator.h"
#include "engine/core/Log.h"

REGISTER_CLASS(EventAbout, engine::Component);

void EventAbout::Show(const ChallengesConfig& config) { ShowConfig(config); }
void EventAbout::Show(const AchievementBundleConfig& config) { ShowConfig(config); }

void EventAbout::ShowConfig(const auto& config) {
  EventDescLabel->SetText(config.Description());
  KeyArtTexture::ShowTagOrUrl(*KeyArt, BySide(config.keyArtTehlani, config.keyArtKovant), {});
  giverId = config.GetSpecificGiverId();
  // A config for both factions names one giver, and a Kovant player gets the variant with the
  // suffix: "x" becomes "x_Kovant". A config for one faction already names the right giver.
  if (config.faction == PlayerFaction::ALL) giverId += BySide("", "_Kovant");
  const QuestGiversConfig* giver = RulesFacade::Instance().GetQuestGiversConfig(giverId);
  if (!giver) return;
  QuestGiverNameLabel->SetText(giver->FlavorName());
  BorrowQuestGiver();
}

// ---- Quest giver

// Takes the quest giver's model from the card that has it, because each model exists only once.
void EventAbout::BorrowQuestGiver() {
  AssetCache::Instance().GetQuestGiver(QuestGiverContainer, RulesFacade::Instance().GetQuestGiversConfig(giverId),
                                       {this, &EventAbout::OnQuestGiver});
}

// `questGiver` stays set after another card has taken the model, so the parent decides who has it.
bool EventAbout::HasQuestGiver() const { return questGiver && questGiver->Parent() == QuestGiverContainer.Get(); }

void EventAbout::OnQuestGiver(engine::SceneObject* model) {
  if (!model) return;
  questGiver = model;
  // The model may come from another card, so its transform, layer and shaders are set anew for
  // this container.
  model->SetLocalPosition(engine::Vector3(0));
  model->SetLocalRotation(engine::kNoRotation);
  model->SetLocalScale(engine::Vector3(1));
  Hux::Util::SetLayerRecursive(model, QuestGiverContainer->Layer());
  Hux::UIUtils::SetChildrenShadersToUIMode(*model, true);
  // Forgets the queue of the previous placement, so that OnUpdate sets it for this one.
  modelQueue = -1;
  if (auto* zoom = model->Get<VendorZoom>()) {
    zoom->ShowStateZoomedIn();
  } else {
    engine::log::Error("{} has no VendorZoom, so its zoom state cannot be set", model->Name());
  }
  SetListening(true);
}

// Only the Tehlani's quest givers have a listening pose.
void EventAbout::SetListening(bool isListening) {
  if (!LocalPlayerUtils::IsTehlani()) return;
  if (auto* animator = questGiver->Get<engine::Animator>()) {
    animator->SetBool("Challenges", isListening);
  } else if (isListening) {
    engine::log::Error("No animator component found on questGiver id= {}", giverId);
  }
}

void EventAbout::OnUpdate() {
  if (HasQuestGiver()) {
    Hux::UIUtils::DrawInFrontOf(*questGiver, *KeyArt, modelQueue);
  } else if (questGiver && !questGiver->IsActiveInHierarchy()) {
    BorrowQuestGiver();  // the card above this one has closed
  }
}

void EventAbout::OnDestroy() {
  // A model that is on another card now is that card's to return; giving it back here would take
  // it away from there.
  if (!HasQuestGiver()) return;
  // The pose must end before the return, or the next user would get a model that is still
  // listening.
  SetListening(false);
  AssetCache::Instance().ReturnQuestGiverToPool(questGiver);
}

// ---- Time and count

void EventAbout::ShowTime(std::string_view captionId, std::int64_t timestamp) {
  TimerArea->SetActive(timestamp > 0);
  // Undoes ShowEnded, which hides this label but leaves the area visible.
  EndTimerLabel->Owner().SetActive(true);
  if (timestamp > 0) ChallengeCard::ShowTime(*TimerContextLabel, *EndTimerLabel, captionId, timestamp);
}

void EventAbout::ShowEnded() {
  TimerArea->SetActive(true);
  TimerContextLabel->SetText("ID_CHALLENGE_ENDED");
  EndTimerLabel->Owner().SetActive(false);
}

void EventAbout::ShowCount(std::string_view caption, const std::string& count) {
  CountTitleLabel->SetText(caption);
  CountLabel->SetText(count);
}
