/*
 * Fills a challenge card with a bundle's fixed texts and art, then keeps its progress and
 * countdown current. Initialize must run first, since it sets the bundle and the card that the
 * other methods use. Refresh copies the player's latest log, and the tick handler redraws the time
 * from that copy between refreshes.
 */
#include "client/progression/events/AchievementCenterCard.h"

#include <algorithm>
#include <cmath>

#include "client/progression/events/AchievementUtils.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(AchievementCenterCard, engine::Component);

void AchievementCenterCard::Initialize(const AchievementBundleConfig& bundle) {
  ota = &bundle;
  card = Owner().Get<ChallengeCard>();
  Owner().SetName(ota->id);
  card->SetChallengeTypeLabel("ID_CHALLENGE_TYPE_PERSONAL");
  card->SetBackgroundS3(BySide(ota->keyArtTehlani, ota->keyArtKovant));
  card->SetTitle(ota->Name());
  card->SetAlliance(/*isOfAlliances=*/false, /*isIneligible=*/false);
  card->SetComingUp(false);
  card->SetRank("", 0);
  card->SetTopPrize(ota->prizes.empty() ? std::optional<RedeemerObject>() : ota->prizes.front());
  toolkit::Listener::Get(Owner()).onClick += {this, &AchievementCenterCard::OnCardClicked};
  NoxTimeManager::Instance().OnHuxTick += {this, &AchievementCenterCard::ShowTime};
}

void AchievementCenterCard::OnDestroy() {
  // The time manager may outlive the card, and a handler left there would be called on a destroyed
  // component.
  NoxTimeManager::Instance().OnHuxTick -= {this, &AchievementCenterCard::ShowTime};
}

void AchievementCenterCard::Refresh() {
  if (const AchievementLog* latest = LocalPlayerUtils::OTALog().Find(ota->id)) achievementLog = *latest;
  card->SetHighlight(!AchievementUtils::HasSeen(ota->id) ||
                     AchievementUtils::GetUnclaimedCount(achievementLog, *ota) > 0);
  const auto [finished, count] = AchievementUtils::GetSolved(achievementLog, *ota);
  const auto [solved, total] = AchievementUtils::GetPoints(achievementLog, *ota);
  // The bar follows points, not the number of goals: 30 of 40 points give 0.75 and 75 percent. A
  // total of 0 gives an empty bar.
  const float ratio = total > 0 ? std::min(static_cast<float>(solved / total), 1.f) : 0;
  card->ShowProgress(finished, count, ratio, static_cast<int>(std::lrint(ratio * 100)));
  ShowTime();
}

void AchievementCenterCard::ShowTime() {
  // A bundle with all goals reached is finished too, so the countdown can disappear before the
  // time is up.
  if (AchievementUtils::GetState(achievementLog, *ota) == AchievementState::Finished) return card->ShowEnded();
  card->ShowTime("ID_UI_ENDS_IN", AchievementUtils::EndTime(achievementLog, *ota));
}

void AchievementCenterCard::OnCardClicked(engine::SceneObject*) {
  // Without a handler the bundle stays unseen, and thus highlighted at the next Refresh.
  if (!OnClickCard) return;
  AchievementUtils::MarkSeen(ota->id);
  OnClickCard(*ota);
}
