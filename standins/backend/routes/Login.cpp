// Signing in, and the players that one identity may have.

#include "standins/backend/routes/Login.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/rules/Factions.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Bundles.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Instances.h"
#include "standins/backend/routes/Invites.h"
#include "standins/backend/routes/Logs.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Migration.h"
#include "standins/backend/routes/PlayerTexts.h"
#include "standins/backend/routes/Profile.h"
#include "standins/backend/routes/Rallies.h"
#include "standins/backend/routes/Sites.h"
#include "standins/backend/routes/Stats.h"
#include "standins/backend/routes/Stores.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// The identity that a client claims to have. This stand-in does not verify it.
struct Identity {
  explicit Identity(const Json& data)
      : authenticator(Dot::String("authenticator", data)),
        id(Dot::String({"credentials.udid", "credentials.id"}, data)) {}
  bool IsValid() const {
    constexpr std::size_t kMaxLength = 1000;  // limits what anybody can make the backend store
    return !authenticator.empty() && !id.empty() && authenticator.size() + id.size() <= kMaxLength;
  }
  bool Has(const Json& player) const {  // false for a deactivated player
    return IsValid() && player["auth"][authenticator]["id"].Text() == id && !player["hasLeft"].Bool();
  }
  Json Data() const { return Json::Table({{"id", id}}); }

  const std::string authenticator, id;
};

Json AccountSummary(const Json& player) { return Json::Table({{"user", player["user"]}, {"auth", player["auth"]}}); }

void Init(Call& call) {
  // This stand-in can't verify players with these services.
  call.result = Json::Table({{"auth", Json::Table({{"facebook", false}, {"google", false}})}});
}

void Enumerate(Call& call) {
  constexpr std::size_t kMaxIdentities = 10;  // of one device
  call.result = Json::List();
  for (const auto& [authenticator, credentials] : call.data["auth"].Members() | std::views::take(kMaxIdentities)) {
    const Identity identity(Json::Table({{"authenticator", authenticator}, {"credentials", credentials}}));
    const Json player = call.players.FindByIdentity(identity.authenticator, identity.id);
    if (!player.IsNull()) call.result.Append(AccountSummary(player));
  }
}

void PreLogin(Call&) {}

// Dates a new player's log, plans the mail from a second commander, and applies the switches for new players, such as
// `--battle`. For players without a side, who have no army, and on a tutorial island, where the player is alone, it
// only dates the log.
void SetUpNewPlayer(Call& call) {
  DateInitialLogEntries(call);
  if (World::IsNewcomer(call.player)) return;
  ScheduleRecruitMail(call);
  const std::string& battle = call.backend.Settings().battle;
  if (!battle.empty()) StartBattleWithOptions(call, Json::Table({{"state", battle}}));
  const std::string& rank = call.backend.Settings().alliance;
  if (rank.empty()) return;
  const std::int64_t uid = call.Uid();
  const bool hasSession = call.player.Has("session");  // otherwise the client gets the alliance at login
  call.player.Set("hasJoined", /*value=*/true);        // so that there is no gift for joining
  SetMembership(call, uid, FindOpenAllianceId(call, uid), rank, hasSession ? Notify::ByPush : Notify::ByReply);
  OccupyNearestSite(call, Aid(AllianceOf(call, uid)));
  if (!call.backend.Settings().ave.empty()) BeginQuickRun(call);
}

// Stores the time zone that the device reports. Accepts a new one only once a day: daily prices reset at the player's
// midnight, and repeatedly changing the zone would reset them each time.
void UpdateTimezone(Call& call) {
  constexpr std::int64_t kMaxOffsetSeconds = 14 * 3600;  // from UTC to the farthest zone
  const std::int64_t zone = std::clamp(Dot::Long("tz", call.data), -kMaxOffsetSeconds, kMaxOffsetSeconds);
  Json user = call.player["user"];
  if (zone == user["tz"].Integer() || call.Now() < call.player["tzSince"].Integer() + Hux::Time::kSecondsPerDay) return;
  user.Set("tz", zone);
  call.player.Set("tzSince", call.Now());
}

void Login(Call& call) {
  const Identity identity(call.data);
  if (!identity.IsValid()) return call.Refuse();
  RepairNames(call);
  MigrateWorld(call);
  call.player = call.players.FindByIdentity(identity.authenticator, identity.id);
  const bool isNew = call.player.IsNull();
  if (isNew) call.player = call.players.Create(identity.authenticator, identity.id);
  const std::string lang = Dot::String("lang", call.data);
  if (IsLanguageCode(lang)) call.player.Set("lang", lang);
  UpdateTimezone(call);
  if (isNew) SetUpNewPlayer(call);
  RemoveExpiredRewards(call);
  HideMissingReplays(call);
  RecordLoginDuringBattles(call);
  call.result = Json::Table({{"stoken", call.players.BeginSession(call.player)},
                             {"auth_data", identity.Data()},
                             {"user", call.player["user"]}});
}

// ---- Several players of one identity

// Creates another player. The client then signs in again.
void AddPlayer(Call& call) {
  const Identity identity(call.data);
  if (!identity.IsValid()) return call.Refuse();
  call.players.Create(identity.authenticator, identity.id).Set("isNew", /*value=*/true);
  call.result.Set("disconnect", /*value=*/true);
}

void SwitchPlayer(Call& call) {
  const Identity identity(call.data);
  const Json target = call.players.Find(Dot::Long("target", call.data));
  if (!identity.Has(target)) return call.Refuse();
  call.players.ChooseForLogin(target);
  call.result.Set("disconnect", /*value=*/true);
}

void ListPlayers(Call& call) {
  const Identity identity(call.data);
  Json accounts = Json::List();
  for (const Json& player : call.players.All()) {
    if (identity.Has(player)) accounts.Append(AccountSummary(player));
  }
  call.result.Set("accounts", accounts);
}

// Returns the accounts of the person behind this player, one for each side.
void SendAccounts(Call& call) {
  for (const Json& other : call.players.Accounts(call.player)) {
    const Json &user = other["user"], &account = other["account"];
    const Json summary = Json::Table({{"name", user["name"]},
                                      {"cid", other["world"]["cid"]},
                                      {"gameStats", Json::Table({{"cul", StatsOf(call, Uid(other))["cul"]}})},
                                      {"levelrewards", account["levelrewards"]}});
    if (Factions::IsTehlani(user["faction"].Text())) call.result.Set("tehlaniAccount", summary);
    if (Factions::IsKovant(user["faction"].Text())) call.result.Set("kovantAccount", summary);
  }
}

// Returns the name of the town in which a player begins, or an empty string if there is no such town. Only developers
// can choose how large it is.
std::string StartingTownOf(const Call& call, std::string_view faction, std::string_view templateName) {
  const char* side = Factions::IsKovant(faction) ? "kovant_" : "";
  // A player who began with the tutorial also gets it on the other side.
  const bool isNewcomer = call.player["account"]["nueData"]["version"].Integer() > 0;
  if (templateName == "NUE" || templateName.empty()) return fmt::format("{}{}", side, isNewcomer ? "island" : "town");
  const bool isAllowed = call.backend.Settings().allowsCheats && (templateName == "Default" || templateName == "Max");
  return isAllowed ? fmt::format("{}{}", side, templateName == "Max" ? "city" : "town") : "";
}

// Restarts the player's account on that side and in that town. Keeps the settings, the name, and when personal events
// began. The session continues, so the new account gets its goals and mail here, not at login.
void RestartOnSide(Call& call, std::string_view faction, std::string_view town) {
  const Json start = call.players.ReadTown(town, call.Uid());
  Json account = start["account"];
  account.Set("ds", call.player["account"]["ds"]);
  const Json eventStarts = call.player["account"]["playerData"]["cLog"];
  if (eventStarts.IsTable()) FindOrAddTable(account, "playerData").Set("cLog", eventStarts);
  call.player.Set("account", account);
  call.player.Set("world", start["world"]);
  FindOrAddTable(call.player, "user").Set("faction", faction);
  ClearStores(call);
  call.player.Remove("inbox");  // its pictures depend on the side
  SetUpNewPlayer(call);
  BeginBundles(call);
  call.Push("MessageManager", "refresh", Json::Table({{"immediate", true}}));
  call.Push("NUEDataManager", "dataUpdated", account["nueData"]);
}

// Lets a player without a side choose one. Other players continue with their account on the chosen side. If they have
// none there yet, creates it with a copy of their settings.
void SwitchFaction(Call& call) {
  const std::string faction = Dot::String("faction", call.data);
  if (!Factions::IsTehlani(faction) && !Factions::IsKovant(faction)) return call.Refuse();
  const std::string templateName = Dot::String("template", call.data);
  const std::string town = StartingTownOf(call, faction, templateName);
  if (town.empty()) return call.Refuse(fmt::format("^Unknown template: {}", templateName));
  const bool isUndecided = call.player["user"]["faction"].Text().empty();
  const std::vector<Json> accounts = call.players.Accounts(call.player);
  const Json* accountOfSide =
      engine::Find(accounts, faction, [](const Json& account) { return account["user"]["faction"].Text(); });
  if (accountOfSide) {
    if (isUndecided) call.players.EndSession(call.player);  // the client has to sign in again
    call.player = *accountOfSide;
    call.players.ChooseForLogin(call.player);
  } else if (isUndecided) {
    RestartOnSide(call, faction, town);
    if (World::IsOnIsland(call.player)) NotifyOfIslandSpeedBuff(call);
  } else {
    const Json settings = call.player["account"]["ds"]["profile"].DeepCopy();
    call.player = call.players.CreateIn(town, call.player["auth"].DeepCopy());
    FindOrAddTable(call.player, "account.ds").Set("profile", settings);
    SetUpNewPlayer(call);
  }
  SendWorldData(call);
}

// Deactivates a player: nobody can sign in as them anymore, and everything they own leaves the map. The session
// continues until another player has been chosen.
void DeactivatePlayer(Call& call) {
  call.player.Set("hasLeft", /*value=*/true);
  LeaveRallies(call);
  RemoveInvitesOf(call, call.Uid());  // otherwise an alliance could still let them in
  SetMembership(call, call.Uid(), 0);
  World& world = World::Of(call);
  for (const Json& own : Json(call.player["world"]["userEntities"].DeepCopy()).Items()) {
    if (const World::Entity entity = world.FindEntity(own["eid"].Text())) world.Remove(call, entity);
  }
  World::LeaveIsland(call);
}

// ---- Several identities of one player

void ListIdentities(Call& call) {
  call.result = Json::List();
  for (const auto& [authenticator, identity] : call.player["auth"].Members()) {
    call.result.Append(Json::Table({{"authenticator", authenticator}, {"auth_data", identity}}));
  }
}

void Link(Call& call) {
  const Identity identity(call.data);
  if (!identity.IsValid()) return call.Refuse();
  const Json owner = call.players.FindByIdentity(identity.authenticator, identity.id);
  if (!owner.IsNull() && !owner.IsSameTree(call.player)) {
    return call.Refuse("ID_ZENTRO_ERROR_LINK_ALREADY_LINKED",
                       Json::Table({{"already_linked", true}, {"auth_data", identity.Data()}}));
  }
  FindOrAddTable(call.player, "auth").Set(identity.authenticator, identity.Data());
  call.result = Json::Table({{"user", call.player["user"]}, {"auth_data", identity.Data()}});
}

void Unlink(Call& call) {
  Json identities = call.player["auth"];
  const std::string authenticator = Dot::String("authenticator", call.data);
  const bool isTheirs =
      identities.Has(authenticator) && identities[authenticator]["id"].Text() == Dot::String("aid", call.data);
  if (!isTheirs || identities.Size() < 2) return call.Refuse();  // the player needs one to sign in again
  identities.Remove(authenticator);
}

const Routes routes({{"POST /auth/init", Init, Routes::Anybody},
                     {"POST /auth/enumerate", Enumerate, Routes::Anybody},
                     {"POST /auth/prelogin", PreLogin, Routes::Anybody},
                     {"POST /auth/login", Login, Routes::Anybody},
                     {"POST /auth/users/new", AddPlayer},
                     {"POST /auth/users/switch", SwitchPlayer},
                     {"GET /auth/users/list", ListPlayers},
                     {"GET /player/fetchAccountSelectData", SendAccounts},
                     {"POST /player/switch_faction", SwitchFaction},
                     {"POST /account/deactivateUid", DeactivatePlayer},
                     {"GET /account", ListIdentities},
                     {"POST /account/link", Link},
                     {"POST /account/unlink", Unlink}});

}  // namespace

void ApplyDeveloperChoices(Call& call) {
  const bool isAsked =
      call.player["isNew"].Bool() && call.data.Has("disableNUE") && call.backend.Settings().allowsCheats;
  call.player.Remove("isNew");
  if (!isAsked) return;
  const std::string faction = Dot::String("desiredFactionHack", call.data);
  const std::string templateName = Dot::String("desiredTemplateHack", call.data);
  const bool skipsTutorial = Dot::Bool("disableNUE", call.data);
  std::string town = skipsTutorial ? StartingTownOf(call, faction, templateName) : "newcomer";
  if (town.empty()) {
    engine::log::Warning("Unknown template {}: the new player begins with the default one", templateName);
    town = StartingTownOf(call, faction, "Default");
  }
  RestartOnSide(call, faction, town);
  call.Push("UserManager", "update", call.player["user"]);
}

}  // namespace standins
