/*
 * Serves the game's data files, and tables that clients compare by a check to see what changed.
 * The routes in one table lead to small handlers: those under /autorefresh build their answer
 * through RefreshedData, and the dist routes send a single file's text. Both draw on the sets held
 * by DataFiles, which must be loaded before they are asked for, since an unloaded set counts as
 * unknown and throws. A file's hash is taken from its current text on each call, so a replaced
 * text shows up without further bookkeeping.
 */
#include "standins/backend/routes/Refreshed.h"

#include <fmt/format.h>

#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/RulesSets.h"

namespace standins {
namespace {

using engine::Json;

std::string HashOf(std::string_view text) {
  return engine::ToLower(Hux::Encoding::ToHexString(Hux::Digest::MD5().Hash(engine::AsBytes(text))));
}

Json ListFiles(Call& call, std::string_view set) {
  Json list = Json::List();
  // Appends the files whose names begin with the prefix, in name order as the map keeps them; an
  // empty prefix takes them all.
  const auto append = [&](const std::string& start) {
    for (const auto& [name, text] : call.Get<DataFiles>().Of(set)) {
      if (!name.starts_with(start)) continue;
      list.Append(Json::Table({{"name", name}, {"path", name}, {"hash", HashOf(text)}, {"url", ""}}));
    }
  };
  if (set != "pyxlocalization") {
    append("");
  } else {  // English stands in for what the player's own language lacks, so that comes last and counts
    // For a player whose lang is "de" the list holds the en_ files, then the de_ ones, and leaves
    // out those of other languages.
    const std::string own = fmt::format("{}_", call.player["lang"].Text());
    append("en_");
    // Without this test an English player would get each en_ file twice.
    if (own != "en_") append(own);
  }
  return list;
}

void SendFile(Call& call, std::string_view set) {
  const DataFiles::Files& files = call.Get<DataFiles>().Of(set);
  if (const auto file = files.find(call.rest); file != files.end()) {
    const engine::BytesView bytes = engine::AsBytes(file->second);
    call.file.emplace(bytes.begin(), bytes.end());
  } else {
    call.status = 404;
  }
}

void ReplaceFile(Call& call) {
  call.backend.SetFile(call.data["set"].Text(), std::string(call.data["name"].Text()),
                       std::string(call.data["text"].Text()));
}

// Those whose screens the game does not have yet.
Json HiddenFeatures() {
  Json features = Json::Table();
  for (const char* id : {"AllianceManagement", "AvE", "Bookmarks", "BoostHarvestSpeed", "Dailies", "DefendBase",
                         "EventCenter", "FrayLobby", "Offers", "PendingRallies", "SettingsMenu", "Store",
                         "crafting", "order", "tech", "techOrder"}) {
    features.Set(id, Json::Table({{"hidden", true}}));
  }
  return features;
}

void Refresh(Call& call) {
  // Only the part before the first slash counts: "gacha/1" gives "gacha". With no slash, find
  // returns npos and substr keeps the whole text.
  const std::string_view name = std::string_view(call.rest).substr(0, call.rest.find('/'));
  call.result = RefreshedData(call)[name];
  // This also turns down "combat", which RefreshedData leaves out.
  if (call.result.IsNull()) call.Refuse();
}

void RefreshGroup(Call& call) {
  // Built once, before the loop, as each build hashes the files anew.
  const Json data = RefreshedData(call);
  Json updates = Json::List();
  for (const Json& group : call.data["groups"].Items()) {
    Json update = data[group["name"].Text()];
    // An unknown group is left out of the reply, and the others are still answered.
    if (update.IsNull()) continue;
    // The updates form a list, not a table by name, so each entry has to carry its own.
    update.Set("name", group["name"]);
    updates.Append(update);
  }
  call.result.Set("updates", updates);
}

const Routes routes({{"GET /autorefresh/*", Refresh},
                     {"GET /autorefresh/grouprefresh", RefreshGroup},
                     {"GET /combat/list", [](Call& call) { call.result = ListFiles(call, "combat"); }},
                     {"GET /rules/dist/*", [](Call& call) { SendFile(call, "rules"); }},
                     {"GET /world/dist/*", [](Call& call) { SendFile(call, "world"); }},
                     {"GET /balancedata/dist/*", [](Call& call) { SendFile(call, "balancedata"); }},
                     {"GET /pyxlocalization/dist/*", [](Call& call) { SendFile(call, "pyxlocalization"); }},
                     {"GET /combat/dist/*", [](Call& call) { SendFile(call, "combat"); }},
                     {"SCRIPT file", ReplaceFile}});

}  // namespace

void DataFiles::Load(Call& call) {
  if (!sets_.empty()) return;  // a call that failed has changed nothing here
  for (const std::string_view set : kSets) {
    RulesSet joined = JoinSet(call.package, set);
    // Faults are only logged; the set is stored with whatever files were joined.
    for (const std::string& fault : joined.faults) engine::log::Error("{}", fault);
    sets_.emplace(set, std::move(joined.files));
  }
}

// Hands out the stored map itself, so a change made through the reference is what later calls
// list, hash and send.
DataFiles::Files& DataFiles::Of(std::string_view set) {
  const auto found = sets_.find(set);
  if (found == sets_.end()) throw std::invalid_argument("there is no set " + std::string(set));
  return found->second;
}

Json RefreshedData(Call& call) {
  // Still fits a 32-bit int, which ends at 2'147'483'647.
  constexpr int kNeverDue = 2'000'000'000;  // a push tells of what changes
  Json all = Json::Table();
  const auto add = [&](std::string_view name, std::string_view check, const Json& data) {
    // The name appears twice, as the key of the entry and again inside it: "gacha" becomes
    // {"gacha": {"check": "0", ..., "gacha": {}}}.
    all.Set(name, Json::Table({{"check", check}, {"refresh", kNeverDue}, {"cache", false}, {name, data}}));
  };
  add("featurekill", "0", Json::Table({{"features", HiddenFeatures()}}));
  add("gacha", "0", Json::Table());
  add("gamestore", "1^.main|0", Json::Table({{"items", Json::Table()}}));  // the store's check names its departments
  add("prizes", "0", Json::Table({{"prizes", Json::List()}, {"boxes", Json::List()}}));
  add("message", "0", Json::Table({{"messages", Json::List()}}));
  for (const std::string_view set : DataFiles::kSets) {
    if (set == "combat") continue;  // clients ask for its list by itself
    const Json list = ListFiles(call, set);
    // The list holds every file's hash, so one changed text changes the check too. For
    // pyxlocalization the list depends on the player's language, and so does its check.
    add(set, HashOf(list.ToText()), Json::Table({{"list", list}}));
  }
  return all;
}

}  // namespace standins
