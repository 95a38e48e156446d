/*
 * Keeps the computer players, who are read from the package once, and answers questions about
 * players of either kind. Load fills a vector sorted by uid and a map of translated texts; Find
 * and TextFor then search these without changing them. NameOf, FactionOf and PictureOf look among
 * the computer players first and turn to the stored accounts only for other uids. A computer
 * player gets an account only when FindOrCreatePlayer is asked for one.
 */
#include "standins/backend/routes/ComputerPlayers.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/Factions.h"
#include "engine/core/CsvReader.h"
#include "engine/core/Find.h"
#include "standins/backend/routes/Alliances.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Creates the account with the small town of the computer player's side, at their level. It does not list their base
// and armies, which the map already has.
void CreateComputerAccount(Call& call, const ComputerPlayer& computerPlayer) {
  const std::string town = Factions::IsKovant(computerPlayer.faction) ? "kovant_town" : "town";
  const Json player = call.players.ReadTown(town, computerPlayer.uid);
  // The edits below go through `player` after it has been stored, so they rely on the state and
  // `player` sharing the same contents.
  call.state[Players::PartNameOf(computerPlayer.uid)] = player;
  FindOrAddTable(player, "user").Set("name", computerPlayer.name);
  FindOrAddTable(player, "account.playerData").Set("pp", computerPlayer.picture);
  for (Json building : player["account"]["bases"][0]["buildingData"].Items()) {
    const std::string_view configId = building["buildingConfigId"].Text();  // ends in the level, such as "01"
    // Swaps the last two characters for the level, padded to two digits: at level 3, an id that
    // ends in "_01" then ends in "_03".
    building.Set("buildingConfigId",
                 fmt::format("{}{:02}", configId.substr(0, configId.size() - 2), computerPlayer.commonsLevel));
    building.Set("level", computerPlayer.commonsLevel);
  }
  const Json& config = call.Get<ComputerPlayers>().data;
  const Json& commanders = config["commanders"][computerPlayer.faction];
  for (Json commander : player["account"]["commanders"].Items()) {
    // The uid decides the commander, so the choice is the same each time: uid 1007 with five
    // commanders gives 1007 % 5 = 2, the third. All commanders of one account get the same id. The
    // faction's list must not be empty.
    commander.Set("commanderId", commanders[computerPlayer.uid % commanders.Size()]);
    commander.Set("level", computerPlayer.commonsLevel);
    // A deep copy, because the decks would otherwise be shared with the configuration and with
    // other accounts.
    commander.Set("decks", config["decks"][computerPlayer.faction].DeepCopy());
  }
  FindOrAddTable(player, "world").Remove("userEntities");
}

}  // namespace

void ComputerPlayers::Load(Call& call) {
  if (!all.empty()) return;  // the files never change
  constexpr std::string_view kLanguages = "text/Languages/", kFile = "/people.csv";
  for (const std::string& file : call.package.List()) {
    if (!file.starts_with(kLanguages) || !file.ends_with(kFile)) continue;
    const engine::Bytes bytes = call.package.Read(file);
    engine::CsvReader rows(engine::AsText(bytes));
    // Cuts out what lies between the two constants: "text/Languages/de/people.csv" has 28
    // characters, less 15 and 11, which leaves the 2 of "de".
    const std::string folder = file.substr(kLanguages.size(), file.size() - kLanguages.size() - kFile.size());
    // A row with only a key gets an empty text. If a key occurs twice in a folder, the later row
    // wins.
    for (std::vector<std::string> row; rows.Next(row);) texts_[folder + "/" + row[0]] = row.size() > 1 ? row[1] : "";
  }
  data = ReadTable(call.package, "text/standins/alliances.json");
  // The file must list people by ascending uid, because they are not sorted here: Find bisects
  // `all`, and the copies below count on from the last uid.
  for (const Json& each : data["people"].Items()) {
    all.push_back({.uid = Dot::Long("uid", each),
                   .name = Dot::String("name", each),
                   .faction = Dot::String("faction", each),
                   .alliance = Dot::String("alliance", each),
                   .rank = Dot::String("rank", each),
                   .picture = Dot::String("pp", each),
                   .character = Dot::String("character", each),
                   .commonsLevel = Dot::Integer("commons", each, 1)});
  }
  // The remaining computer players are copies of those above, with new names. The first copies join the alliances that
  // need more members.
  const std::vector<ComputerPlayer> models = all;
  std::int64_t uid = all.back().uid;
  for (const auto& [faction, names] : data["others"].Members()) {
    std::vector<std::string> alliances;
    for (const auto& [tag, alliance] : data["alliances"].Members()) {
      if (alliance["faction"].Text() == faction)
        alliances.insert(alliances.end(), alliance["others"].Integer(), std::string(tag));
    }
    for (std::size_t i = 0; i < names.Size(); ++i) {
      // Starts at a different model for each name and walks on, around the end if needed, to one
      // of the right faction. With 5 models, name 7 starts at model 2. The walk only ends if the
      // faction has at least one model.
      auto model = models.begin() + static_cast<std::ptrdiff_t>(i % models.size());
      while (model->faction != faction) model = std::next(model) == models.end() ? models.begin() : std::next(model);
      // Growing `all` may move its elements, which is why `model` points into the separate
      // `models`.
      ComputerPlayer& other = all.emplace_back(*model);
      // Counting up from the highest uid keeps `all` sorted and the uids unique.
      other.uid = ++uid;
      other.name = names[i].Text();
      other.alliance = i < alliances.size() ? alliances[i] : "";
      other.rank = i < alliances.size() ? "member" : "";
      // Copies stay at level 2 or 3, whatever their model has: 1 becomes 2, and 5 becomes 3.
      other.commonsLevel = std::clamp(other.commonsLevel, 2, 3);
    }
  }
}

const ComputerPlayer* ComputerPlayers::Find(std::int64_t uid) const {
  // The bisection gives the first uid that is not smaller, which may belong to somebody else,
  // hence the comparison below. The returned pointer stays valid as long as `all` does not change.
  const auto found = std::ranges::lower_bound(all, uid, {}, &ComputerPlayer::uid);
  return found == all.end() || found->uid != uid ? nullptr : &*found;
}

// Tries the language's own folder, then "common", and finally gives back the text itself. For
// "zh-Hans", a text id is looked up under "zhs/" and then under "common/".
std::string ComputerPlayers::TextFor(std::string_view language, std::string_view text) const {
  const std::string_view folder = language == "zh-Hans" ? "zhs" : language == "zh-Hant" ? "zht" : language;
  for (const std::string_view each : {folder, std::string_view("common")}) {
    if (const std::string* found = engine::FindByKey(texts_, fmt::format("{}/{}", each, text))) return *found;
  }
  return std::string(text);
}

Json FindOrCreatePlayer(Call& call, std::int64_t uid) {
  const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(uid);
  // An existing account is left as it is, so progress stored in it is not reset. The second search
  // below is needed to see an account that was created just now.
  if (computerPlayer && call.players.Find(uid).IsNull()) CreateComputerAccount(call, *computerPlayer);
  return call.players.Find(uid);
}

std::string NameOf(Call& call, std::int64_t uid) {
  const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(uid);
  return computerPlayer ? computerPlayer->name : Dot::String("user.name", call.players.Find(uid));
}

std::string FactionOf(Call& call, std::int64_t uid) {
  const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(uid);
  return computerPlayer ? computerPlayer->faction : Dot::String("user.faction", call.players.Find(uid));
}

// For other players, a picture they have chosen comes before that of their commander with the
// highest level. Among commanders of equal level the first one counts. Without commanders, or if
// the commander has no configuration, the result is empty.
std::string PictureOf(Call& call, std::int64_t uid) {
  if (const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(uid)) return computerPlayer->picture;
  const Json account = call.players.Find(uid)["account"];
  if (const std::string_view picture = account["playerData"]["pp"].Text(); !picture.empty())
    return std::string(picture);
  const auto commanders = account["commanders"].Items();
  const auto best =
      std::ranges::max_element(commanders, {}, [](const Json& commander) { return commander["level"].Integer(); });
  if (best == commanders.end()) return "";
  const auto* config = WorldRulesFacade::Instance().GetCommanderConfig((*best)["commanderId"].Text());
  return config ? config->radialSpriteName : "";
}

std::vector<std::int64_t> MembersOf(Call& call, std::int64_t aid) {
  std::vector<std::int64_t> members;
  // The keys of the table are uids as text. The result keeps the order of the table.
  for (const auto& [uid, member] : FindAlliance(call, aid)["members"].Members()) {
    members.push_back(IdOf(uid));
  }
  return members;
}

}  // namespace standins
