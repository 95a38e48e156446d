/*
 * Keeps the local player's balances in step with the backend. The login data and the reply to a
 * fetch replace the whole status through OnFetch, while pushed "update" messages change single
 * resources through UpdateResource. Both routes end in Notify, which marks the amounts as reported
 * before it calls the listeners, so that Update announces only what growth or spending changes
 * afterwards. The buff functions at the end hold no state and query the hub's BuffsManager.
 */
#include "client/sdk/goods/ResourcesManager.h"

#include "client/core/data/Dot.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

void ResourcesManager::Connect() {
  const LoginManager& login = *Hub().LoginManager;
  // Another player's balances must go first, since OnFetch keeps the old status when the login
  // data has no "res" table.
  if (engine::SetIfChanged(_owner, login.LocalUserId())) _status = {};
  OnFetch("", login.LoginData());
  SetState(SubSystemState::Connected);
}

void ResourcesManager::Fetch() {
  Hub().ApiEndPoint()->Post("/resources/fetch", {{"api", 1}},
                            Action<const std::string&, const Json&>(this, &ResourcesManager::OnFetch));
}

void ResourcesManager::OnFetch(const std::string& error, const Json& data) {
  if (!error.empty()) {
    engine::log::Info("ExecuteResourcesFetchStatus Error: {}", error);
    return engine::log::Error("Error Fetching Resouces: {}", error);
  }
  const Json resources = Dot::Object("res", data);
  if (!resources.IsTable()) return;
  // The new status starts without recorded spending, and pointers that GetResource returned before
  // are no longer valid.
  _status = ResourcesStatus(resources);
  Notify();
}

void ResourcesManager::Notify() {
  _status.Update();  // marks the current amounts as reported
  engine::NotifyAll("ResourcesManager.OnResourceChange", OnResourceChange, _status);
}

void ResourcesManager::Update() {
  // The order of the conditions matters: `_status.Update()` marks amounts as reported, so it must
  // not run before the listeners can be told.
  if (State() == SubSystemState::Connected && _status.Update()) Notify();
}

void ResourcesManager::Async(const std::string& message, const Json& payload) {
  const std::string lowerMessage = engine::ToLower(message);
  if (lowerMessage == "sync") return Fetch();
  if (lowerMessage != "update") return;
  if (payload.IsList()) {
    for (const Json& update : payload.Items()) UpdateResource(_status, update);
  } else {
    UpdateResource(_status, payload);
  }
  // One notification covers the whole list, however many resources it changed.
  Notify();
}

void ResourcesManager::UpdateResource(ResourcesStatus& status, const Json& update) {
  const std::string name = Dot::String("resource", update);
  if (name.empty()) return engine::log::Error("Invalid resource name ({})", name);
  ResourcesType* type = status.GetResource(name);
  const std::int32_t version = Dot::Integer("version", update);
  // An equal version is still applied: after version 3, an update with version 2 is dropped but
  // another with 3 is not.
  if (!type || type->ResVersion > version) return;
  type->ResVersion = version;

  // The default of -1 stands for a missing value, so that 0 can be set as a real balance or
  // maximum.
  const std::int64_t balance = Dot::Long("balance", update, -1);
  const std::int64_t max = Dot::Long("max", update, -1);
  if (balance >= 0) type->Internal_SetAmount(balance);
  if (max >= 0) type->Internal_SetMax(max);

  const std::int32_t lastTime = Dot::Integer("ts", update, -1);
  const std::int32_t interval = Dot::Integer("growthInterval", update, -1);
  const std::int32_t nextGrowthTime = Dot::Integer("nextGrowthTime", update, -1);
  // Without a positive interval or next growth time, "ts" takes its place, as in the constructor
  // of ResourcesType.
  const std::int32_t nextTime = interval > 0 || nextGrowthTime > 0 ? nextGrowthTime : lastTime;
  if (nextTime >= 0) {
    type->Internal_SetGrowth(Dot::Integer("nextGrowthAmount", update, -1), nextTime,
                             Dot::Integer("nextFullGrowthTime", update, -1), interval, lastTime);
  }
  const Json& threshold = update["threshold"];
  if (!threshold.IsTable()) return;
  type->HandleThreshold(Dot::Integer("index", threshold, -1), Dot::Integer("value", threshold, -1));
}

// ---- Buffs

Id ResourcesManager::LocalUserId() {
  const Zentro::Hub* hub = Zentro::Hub::Instance();
  return hub ? hub->LocalUserId() : 0;
}

std::string_view ResourcesManager::GetScopeString(ResourcesBuffScope scope) {
  switch (scope) {
    case ResourcesBuffScope::Redeem: return "redeem_only";
    case ResourcesBuffScope::GrowthAmount: return "growth_amount";
    case ResourcesBuffScope::GrowthTimeReduce: return "growth_time_reduce";
    case ResourcesBuffScope::Any: break;
  }
  return {};
}

BuffList ResourcesManager::GetBuffsForResource(Id uid, std::string_view resName, ResourcesBuffScope scope) {
  const Zentro::Hub* hub = Zentro::Hub::Instance();
  if (!hub || !hub->BuffsManager) return {};
  BuffList found = hub->BuffsManager->FindBuffs(uid, "res");
  const auto isOther = [](const Buff& buff, std::string_view param, std::string_view value) {
    // An empty value matches every buff, which is how GetBuffs covers all resources and `Any`
    // covers all scopes.
    return !value.empty() && buff.GetParamValue(param) != value;
  };
  std::erase_if(found, [&](const auto& buff) {
    return isOther(*buff, "resType", resName) || isOther(*buff, "resScope", GetScopeString(scope));
  });
  return found;
}

}  // namespace Hux::Zentro
