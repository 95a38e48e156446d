#include "standins/backend/routes/Refreshed.h"

#include "standins/backend/Routes.h"

namespace standins {
namespace {

using engine::Json;

Json MakeData() {
  constexpr int kNeverDue = 2'000'000'000;  // the data stays as it is while this program runs
  const Json noFiles = Json::Table({{"list", Json::List()}});
  const std::initializer_list<std::pair<std::string_view, Json>> sets = {
      {"featurekill", Json::Table({{"features", Json::Table()}})},
      {"gacha", Json::Table()},
      {"gamestore", Json::Table({{"items", Json::Table()}})},
      {"prizes", Json::Table({{"prizes", Json::List()}, {"boxes", Json::List()}})},
      {"message", Json::Table({{"messages", Json::List()}})},
      {"rules", noFiles},
      {"balancedata", noFiles},
      {"world", noFiles},
      {"pyxlocalization", noFiles},
  };
  Json all = Json::Table();
  for (const auto& [name, data] : sets) {
    const std::string_view check = name == "gamestore" ? "1^.main|0" : "0";  // the store's names its departments
    all.Set(name, Json::Table({{"check", check}, {"refresh", kNeverDue}, {"cache", false}, {name, data}}));
  }
  return all;
}

void Refresh(Call& call) {
  const std::string_view name = std::string_view(call.rest).substr(0, call.rest.find('/'));
  call.result = RefreshedData()[name];
  if (call.result.IsNull()) call.Refuse("ID_ZENTRO_ERROR_UNKNOWN");
}

void RefreshGroup(Call& call) {
  Json updates = Json::List();
  for (const Json& group : call.data["groups"].Items()) {
    Json update = RefreshedData()[group["name"].Text()].DeepCopy();
    if (update.IsNull()) continue;
    update.Set("name", group["name"]);
    updates.Append(update);
  }
  call.result.Set("updates", updates);
}

const Routes routes({{"GET /autorefresh/*", Refresh}, {"GET /autorefresh/grouprefresh", RefreshGroup}});

}  // namespace

const Json& RefreshedData() {
  static const Json data = MakeData();
  return data;
}

}  // namespace standins
