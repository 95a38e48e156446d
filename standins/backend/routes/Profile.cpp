// Players' names, and their profiles as others see them.

#include "standins/backend/routes/Profile.h"

#include <algorithm>
#include <ranges>
#include <set>

#include "client/core/data/Dot.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/PlayerTexts.h"
#include "standins/backend/routes/Stats.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr int kMinNameLength = 2, kMaxNameLength = 24;

// Changes nothing and reports through `call.error`, which SetName reads before it takes a payment.
// The comparison ignores case, so "SERVER" is refused as well.
void CheckName(Call& call) {
  const std::string name = Dot::String("name", call.data);
  if (!IsValidName(call, name, kMinNameLength, kMaxNameLength)) return call.Refuse("ID_NEW_NAME_ERR_BAD");
  TakenNames takenNames;
  for (const char* official : {"Server", "Support", "System", "Admin", "Moderator"}) takenNames.Add(official);
  for (const ComputerPlayer& computerPlayer : call.Get<ComputerPlayers>().all) takenNames.Add(computerPlayer.name);
  for (const Json& player : call.players.AllActive()) {
    // The player's own name is left out, so that they can change just its capitals.
    if (!player.IsSameTree(call.player)) takenNames.Add(player["user"]["name"].Text());
  }
  if (takenNames.Has(name)) call.Refuse("ID_NEW_NAME_ERR_TAKEN");
}

// The first name that a player chooses is free. It counts as the second one, after the name that the game gave them.
void PayForName(Call& call) {
  constexpr int kFreeNames = 2;
  Json user = call.player["user"];
  // Without a stored counter, an existing name counts as one and a missing name as none. A
  // nameless player thus goes from 0 to 1 and from 1 to 2 for free, and pays from the third name
  // on.
  const int nameCount = Dot::Integer("numNames", user, user["name"].Text().empty() ? 0 : 1);
  const std::string& price = BalanceDataFacade::Instance().global_values().PlayerRenameCost;
  // Pay runs only when the free names are used up. If it fails, the early return leaves the
  // counter as it was.
  if (nameCount >= kFreeNames && !Pay(call, RedeemerObject::FromRedeemerString(price)))
    return call.Refuse("ID_NEW_NAME_ERR_PRICE");
  user.Set("numNames", nameCount + 1);
}

// `player` need not be the one who makes the call: RepairNames passes each player whose name has
// to change.
void Rename(Call& call, const Json& player, const std::string& name) {
  FindOrAddTable(player, "user").Set("name", name);
  World& world = World::Of(call, player);
  // The entities on the map carry their own copy of the name, so each has to be stored again. The
  // loop walks a deep copy of the list, so that changes to the list during Put cannot disturb it.
  for (const Json& own : player["world"]["userEntities"].DeepCopy().Items()) {
    const World::Entity entity = world.FindEntity(own["eid"].Text());
    if (!entity) continue;
    WorldShared::EntityData renamedEntity = *entity;
    renamedEntity.playerName = name;
    world.Put(call, renamedEntity);
  }
}

// Returns null if there is no such player.
Json ProfileData(Call& call, std::int64_t uid) {
  const std::string name = NameOf(call, uid);
  if (name.empty()) return {};
  const Json player = call.players.Find(uid);
  const Json alliance = AllianceOf(call, uid);
  const ComputerPlayer* computerPlayer = call.Get<ComputerPlayers>().Find(uid);
  // Computer players take their level from their own data, so it is wrapped in the same tables
  // that a stored account has.
  const Json levels = computerPlayer
                          ? Json::Table({{"xp", Json::Table({{"last_awarded_level", computerPlayer->commonsLevel}})}})
                          : player["account"]["levelrewards"];
  const Json speaker = computerPlayer ? call.player : player;  // computer players speak all languages
  // A language of "de" becomes "ID_LANGUAGE_DE", and a missing one stays an empty text.
  const std::string_view language = speaker["lang"].Text();
  // Clients translate text ids, but would show a language code as it is.
  const std::string languageName = language.empty() ? "" : "ID_LANGUAGE_" + engine::ToUpper(language);
  Json profile = Json::Table({{"uid", uid},
                              {"name", name},
                              {"puid", fmt::format("P{}", uid)},
                              {"lang", languageName},
                              {"gamestats", StatsOf(call, uid)},
                              {"levelrewards", levels},
                              {"cid", computerPlayer ? Json(World::kContinent) : player["world"]["cid"]},
                              {"faction", Json::Table({{"id", FactionOf(call, uid)}})},
                              {"playerData", Json::Table({{"pp", PictureOf(call, uid)}})}});
  // The last login and the title come from the stored player, so they are left out if there is
  // none.
  if (!player.IsNull()) {
    profile.Set("time_last", player["lastLogin"]);
    profile.Set("usertitle", ActiveTitleData(call, player));
  }
  if (alliance.IsNull()) return profile;
  profile.Set("aid", Aid(alliance));
  profile.Set("tag", alliance["tag"]);
  // The alliance is described for the player who is acting in the call, so the same profile can
  // differ between readers. NotifyOfProfile therefore builds it anew for each of them.
  profile.Set("alliance", AllianceData(call, call.Uid(), alliance));
  return profile;
}

// The order matters: a refused name must cost nothing, and a name that could not be paid for must
// not be stored. The notifications come after Rename because they read the new name from the
// player.
void SetName(Call& call) {
  CheckName(call);
  if (call.error.IsNull()) PayForName(call);
  if (!call.error.IsNull()) return;
  Rename(call, call.player, Dot::String("name", call.data));
  NotifyOfMemberChange(call, call.Uid());
  NotifyOfProfile(call);
  call.result.Set("user", call.player["user"]);
}

void SendProfile(Call& call) {
  call.result = ProfileData(call, Dot::Long("uid", call.data));
  if (call.result.IsNull()) call.Refuse();
}

// Ids without a player are left out, so the reply can be shorter than the request and has to be
// matched by `uid`, not by position.
void SendProfiles(Call& call) {
  constexpr std::size_t kMaxProfiles = 200;
  Json profiles = Json::List();
  for (const Json& uid : call.data["uids"].Items() | std::views::take(kMaxProfiles)) {
    if (const Json profile = ProfileData(call, uid.Integer()); !profile.IsNull()) profiles.Append(profile);
  }
  call.result.Set("users", profiles);
}

// Finds players, including computer players, by a part of their names.
void FindProfiles(Call& call) {
  constexpr std::size_t kMaxFound = 50;
  const std::string part = engine::ToLower(Dot::String("name", call.data));
  // Clamping comes before the conversion, because a negative number would turn into a huge
  // unsigned one. A request for 500 gives at most 50, and one for -1 gives none.
  const auto maxCount =
      static_cast<std::size_t>(std::clamp<std::int64_t>(Dot::Long("maxResults", call.data), 0, kMaxFound));
  std::vector<std::int64_t> uids;
  // Computer players come first in the list, so they also fill a small result first.
  for (const ComputerPlayer& computerPlayer : call.Get<ComputerPlayers>().all) uids.push_back(computerPlayer.uid);
  for (const Json& player : call.players.AllActive()) {
    if (IsHumanPlayer(Uid(player))) uids.push_back(Uid(player));
  }
  Json profiles = Json::List();
  for (const std::int64_t uid : uids) {
    // An empty part would be found in every name, so it ends the search with an empty list.
    if (part.empty() || profiles.Size() == maxCount) break;
    if (engine::ContainsText(engine::ToLower(NameOf(call, uid)), part)) profiles.Append(ProfileData(call, uid));
  }
  call.result.Set("users", profiles);
}

// Players can only use the picture of a commander that they have.
void SetPicture(Call& call, const Json& command) {
  // The command names a picture and not a commander, so the rows of the player's commanders are
  // searched for it. A commander without a row matches nothing.
  const auto isTheirs = [&](const Json& commander) {
    const auto* row = WorldRulesFacade::Instance().GetCommanderConfig(commander["commanderId"].Text());
    return row && row->radialSpriteName == command["profile"].Text();
  };
  if (std::ranges::none_of(call.player["account"]["commanders"].Items(), isTheirs)) return call.Refuse();
  FindOrAddTable(call.player, "account.playerData").Set("pp", command["profile"]);
  NotifyOfProfile(call);
}

const Routes routes({{"POST /account/check-name", CheckName},
                     {"POST /account/name", SetName},
                     {"POST /userprofile/", SendProfile},
                     {"POST /userprofile/bulk", SendProfiles},
                     {"POST /userprofile/find", FindProfiles},
                     {"POST /world/zindleCommand/Player/SetProfilePicture", DoCommand<SetPicture>}});

// Keeps all names that are valid and free. Replaces each other name by its valid part, or by `fallback` if there is
// none, and adds a number if the result is taken.
std::vector<std::string> ValidUniqueNames(Call& call, std::vector<std::string> names, std::string_view fallback,
                                          TakenNames taken) {
  constexpr int kMinLength = 3;  // also enough for the name of an alliance
  // These pointers lead into `names`, so that vector must not grow or shrink until the second loop
  // is done.
  std::vector<std::string*> otherNames;
  for (std::string& name : names) {
    // Names that can stay are settled first, so that no replacement takes one of them. With the
    // fallback "Settler", the names "" and "Settler" become "Settler 2" and "Settler", although
    // the empty one comes first.
    const bool isFree = IsValidName(call, name, kMinNameLength, kMaxNameLength) && !taken.Has(name);
    if (isFree) {
      taken.Add(name);
    } else {
      otherNames.push_back(&name);
    }
  }
  for (std::string* name : otherNames) {
    // Cutting to 24 - 5 = 19 characters leaves room for a space and a number of up to four digits.
    std::string validPart = ValidPartOfName(call, *name, kMinLength, kMaxNameLength - 5);  // with room for the number
    if (validPart.empty()) validPart = fallback;
    *name = validPart;
    for (int number = 2; taken.Has(*name); ++number) *name = fmt::format("{} {}", validPart, number);
    taken.Add(*name);
  }
  // The order is kept, because RepairNames compares old and new names by index.
  return names;
}

}  // namespace

void NotifyOfProfile(Call& call) {
  const std::int64_t uid = call.Uid();
  call.Push("UserProfileManager", "update", ProfileData(call, uid));
  const std::vector<std::int64_t> members = MembersOf(call, Aid(AllianceOf(call, uid)));
  // The set merges members and friends, so somebody who is both gets a single push.
  std::set<std::int64_t> others(members.begin(), members.end());
  for (const Json& each : call.player["friends"].Items()) others.insert(each.Integer());
  for (const std::int64_t other : others) {
    if (other == uid || !call.backend.IsConnected(other)) continue;
    Json profile;
    {
      // While `reader` exists, the call acts for the other player, so ProfileData describes the
      // alliance as that player may see it. The block ends this before the push and the next turn
      // of the loop.
      const ActingFor reader(call, call.players.Find(other));
      profile = ProfileData(call, uid);
    }
    call.Push(other, "UserProfileManager", "update", profile);
  }
}

void RepairNames(Call& call) {
  Json doneRepairs = call.state["mended"];
  if (doneRepairs["names"].Bool()) return;
  doneRepairs.Set("names", /*value=*/true);
  TakenNames playerNames;
  for (const ComputerPlayer& computerPlayer : call.Get<ComputerPlayers>().all) playerNames.Add(computerPlayer.name);
  std::vector<Json> players, alliances;
  std::vector<std::string> names;
  for (Json player : call.players.All()) {
    // Nameless players are skipped and do not become "Settler", so their first own choices stay
    // free. `players` and `names` grow together, since the loop below pairs them by index.
    if (!IsHumanPlayer(Uid(player)) || player["user"]["name"].Text().empty()) continue;
    players.push_back(player);
    names.emplace_back(player["user"]["name"].Text());
    if (!IsLanguageCode(player["lang"].Text())) player.Remove("lang");
  }
  std::vector<std::string> freeNames = ValidUniqueNames(call, names, "Settler", playerNames);
  for (std::size_t i = 0; i < players.size(); ++i) {
    // Names that were fine are left alone, which also spares storing all entities of those players
    // again.
    if (freeNames[i] != names[i]) Rename(call, players[i], freeNames[i]);
  }
  if (!call.state.Has("alliances")) return;
  names.clear();
  for (const auto& [aid, summary] : call.state["alliances"].DeepCopy().Members()) {
    alliances.push_back(FindAlliance(call, IdOf(aid)));
    names.emplace_back(summary["name"].Text());
    if (!IsLanguageCode(alliances.back()["lang"].Text())) alliances.back().Remove("lang");
  }
  // Alliances start with no taken names, so they have to differ from each other but may share a
  // name with a player.
  freeNames = ValidUniqueNames(call, names, "Alliance", {});
  for (std::size_t i = 0; i < alliances.size(); ++i) {
    if (freeNames[i] == names[i]) continue;
    alliances[i].Set("name", freeNames[i]);
    NotifyOfAllianceChange(call, alliances[i]);
  }
}

}  // namespace standins
