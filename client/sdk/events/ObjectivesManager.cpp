/*
 * Keeps a list of objectives that mirrors the backend's latest answer. The first list comes from
 * the login data or, if it has none, from a fetch. Replies to Sync and Report replace the whole
 * list through OnFetchedObjectives, which informs the listeners before the caller's own callback
 * runs. GetObjectives returns a reference to this list, so references to its items do not outlive
 * the next reply.
 */
#include "client/sdk/events/ObjectivesManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

namespace Hux::Zentro {

// Without "target", Target is 0. Such an objective counts as complete even with no progress, so
// check IsValid before IsComplete.
ObjectiveItem::ObjectiveItem(const engine::Json& table)
    : Id(Dot::String("_id", table)),
      Category(Dot::String("category", table)),
      Description(Dot::String("description", table)),
      Name(Dot::String("name", table)),
      Data(Dot::Array("data", table, Dot::EmptyArray())),
      Current(Dot::Integer("current", table)),
      Target(Dot::Integer("target", table)),
      Rewards(Dot::List<RedeemerItem>("rewards", table)),
      IsNew(Dot::Bool("first", table)),
      CompleteTime(Dot::Integer("complete", table)),
      NextTime(Dot::Integer("next", table)),
      ObjectiveType(Dot::String("type", table, "rw")),
      Rewarded(Dot::Bool("rewarded", table)) {}

std::string ObjectiveItem::ToString() const {
  return fmt::format("Category:{} Description:{} Name:{}", Category, Description, Name);
}

// Negative once the time has passed.
std::int32_t ObjectiveItem::SecondsUntilNext() const { return NextTime - Time::Now(); }

void ObjectiveItem::IncrementProgress(std::int32_t progress) {
  // Adds in 64 bits, so that a large `progress` cannot overflow before the limit applies.
  Current = static_cast<std::int32_t>(std::min<std::int64_t>(std::int64_t{Current} + progress, Target));
}

void ObjectivesManager::Connect() {
  const Json& loginSection = Hub().LoginManager->LoginData()["sobjs"];
  // The reply handler calls back on errors too, so a failed fetch still leads to Connected, with
  // an empty list.
  if (!loginSection.IsTable()) return Sync([this](const Objectives&) { SetState(SubSystemState::Connected); });
  OnFetchedObjectives("", loginSection);
  SetState(SubSystemState::Connected);
}

void ObjectivesManager::Sync(const Callback& cb) {
  Hub().ApiEndPoint()->Get("/objectives/fetch", {{"api", ObjectivesAPIVersion}}, MakeReplyHandler(cb));
}

void ObjectivesManager::Report(const std::vector<ObjectiveReport>& updates, const Callback& cb) {
  Json byCategory = Json::Table();
  for (const ObjectiveReport& update : updates) {
    // If no report is valid, the request is still sent, with an empty table.
    if (update.IsValid()) byCategory.Set(update.Category, Json::Table({{"_id", update.Id}, {"n", update.Increment}}));
  }
  Hub().ApiEndPoint()->Post("/objectives/report", {{"api", ObjectivesAPIVersion}, {"updates", byCategory}},
                            MakeReplyHandler(cb));
}

void ObjectivesManager::ResetObjectives() {
  Hub().ApiEndPoint()->Get("/objectives/reset", {{"api", ObjectivesAPIVersion}},
                           InSession([this](const std::string& error, const Json&) {
                             if (!error.empty()) return engine::log::Error("Could not reset objectives: {}", error);
                             // Listeners are not informed, and new objectives come only with the
                             // next Sync or Report.
                             objectives.clear();
                           }));
}

SubSystem::OnReply ObjectivesManager::MakeReplyHandler(const Callback& cb) {
  return InSession([this, cb](const std::string& error, const Json& table) {
    OnFetchedObjectives(error, table);
    if (cb) cb(objectives);
  });
}

void ObjectivesManager::OnFetchedObjectives(const std::string& error, const Json& table) {
  // Happens on errors too, so old objectives do not survive a failed request.
  objectives.clear();
  if (!error.empty()) engine::log::Error("OnFetchedObjectives {}", error);
  for (const auto& [key, value] : table.Members()) {
    if (value.IsTable()) objectives.emplace_back(value);
    // A null entry still takes a place in the list, as an invalid objective. Other values, such as
    // numbers, are skipped.
    if (value.IsNull()) objectives.emplace_back();
  }
  engine::NotifyAll("ObjectivesManager.OnFetchedObjectivesComplete", OnFetchedObjectivesComplete, objectives);
}

}  // namespace Hux::Zentro
