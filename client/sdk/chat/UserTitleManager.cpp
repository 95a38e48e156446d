/*
 * Keeps the tables of titles and ranks from the login data, and lets a UserTitle, which holds
 * little more than an id, look up its texts and colour there when asked. The file's `titles`
 * pointer connects the two: the manager sets it when constructed and clears it when destroyed, and
 * without it lookups give defaults. Connect fills the tables before it reads the player's earned
 * titles, because ReadTitles leaves out ids that TitleData lacks. Requests to change a title only
 * report the reply to their callback and leave these tables as they are.
 */
#include "client/sdk/chat/UserTitleManager.h"

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"

namespace Hux::Zentro {
namespace {

UserTitleManager* titles = nullptr;

constexpr int kTitleAPIVersion = 1;

// Returns a reference, so the default must outlive the call; there is one static object for each
// type. References into the map last only until Connect clears it, so callers should not keep
// them.
template <class Data>
const Data& FindOrDefault(const std::map<std::string, Data, std::less<>>* all, std::string_view id) {
  static const Data kDefault;
  if (!all) return kDefault;
  const auto found = all->find(id);
  return found == all->end() ? kDefault : found->second;
}

}  // namespace

// A title without "i" gets the largest 32-bit number, which puts it last in ascending order.
UserTitleData::UserTitleData(const engine::Json& data)
    : title(Dot::String("title", data, "unknown")),
      description(Dot::String("description", data)),
      rank(Dot::String("rank", data)),
      sortOrder(Dot::Integer("i", data, std::numeric_limits<std::int32_t>::max())) {}

// The name falls back to the id. This works because `id` is declared before `displayname` and is
// therefore initialized first.
UserRankData::UserRankData(const engine::Json& data)
    : id(Dot::String("id", data)),
      displayname(Dot::String("displayname", data, id)),
      color(Dot::Colour("color", data, engine::Color(0, 0, 0, 0))),
      priority(Dot::Integer("priority", data)) {}

const UserTitleData& UserTitle::titleData() const { return FindOrDefault(titles ? &titles->TitleData : nullptr, id); }
// Takes two lookups: the title's id gives its rank, and that gives the rank's data. If either is
// unknown, the default rank results.
const UserRankData& UserTitle::rankData() const { return FindOrDefault(titles ? &titles->RankData : nullptr, rank()); }

UserTitleManager* UserTitleManager::Instance() { return titles; }

UserTitleManager::UserTitleManager() {
  titles = this;
  On<Json>("new-title", &UserTitleManager::OnTitle);
}

UserTitleManager::~UserTitleManager() { titles = nullptr; }

void UserTitleManager::Connect() {
  const Json data = Dot::Object("usertitle", Hub().LoginManager->LoginData());
  TitleData.clear();
  RankData.clear();
  for (const auto& [id, title] : data["availableTitles"].Members()) {
    if (!title.IsNull()) TitleData.insert_or_assign(std::string(id), UserTitleData(title));
  }
  for (const Json& rank : data["ranks"].Items()) {
    if (UserRankData rankData(rank); !rankData.id.empty()) RankData.insert_or_assign(rankData.id, rankData);
  }
  LocalTitles = ReadTitles(data["localTitles"]);
  SetState(SubSystemState::Connected);
}

// Turns {"first": {"ts": 5}} into a title with id "first", earned at 5, provided that TitleData
// knows "first". The local `titles` hides the file's pointer of the same name.
std::vector<UserTitle> UserTitleManager::ReadTitles(const Json& data) const {
  std::vector<UserTitle> titles;
  for (const auto& [id, title] : data.Members()) {
    if (TitleData.contains(id)) titles.push_back({std::string(id), Dot::Integer("ts", title)});
  }
  return titles;
}

void UserTitleManager::OnTitle(const Json& payload) {
  const Json& newTitle = payload["newTitle"];
  const std::string id = Dot::String("id", newTitle);
  if (id.empty()) return;
  // The message may describe a title that was not in the login data. An entry that already exists
  // is kept unchanged.
  TitleData.try_emplace(id, newTitle);
  const UserTitle title{id, Dot::Integer("ts", newTitle, Time::Now())};
  // Titles compare by id alone, so a repeated message stops here even with another time, and
  // listeners are not notified twice.
  if (engine::Contains(LocalTitles, title)) return;
  LocalTitles.push_back(title);
  engine::NotifyAll("UserTitleManager.OnNewTitle", OnNewTitle);
  if (Dot::Bool("newRank", payload)) {
    engine::NotifyAll("UserTitleManager.OnNewRank", OnNewRank, Dot::String("highestRankId", payload));
  }
}

void UserTitleManager::SetActiveTitle(const std::string& titleId,
                                      Action<const std::string&, const UserTitle&, const std::string&> cb) {
  Hub().ApiEndPoint()->Post("/usertitle/activetitle/" + titleId, {{"api", kTitleAPIVersion}},
                            InSession([cb = std::move(cb)](const std::string& error, const Json& reply) {
                              cb(error, {Dot::String("activeTitleId", reply)}, Dot::String("highestRankId", reply));
                            }));
}

void UserTitleManager::clearTitle(Action<const std::string&> cb) {
  Hub().ApiEndPoint()->Post("/usertitle/clearTitle", {{"api", kTitleAPIVersion}},
                            InSession([cb = std::move(cb)](const std::string& error, const Json&) { cb(error); }));
}

void UserTitleManager::getUserTitles(Id uid, Action<const std::string&, const std::vector<UserTitle>&> cb) {
  // The player's own titles are answered from memory before this method returns; those of others
  // arrive later and pass through the same filter in ReadTitles.
  if (uid == Hub().LoginManager->LocalUserId()) return cb("", LocalTitles);
  Hub().ApiEndPoint()->Get("/usertitle/titles/" + uid.ToString(), {{"api", kTitleAPIVersion}},
                           InSession([this, cb = std::move(cb)](const std::string& error, const Json& reply) {
                             cb(error, ReadTitles(reply));
                           }));
}

}  // namespace Hux::Zentro
