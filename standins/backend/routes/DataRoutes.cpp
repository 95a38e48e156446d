/*
 * Serves the game's data files and answers the DATA routes through which clients refresh parts of
 * their data. DataFiles holds the sets of files; clients first get a list with names and hashes,
 * then fetch files by name. RunDataRoute wraps the handler of a DATA route for single, grouped and
 * complete replies alike. UpdateRules turns three of the sets into the parsed rules that handlers
 * read, and does so again after files have changed.
 */
#include "standins/backend/routes/DataRoutes.h"

#include <fmt/format.h>

#include <set>
#include <utility>

#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RulesHelper.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/RulesSets.h"

namespace standins {
namespace {

using engine::Json;

// Gives the MD5 hash in lower-case hex digits. It identifies contents, for files in lists and for
// the "check" of a part.
std::string HashOf(std::string_view text) {
  return engine::ToLower(Hux::Encoding::ToHexString(Hux::Digest::MD5().Hash(engine::AsBytes(text))));
}

Json ListFiles(Call& call, std::string_view set) {
  Json list = Json::List();
  // Adds the files whose names begin with `start`; an empty start matches all of them.
  const auto append = [&](const std::string& start) {
    for (const auto& [name, text] : call.Get<DataFiles>().FilesOf(set)) {
      if (!name.starts_with(start)) continue;
      list.Append(Json::Table({{"name", name}, {"path", name}, {"hash", HashOf(text)}, {"url", ""}}));
    }
  };
  if (set != "pyxlocalization") {
    append("");
  } else {  // later texts replace earlier ones, so English only remains where the player's language has no text
    // The underscore belongs to the prefix, so "de" selects "de_" names and not those of a longer
    // code that begins alike. The check below keeps English files from being listed twice.
    const std::string languagePrefix = fmt::format("{}_", call.player["lang"].Text());
    append("en_");
    if (languagePrefix != "en_") append(languagePrefix);
  }
  return list;
}

void SendFile(Call& call, std::string_view set) {
  const DataFiles::Files& files = call.Get<DataFiles>().FilesOf(set);
  // The rest of the path is the file's name, exactly as ListFiles gives it in "path". An unknown
  // name is answered with 404, while an unknown set throws in FilesOf.
  if (const std::string* text = engine::FindByKey(files, call.pathSuffix)) {
    const engine::BytesView bytes = engine::AsBytes(*text);
    call.file.emplace(bytes.begin(), bytes.end());
  } else {
    call.status = 404;
  }
}

void ReplaceFile(Call& call) {
  call.backend.SetFile(call.data["set"].Text(), std::string(call.data["name"].Text()),
                       std::string(call.data["text"].Text()));
}

// Parses a set of the game's data. Ignores errors in it, because clients load the same files and report them.
template <class Root>
std::shared_ptr<const Root> ParseSet(const DataFiles::Files& files) {
  const auto root = std::make_shared<Root>();
  RulesHelper::Findings findings;
  // Files is a sorted map, so the files are read in the order of their names, not in the order in
  // which they were added or replaced.
  for (const auto& [name, text] : files) RulesHelper::PopulateTable(*root, text, name, &findings);
  return root;
}

// The game cannot move a base to the home of its alliance yet, so the map's menu must not offer it.
void SendFeatures(Call& call) {
  const Json hiddenFeature = Json::Table({{"hidden", true}});
  call.result.Set("featurekill", Json::Table({{"features", Json::Table({{"TeleportBaseToHome", hiddenFeature}})}}));
}

void SendFileList(Call& call, std::string_view set) {
  call.result.Set(set, Json::Table({{"list", ListFiles(call, set)}}));
}

// Runs a handler on a fresh result that holds the defaults, and returns what it made of it. The
// caller's own result is put aside meanwhile and restored afterwards, so several routes can run
// within one call. For the route "DATA rules" the data is expected under "rules".
Json RunDataRoute(Call& call, const Routes::Route& route) {
  constexpr int kNeverDue = 2'000'000'000;  // clients learn of changes by a push
  const std::string_view name = route.name.substr(route.name.find(' ') + 1);
  const Json before = std::exchange(call.result, Json::Table({{"refresh", kNeverDue}, {"cache", false}}));
  route.handler(call);
  Json part = std::exchange(call.result, before);
  // A handler may set its own "check". Otherwise it is the hash of the data alone, so it changes
  // exactly when the text of the data does.
  if (!part.Has("check")) part.Set("check", HashOf(part[name].ToText()));
  return part;
}

void Refresh(Call& call) {
  // Only the part before the first slash names the route: "rules/abc" and "rules" both lead to
  // "DATA rules".
  const Routes::Route* route = Routes::Find("DATA " + call.pathSuffix.substr(0, call.pathSuffix.find('/')));
  if (!route) return call.Refuse();
  call.result = RunDataRoute(call, *route);
}

void RefreshGroup(Call& call) {
  Json updates = Json::List();
  std::set<const Routes::Route*> answeredRoutes;
  for (const Json& group : call.data["groups"].Items()) {
    const Routes::Route* route = Routes::Find(fmt::format("DATA {}", group["name"].Text()));
    // Unknown names are skipped rather than refused, so the other groups still get their answer. A
    // group that is asked for twice is answered once.
    if (!route || !answeredRoutes.insert(route).second) continue;
    Json update = RunDataRoute(call, *route);
    update.Set("name", group["name"]);
    updates.Append(update);
  }
  call.result.Set("updates", updates);
}

// The exact path "grouprefresh" has to win over the pattern before it, because Refresh would look
// for a route "DATA grouprefresh", which this table does not have.
const Routes routes({{"GET /autorefresh/*", Refresh},
                     {"GET /autorefresh/grouprefresh", RefreshGroup},
                     {"DATA featurekill", SendFeatures},
                     {"DATA rules", [](Call& call) { SendFileList(call, "rules"); }},
                     {"DATA world", [](Call& call) { SendFileList(call, "world"); }},
                     {"DATA balancedata", [](Call& call) { SendFileList(call, "balancedata"); }},
                     {"DATA pyxlocalization", [](Call& call) { SendFileList(call, "pyxlocalization"); }},
                     {"GET /combat/list", [](Call& call) { call.result = ListFiles(call, "combat"); }},
                     {"GET /rules/dist/*", [](Call& call) { SendFile(call, "rules"); }},
                     {"GET /world/dist/*", [](Call& call) { SendFile(call, "world"); }},
                     {"GET /balancedata/dist/*", [](Call& call) { SendFile(call, "balancedata"); }},
                     {"GET /pyxlocalization/dist/*", [](Call& call) { SendFile(call, "pyxlocalization"); }},
                     {"GET /combat/dist/*", [](Call& call) { SendFile(call, "combat"); }},
                     {"SCRIPT file", ReplaceFile}});

}  // namespace

void DataFiles::Load(Call& call) {
  if (!sets_.empty()) return;  // failed calls have not changed the files, so there is nothing to reload
  for (const std::string_view set : kSets) {
    RulesSet joinedSet = JoinSet(call.package, set);
    // Errors are only logged; the files that could be joined are still served.
    for (const std::string& error : joinedSet.errors) engine::log::Error("{}", error);
    sets_.emplace(set, std::move(joinedSet.files));
  }
}

void DataFiles::UpdateRules() {
  // Both counts start at 0, so the test for `rules` is what makes the first call read them.
  if (rules && rulesChanges_ == changeCount) return;
  rulesChanges_ = changeCount;  // before reading, so that contradictory files are read only once
  try {
    // The pointer is replaced only after all three sets have been parsed and combined. If that
    // throws, `rules` still holds the previous data.
    rules = std::make_shared<const GameData>(ParseSet<Rules>(FilesOf("rules")), ParseSet<WorldRules>(FilesOf("world")),
                                             ParseSet<BalanceData>(FilesOf("balancedata")));
  } catch (const std::exception& error) {
    // At the first attempt there are no old rules to keep, so the error goes on to the caller.
    if (!rules) throw;
    engine::log::Warning("The backend keeps its old rules, because the new ones contradict each other: {}",
                         error.what());
  }
}

DataFiles::Files& DataFiles::FilesOf(std::string_view set) {
  Files* files = engine::FindByKey(sets_, set);
  if (!files) throw std::invalid_argument("unknown set " + std::string(set));
  return *files;
}

Json AllRouteData(Call& call) {
  Json all = Json::Table();
  for (const Routes::Route* route : Routes::All("DATA")) {
    const std::string_view name = route->name.substr(route->name.find(' ') + 1);
    const Json part = RunDataRoute(call, *route);
    // Leaves out routes whose handler has set nothing under their name, as "odr" does when there
    // is no content.
    if (part.Has(name)) all.Set(name, part);
  }
  return all;
}

}  // namespace standins
