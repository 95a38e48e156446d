/*
 * Keeps the player's bases and tells listeners when they change. Connect fills the list from the
 * login data or, failing that, through Sync, and both ways end in OnFetchedBases. Later pushes
 * arrive in Async, which picks a handler by the message. Some handlers replace a base, some change
 * its records in place, and some only notify. The first base in the list counts as the home base.
 */
#include "client/region/BaseManager.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/data/Dot.h"
#include "client/core/text/Localizer.h"
#include "client/region/BuildingActions.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"

using Hux::Dot;

namespace {

// Shows a toast about the help of an alliance member.
void ShowHelpToast(const engine::Json& payload, const char* text, const char* placeholder, const auto* config) {
  // `source` is the member who helped. There is no toast if the player has no alliance, the helper
  // isn't a member of it, or the rules lack the building or item.
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto* helper = alliance ? AllianceUtils::GetMember(*alliance, Dot::Long("source", payload)) : nullptr;
  if (!helper || !config) return;
  const auto toast = Hux::Localizer::Substitute(text)
                         .Param("playerName", PlayerNameUtils::UIFormat(helper->name))
                         .Param(placeholder, config->FlavorName());
  ToasterManager::Toast(toast.Build(), AlertStyle::Good);
}

}  // namespace

// Throws while the list is empty, so callers must know that bases have arrived. The reference
// points into the list and becomes invalid when a fetch refills it. Copy the pointer to keep the
// base longer.
const std::shared_ptr<BaseData>& BaseManager::HomeBase() const {
  if (bases.empty()) throw std::out_of_range("Trying to get HomeBase when you haven't fetched bases yet.");
  return bases.front();
}

std::shared_ptr<BaseData> BaseManager::GetBase(std::string_view baseId) const {
  return engine::Find(bases, baseId, [](const auto& base) { return std::string_view(base->baseId); });
}

// Null if either the base or the building is unknown.
BaseManager::Building BaseManager::GetBuildingData(std::string_view baseId, std::string_view entityId) const {
  const auto base = GetBase(baseId);
  return base ? base->BuildingDataForEntityId(entityId) : nullptr;
}

void BaseManager::Notify() {
  const BaseList changed = bases;  // a copy, since listeners may fetch the bases again
  for (const auto& base : changed) engine::NotifyAll("BaseManager.onBaseUpdated", onBaseUpdated, base);
}

void BaseManager::OnBuildingConfigAssigned(const Building& building) {
  engine::NotifyAll("BaseManager.onBuildingConfigAssigned", onBuildingConfigAssigned, building);
}
void BaseManager::OnUpgradeGotoExecuted(const std::string& item) {
  engine::NotifyAll("BaseManager.onUpgradeGotoExecuted", onUpgradeGotoExecuted, item);
}

// ---- Logins

void BaseManager::Initialize(const Hux::Zentro::Config&) { _api.emplace(*Hub().ApiEndPoint()); }

// Sets the state to Connected only after OnFetchedBases has run, so whoever waits for the state
// finds the list up to date.
void BaseManager::Connect() {
  const Hux::Zentro::LoginManager& login = *Hub().LoginManager;
  // After a change of player the old bases must go at once: OnFetchedBases keeps the present list
  // if the answer holds none, and would leave the new player with those of another.
  if (engine::SetIfChanged(_owner, login.LocalUserId())) bases.clear();
  if (const Json& found = login.LoginData()["bases"]; found.IsList()) {
    OnFetchedBases({}, found);
    return SetState(Hux::Zentro::SubSystemState::Connected);
  }
  // A player without a faction is expected to have no bases yet, so that case isn't logged as an
  // error.
  if (!LocalPlayerUtils::IsFactionless()) engine::log::Error("No bases found...");
  Sync([this](const BaseList&) { SetState(Hux::Zentro::SubSystemState::Connected); });
}

// Needs the API that Initialize creates. The callback also runs after an error, and then receives
// the list as it stood before.
void BaseManager::Sync(Hux::Action<const BaseList&> callback) {
  _api->FetchBases(
      InSession([this, callback = std::move(callback)](const std::string& error, const Json& fetchedBases) {
        OnFetchedBases(error, fetchedBases);
        callback(bases);
      }));
}

std::shared_ptr<BaseData> BaseManager::DeserializeBaseData(const Json& data) {
  std::shared_ptr<BaseData> base;
  // If reading fails, `base` stays null, which callers take as a sign to skip this base.
  engine::Guarded("reading a base", [&] { base = engine::ReadRecord<std::shared_ptr<BaseData>>(data, "bases"); });
  return base;
}

void BaseManager::OnFetchedBases(const std::string& error, const Json& fetchedBases) {
  if (!error.empty()) engine::log::Error("OnFetchedBases {}", error);
  // An answer that is no list, as after an error, leaves the present bases alone. An empty list
  // does clear them. Listeners are notified in each case.
  if (fetchedBases.IsList()) {
    bases.clear();
    for (const Json& fetched : fetchedBases.Items()) {
      if (auto base = DeserializeBaseData(fetched)) bases.push_back(std::move(base));
    }
  }
  engine::NotifyAll("BaseManager.OnFetchedBasesComplete", OnFetchedBasesComplete, bases);
}

// ---- Pushes

void BaseManager::Async(const std::string& message, const Json& payload) {
  if (message == "baseUpdated") return ReplaceBase(payload);
  if (message == "base-harvesters-updated") return UpdateHarvesters(payload);
  if (message == "base-crafters-updated") return UpdateCrafters(payload);
  if (message == "base-defender-update") return ChangeDefender(payload);
  if (message == "base-seen-building") {
    const std::string configId = Dot::String("buildingConfigId", payload);
    if (!configId.empty()) engine::NotifyAll("BaseManager.onSeenBuilding", onSeenBuilding, configId);
  } else if (message == "caravans-updated") {
    // Index 0 is a valid caravan, so -1 stands for a missing index.
    const int index = Dot::Integer("index", payload, -1);
    if (index >= 0) engine::NotifyAll("BaseManager.onCaravansUpdated", onCaravansUpdated, index);
  } else if (engine::ContainsText(message, "base-building")) {
    NotifyOfBuilding(message, payload);
  } else if (engine::ContainsText(message, "timer-help")) {
    OnTimerHelp(payload);
  } else if (message == "item-help") {
    OnItemHelp(payload);
  }
}

// Puts a new record in place of the old one. Whoever still holds the old pointer keeps the
// outdated data, and must take the new one from onBaseUpdated or GetBase. A base with an unknown
// id is only accepted while the list is empty.
void BaseManager::ReplaceBase(const Json& payload) {
  const std::shared_ptr<BaseData> updated = DeserializeBaseData(payload);
  if (!updated) return;
  if (bases.empty()) {
    bases.push_back(updated);
  } else {
    const auto found = std::ranges::find(bases, updated->baseId, &BaseData::baseId);
    if (found == bases.end()) return;
    *found = updated;
  }
  engine::NotifyAll("BaseManager.onBaseUpdated", onBaseUpdated, updated);
}

std::shared_ptr<BaseData> BaseManager::FindForPush(const Json& payload) const {
  const std::string baseId = Dot::String("baseId", payload);
  auto base = GetBase(baseId);
  if (!base) engine::log::Error("baseData is null for baseId={}", baseId);
  return base;
}

// Changes only the harvest times of the records in place, and skips harvesters that the base
// doesn't have. Listeners hear of it once, after the whole list.
void BaseManager::UpdateHarvesters(const Json& payload) {
  const auto base = FindForPush(payload);
  const Json& harvesters = payload["harvesters"];
  if (!base || !harvesters.IsList()) return;
  for (const Json& harvester : harvesters.Items()) {
    RegionHarvestData* harvest = base->GetRegionHarvestDataForId(Dot::String("entityId", harvester));
    if (harvest) harvest->lastHarvestTime = Dot::Long("lastHarvestTime", harvester);
  }
  engine::NotifyAll("BaseManager.onBaseUpdated", onBaseUpdated, base);
}

void BaseManager::UpdateCrafters(const Json& payload) {
  const auto base = FindForPush(payload);
  const Json& crafters = payload["crafters"];
  if (!base || !crafters.IsList()) return;
  for (const Json& crafter : crafters.Items()) {
    const Building building = base->BuildingDataForEntityId(Dot::String("entityId", crafter));
    if (!building) continue;
    // Guarded for each building, so that one unreadable list doesn't stop the others. The
    // assignment comes after the reading, so a failure leaves the old craftList.
    engine::Guarded("reading the craftList of a building", [&] {
      building->craftList = engine::ReadRecord<std::vector<CraftData>>(crafter["craftList"], "craftList");
    });
  }
  engine::NotifyAll("BaseManager.onBaseUpdated", onBaseUpdated, base);
}

void BaseManager::ChangeDefender(const Json& payload) {
  if (const auto base = GetBase(Dot::String("baseId", payload))) {
    // A push without an army keeps the present one, while the commander is taken over as it comes.
    if (std::string armyId = Dot::String("armyId", payload); !armyId.empty()) base->gateArmyId = std::move(armyId);
    base->gateCommanderId = Dot::String("commanderId", payload);
  }
  engine::NotifyAll("BaseManager.onDefenderChanged", onDefenderChanged);
}

// Only notifies listeners: the record itself was changed by the player's command, or comes with another push.
void BaseManager::NotifyOfBuilding(const std::string& message, const Json& payload) {
  const std::string entityId = Dot::String("entityId", payload);
  // Looks at the home base alone. The check for an empty list must come first, because front() and
  // HomeBase() need a base.
  if (bases.empty() || bases.front()->baseId.empty() || entityId.empty()) return;
  // Dispatched before the building is looked up, so handlers of the action also hear of entities
  // that the home base doesn't know.
  ReactiveViewLayer::Dispatcher::Dispatch(BaseBuildingAction{message, entityId});
  const Building building = HomeBase()->BuildingDataForEntityId(entityId);
  if (!building) return;

  constexpr std::string_view kPrefix = "base-building-";
  if (!message.starts_with(kPrefix)) return;
  // Cuts off the prefix: "base-building-rush-complete" becomes "rush-complete".
  const std::string_view change = std::string_view(message).substr(kPrefix.size());
  const auto notify = [&](const BuildingEvent& event) {
    engine::NotifyAll([&] { return "BaseManager, on the push " + message; }, event, building);
  };
  if (change == "finalized") {
    const BuildingConfig* config =
        RulesFacade::Instance().GetBuildingConfig(building->buildingConfigId, /*allowInvalid=*/true);
    // Finishing level 1 means that the building is new rather than upgraded. Listeners then get
    // onNewBuilding first and onBuildingFinalized after it.
    if (config && config->Level == 1) {
      engine::NotifyAll("BaseManager.onNewBuilding", onNewBuilding, building->buildingConfigId, entityId);
    }
    return notify(onBuildingFinalized);
  }
  if (change == "rush-complete") return notify(onBuildingRushComplete);
  if (change == "add") return notify(onAddBuilding);
  if (change == "startUpgrade") return notify(onBuildingUpgradeStarted);
  if (change == "move") return notify(onBuildingMoved);
  if (change == "modified") return notify(onBuildingUpgradeModified);
  if (change == "harvested") return notify(onCollectorHarvested);
  if (change == "start-craft" || change == "collect-craft" || change == "rush-craft" || change == "item-on-craft") {
    engine::NotifyAll("BaseManager.onCraftUpdated", onCraftUpdated, building, Dot::String("craftId", payload),
                      Dot::Integer("numRedeemed", payload));
  }
}

// Counts the help that a member of the alliance gave with an upgrade, and tells the player about it.
void BaseManager::OnTimerHelp(const Json& payload) {
  const std::int64_t uid = Dot::Long("uid", payload, -1);
  const std::string entityId = Dot::String("eid", payload);
  const std::string baseId = Dot::String("bid", payload);
  // `uid` names the player who was helped, so pushes about other players end here.
  if (uid == -1 || entityId.empty() || baseId.empty() || uid != LocalPlayerUtils::uid()) return;
  const auto base = GetBase(baseId);
  if (!base) return engine::log::Error("onTimerHelp baseData == null");
  const Building building = base->BuildingDataForEntityId(entityId);
  if (!building) return engine::log::Error("onTimerHelp buildingData == null");
  const std::int32_t expected = Dot::Integer("prev", payload, -1);
  // The push applies only to the count it was made for. With 2 helps, a push from 2 to 3 is
  // accepted. If it comes a second time, the building already has 3, and it is dropped without
  // another toast.
  if (expected != building->timerHelps) {
    return engine::log::Info("Data mismatch. Current building helps = {} expected = {}. Returning.",
                             building->timerHelps, expected);
  }
  building->timerHelps = Dot::Integer("helps", payload, -1);
  building->helpRequested = Dot::Bool("sent", payload);
  if (building->timerHelps > 0) {
    ShowHelpToast(payload, "ID_ALLIANCE_TOAST_TIMERHELP", "buildingName",
                  RulesFacade::Instance().GetBuildingConfig(building->buildingConfigId, /*allowInvalid=*/true));
  }
}

void BaseManager::OnItemHelp(const Json& payload) {
  // Nothing is stored for helped items, the push only leads to a toast.
  if (Dot::Long("uid", payload, -1) != LocalPlayerUtils::uid()) return;
  ShowHelpToast(payload, "ID_ALLIANCE_TOAST_ITEMHELP", "itemName",
                WorldRulesFacade::Instance().GetItemConfig(Dot::String("itemId", payload)));
}
