/*
 * Decides whether the player's state meets the text conditions that modules and quests carry.
 * HasStatusRequirement() splits a text into a NUERequirement, looks up the NUEStatus entry for its
 * keyword and runs that entry's check on the parsed arguments. Text() and Number() throw on
 * missing or malformed arguments instead of reporting an unmet condition, so a caller that must
 * carry on has to catch that. The functions at the end search requests, buildings and commanders
 * for the table's last rows.
 */
#include "client/progression/tutorial/rules/NUEStatus.h"

#include <algorithm>
#include <stdexcept>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/data/Dot.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/RequirementUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using Hux::Zentro::Hub;

// ---- Requirements

NUERequirement::NUERequirement(const NUEData* progress, std::string_view text) : progress(progress), text_(text) {
  // The body runs at least once, so even an empty text yields one part and Keyword() and Count()
  // have something to work on. "BuildingLevel|FirePit|2" gives three parts: Count() is 2, Text(1)
  // is "FirePit" and Number(2) is 2. The parts are views into the caller's string, which must
  // outlive this object.
  bool isLast = false;
  do {
    isLast = text.find('|') == std::string_view::npos;
    parts_.push_back(engine::TakeUntil('|', text));
  } while (!isLast);
}

// Index 0 is the keyword, so arguments start at 1, the default.
std::string NUERequirement::Text(std::size_t i) const {
  if (i < parts_.size()) return std::string(parts_[i]);
  throw std::runtime_error("The tutorial's requirement lacks an argument: " + std::string(text_));
}

std::int32_t NUERequirement::Number(std::size_t i) const {
  if (const auto number = engine::TextToInteger<std::int32_t>(Text(i))) return *number;
  throw std::runtime_error("The tutorial's requirement has no number: " + std::string(text_));
}

// ---- Conditions that belong to no other family

namespace {

using Requirement = NUEStatus::Requirement;

// Without a record the player counts as version 1, so version conditions can still be checked.
std::int32_t Version(Requirement requirement) {
  return requirement.progress ? NUEUtils::GetNUEVersion(*requirement.progress) : 1;
}

// A modal window decides alone: while one is open, a matching popup beneath it does not count.
// Only popups are tested for their subject. For "OpenUI|UnlockPopup|gate", the popup must be named
// "UnlockPopup" and its WindowSubject entry, if there is one, receives "gate", or an empty string
// if the third part is absent.
bool IsWindowOnTop(Requirement requirement) {
  const auto* windows = Hux::WindowManager::Instance();
  if (!windows) return false;
  if (const auto modal = windows->Peek(QueltWindowLayer::Modal())) return modal->name == requirement.Text();
  const auto popup = windows->Peek(QueltWindowLayer::Popup());
  if (!popup || popup->name != requirement.Text()) return false;
  const auto* subject = WindowSubject::Find(popup->name);
  return !subject || subject->matches(*popup, requirement.TextOrNone(2));
}

// Compares signed numbers through std::ssize, so a negative count in the rules is met by everybody
// instead of turning into a huge unsigned one.
bool HasEnoughUnits(Requirement requirement) {
  if (requirement.Count() != 1) throw std::runtime_error("NumUnlockedTroops NUE command needs count");
  const auto count = engine::TextToInteger<std::int32_t>(requirement.Text());
  if (!count) throw std::runtime_error("NumUnlockedTroops " + requirement.Text() + " not a valid number");
  return std::ssize(LocalPlayerUtils::GetUnitUnlocks()) >= *count;
}

bool IsInOtherMode(Requirement requirement) {
  if (requirement.Count() != 1) throw std::runtime_error("NotInGameMode NUE command needs count");
  return NUEStore::Instance().GetState()->gameMode != requirement.Text();
}

// Without a loaded continent or a home base the answer is false, so "ShieldDown" never holds for a
// player who has no base there.
bool IsShieldDown() {
  const auto context = WorldManager::PrimaryContinentContext();
  const auto home = context ? context->GetHomeBaseEntity() : nullptr;
  return home && !WorldShared::CombatUtils::HasShield(*context, *home);
}

bool CanStartHarvestRally() {
  return LocalPlayerUtils::GetCommonsLevel() >=
         RulesFacade::Instance().GetUnlockLevelForRallyHarvest(LocalPlayerUtils::Faction());
}

// Holds only while the unlock is still open to the player: an unknown id or something already
// unlocked gives false.
bool CanUnlock(Requirement requirement) {
  const auto* row = RulesFacade::Instance().GetUnlocksConfig(requirement.Text());
  return row && !LocalPlayerUtils::IsUnlocked(requirement.Text()) &&
         RequirementUtils::FulfillsRequirementsAndCosts(*row);
}

// Each check is a plain function or a lambda without captures, since NUEStatus takes function
// pointers; whether it has a parameter selects the constructor. In the version rows 0 means no
// limit, and a missing argument fails the condition. "MaxNUEVersion|3" holds for version 3 but not
// for 4, "MinNUEVersion|3" for 3 but not for 2.
const NUEStatus playerStatus[] = {
    {"MaxNUEVersion", [](Requirement r) { return r.Count() > 0 && (r.Number() == 0 || Version(r) <= r.Number()); }},
    {"MinNUEVersion", [](Requirement r) { return r.Count() > 0 && (r.Number() == 0 || Version(r) >= r.Number()); }},
    {"NUEModuleComplete",
     [](Requirement r) { return r.progress && NUEUtils::IsModuleCompleted(*r.progress, r.Text()); }},
    {"NotInGameMode", &IsInOtherMode},
    {"OpenUI", &IsWindowOnTop},
    {"AllWindowsClosed", [] { return !UIUtils::AreWindowsOpen(); }},
    {"OnNUEIsland", [] { return !NUEUtils::IsNUEIslandComplete(); }},
    {"NotEngaged", [] { return !NUEUtils::PreventStartingNUEModule(); }},
    {"ForceRelocated", [] { return NUEDataManager::Current() && NUEDataManager::Current()->forceRelocated; }},
    {"Limboed", [] { return NUEDataManager::Current() && NUEDataManager::Current()->limboed; }},
    {"ItemInInventory", [](Requirement r) { return LocalPlayerUtils::GetInventoryCount(r.Text()) > 0; }},
    {"HasResource", [](Requirement r) { return LocalPlayerUtils::GetResourceAmount(r.Text()) > 0; }},
    {"NumUnlockedTroops", &HasEnoughUnits},
    {"CanUnlock", &CanUnlock},
    {"ShieldDown", &IsShieldDown},
    {"CanHarvest", [] { return WorldShared::WorldUtils::CanHarvest(LocalPlayerUtils::GetCommonsLevel()); }},
    {"CanStartHarvestRally", &CanStartHarvestRally},
    {"HarvesterAvailable", [] { return !NUEUtils::GetPossibleRallyCommanders().empty(); }},
    {"HelpRequest", [] { return NUEUtils::HasRequestsOfType("timer_help"); }},
    {"ItemRequest", [] { return NUEUtils::HasRequestsOfType("item_help"); }},
    {"HelpGuitarPick", [] { return NUEUtils::GetBuildingRequestingHelp() != nullptr; }}};

}  // namespace

// A keyword without an entry counts as met, so a misspelled condition never holds a module back.
bool NUEUtils::HasStatusRequirement(const NUEData* progress, std::string_view requirement) {
  const NUERequirement parsed(progress, requirement);
  const auto* status = NUEStatus::Find(parsed.Keyword());
  return !status || status->holds(parsed);
}

// An empty list holds. Checking stops at the first unmet condition, so a malformed one further on
// throws only if those before it are met.
bool NUEUtils::HasStatusRequirements(const NUEData* progress, const std::vector<std::string>& requirements) {
  return std::ranges::all_of(requirements, [&](const auto& text) { return HasStatusRequirement(progress, text); });
}

// The current record may be null here, which the checks in the table above allow for.
bool NUEUtils::HasStatusRequirements(const std::vector<std::string>& requirements) {
  return HasStatusRequirements(NUEDataManager::Current().get(), requirements);
}

// Counts only requests that the player could still answer: sent by somebody else, not yet accepted
// by the player and below the limit. With a limit of 5, a request with four acceptances counts and
// one with five does not.
bool NUEUtils::HasRequestsOfType(std::string_view category) {
  const auto* invites = Hub::Find<Hux::Zentro::InvitesManager>();
  return invites && std::ranges::any_of(invites->requests(), [&](const auto& request) {
           const Hux::Zentro::Id self = LocalPlayerUtils::uid();
           return request->IsValid() && request->category == category && request->sender != self &&
                  std::ssize(request->acceptedTargets) <
                      Hux::Dot::Integer("data.maxHelps", request->data, request->GetMaxAccepts()) &&
                  !engine::Contains(request->acceptedTargets, self);
         });
}

std::shared_ptr<BuildingData> NUEUtils::GetBuildingRequestingHelp() {
  // The home base is dereferenced below, so this test has to come first.
  if (!LocalPlayerUtils::HasBase()) return nullptr;
  for (const auto& building : LocalPlayerUtils::HomeBase()->buildingData) {
    if (building->IsUpgrading() && LocalBuildingUtils::CanAskForHelp(*building)) return building;
  }
  return nullptr;
}

std::vector<std::shared_ptr<CommanderData>> NUEUtils::GetPossibleRallyCommanders() {
  const auto context = WorldManager::PrimaryContinentContext();
  if (!context) return {};
  // The second pair of roles is tried only if nobody with the first is available, so the result
  // never mixes the two.
  auto commanders = ClientCommanderUtils::GetAvailableCommandersForAction(*context, BySide("Forage", "Research"));
  if (!commanders.empty()) return commanders;
  return ClientCommanderUtils::GetAvailableCommandersForAction(*context, BySide("Hunt", "Mine"));
}
