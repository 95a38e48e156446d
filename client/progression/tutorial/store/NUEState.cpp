/*
 * Derives each new state of the tutorial as a changed copy and leaves the old one as it was. The
 * With methods build on Next(), which drops what belongs to a single state, such as delayed
 * actions and the selected node. The copies share one NUEData through a pointer, so a change to
 * the record shows in all of them.
 */
#include "client/progression/tutorial/store/NUEState.h"

#include "client/core/runtime/Time.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/TutorialRows.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"

static std::int64_t Milliseconds(float seconds) { return static_cast<std::int64_t>(seconds * 1000); }

bool NUEState::NUEEnabled() const {
  if (!nueData || !nueData->enabled || !nueData->chosenFaction) return false;
  const auto* hub = Hux::Zentro::Hub::Instance();
  return hub && hub->LoginManager && hub->LoginManager->LocalUser();
}

bool NUEState::NUEOnRails() const { return nueData && NUEUtils::IsNUEOnRails(*nueData); }

bool NUEState::OnLastStepInModule() const {
  const NUEStepsConfig* step = NUEActive() ? NUEUtils::GetConfigForActiveNUE(nueData.get()) : nullptr;
  // A step without a row in the rules doesn't count as the last one.
  return step && step->nextStepId.empty();
}

bool NUEState::IsCommanderHidden(std::string_view commanderId) const {
  return engine::Contains(hiddenCommanders, commanderId);
}

// ---- Next states

NUEState NUEState::Next() const {
  NUEState next = *this;
  next.delayedGameActions.clear();
  next.selectedCID.clear();
  next.deploys = 0;
  // The shared record may have moved to another module since this state was made, so the copied
  // result can't be relied on.
  next.UpdateNUEValid();
  return next;
}

NUEState NUEState::WithRecord(std::shared_ptr<NUEData> data) const {
  NUEState next = WithMode(std::move(data), gameMode, /*resetRoosts=*/true);
  next.hiddenCommanders.clear();
  return next;
}

NUEState NUEState::WithMode(std::shared_ptr<NUEData> data, std::string_view mode, bool resetRoosts) const {
  NUEState next = *this;
  next.nueData = std::move(data);
  if (resetRoosts) next.roostsRegistered = false;
  // The record must be in place before this call, which checks the module against the mode.
  return next.WithMode(mode);
}

NUEState NUEState::WithMode(std::string_view mode) const {
  NUEState next = Next();
  next.gameMode = mode;
  next.nueDelay = 0;
  next.nueEntity = nullptr;
  next.entityTimer = 0;
  next.nueBlocked = false;
  // Next() has checked the old mode. If a module requires "Region" and the mode changes from empty
  // to "Region", only this second check finds it valid.
  next.UpdateNUEValid();
  return next;
}

NUEState NUEState::WithDelay(float seconds) const {
  NUEState next = Next();
  next.nueDelay = Milliseconds(seconds);
  next.delayStart = Hux::Time::NowMS();
  return next;
}

NUEState NUEState::WithRoosts(bool areRegistered) const {
  NUEState next = Next();
  next.roostsRegistered = areRegistered;
  return next;
}

NUEState NUEState::WithCampaignNode(const std::string& cid) const {
  NUEState next = Next();
  next.selectedCID = cid;
  return next;
}

NUEState NUEState::WithHiddenCommanders(std::vector<std::string> ids) const {
  NUEState next = Next();
  next.hiddenCommanders = std::move(ids);
  return next;
}

NUEState NUEState::WithEntity(std::shared_ptr<WorldShared::EntityData> entity, std::int64_t travelTime) const {
  NUEState next = Next();
  next.nueEntity = std::move(entity);
  next.entityTimer = travelTime;
  // The travel time is a duration, so its start is kept with it to tell how much has passed.
  next.entityTimerStart = Hux::Time::NowMS();
  return next;
}

// ---- Changes in place

void NUEState::UpdateNUEValid() {
  const NUEModulesConfig* module =
      nueData ? RulesFacade::Instance().GetNUEModuleConfig(nueData->currentModule) : nullptr;
  // Until the rules have loaded, a running module is not valid, because the game mode that it requires is unknown.
  validModeForActiveModule = module ? module->requiredMode.empty() || module->requiredMode == gameMode
                                    : !NUEUtils::HasActiveModule(nueData.get());
}

void NUEState::AddDelayedGameAction(const std::string& gameAction, float delay) {
  // The time stored is when the action is due: at 10000 ms, a delay of 1.5 seconds gives 11500.
  // Adding the same action again replaces its time. Next() clears the list, so actions must be
  // added to the finished state.
  delayedGameActions.insert_or_assign(gameAction, Hux::Time::NowMS() + Milliseconds(delay));
}
