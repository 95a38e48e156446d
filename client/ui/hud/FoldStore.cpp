/*
 * Works out whether the HUD's buttons are folded and how many notifications wait behind them.
 * OnUnfold stores the player's choice first, then Look derives the rest from it; the tick of
 * NoxTimeManager runs Look as well. Look sets the state only if a derived value differs, so an
 * uneventful tick changes nothing.
 */
#include "client/ui/hud/FoldStore.h"

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/hud/HUDScreen.h"

bool FoldState::IsTownSmall() {
  constexpr std::int32_t kGrown = 3;  // level of the hall from which a town is no longer small
  return NUEUtils::IsNUEIslandComplete() && LocalPlayerUtils::HasBase() && LocalPlayerUtils::GetCommonsLevel() < kGrown;
}

FoldStore::FoldStore() {
  RegisterHandler(&FoldStore::OnUnfold);
  NoxTimeManager::Instance().OnHuxTick += {this, &FoldStore::Look};
}

void FoldStore::OnUnfold(const UnfoldHUD& action) {
  State next = *GetState();
  next.isUnfolded = action.isUnfolded;
  SetState(next);
  Look();
}

static int CountWaiting() {
  int count = 0;
  for (const HUDScreen* screen : HUDScreen::All()) {
    const bool waits = screen->canFold && screen->canFold() && (!screen->isWanted || screen->isWanted()) &&
                       !FeatureKillManager::IsFeatureHidden(screen->feature);
    const JewelCount* badge = waits && screen->badge ? JewelCount::Find(engine::EnumName(*screen->badge)) : nullptr;
    if (badge) count += badge->count();
  }
  return count;
}

// New players have enough to look at, so they see no count.
static bool IsSettled() { return LocalPlayerUtils::GetCommonsLevel() > 1; }

void FoldStore::Look() {
  const State& last = *GetState();
  // IsFolded asks for the town's size anew, so the count drops to 0 in the same pass in which the
  // town has grown, even though wasSmall of the last state still says small.
  const State now{last.isUnfolded, FoldState::IsTownSmall(), last.IsFolded() && IsSettled() ? CountWaiting() : 0};
  if (now.wasSmall != last.wasSmall || now.waiting != last.waiting) SetState(now);
}
