#include "standins/backend/routes/Migration.h"

#include <fmt/format.h>

#include <set>
#include <string>
#include <string_view>

#include "client/core/data/Dot.h"
#include "engine/core/Find.h"
#include "standins/backend/routes/Alliances.h"

namespace standins {
namespace {

using engine::Json;

// Removes placeholders that hide events and daily bonuses, and replaces stamina that never grows. Older accounts
// contain both.
void RepairAccounts(Call& call) {
  const Json newBalances = call.players.ReadTown("town", 0)["account"]["res"];
  for (const Json& player : call.players.All()) {
    Json account = player["account"];
    if (!account.IsTable()) continue;
    for (const char* placeholder : {"events", "dailyBonus"}) account.Remove(placeholder);
    Json balances = account["res"];
    for (const char* stamina : {"pve", "rally"}) {
      const bool isConstant = balances.Has(stamina) && !balances[stamina].Has("growthInterval");
      if (isConstant) balances.Set(stamina, newBalances[stamina].DeepCopy());
    }
  }
}

// Adds an entry for the islands' tokens to older accounts. The game reads from it how many tokens an alliance can hold.
void AddTokenLimits(Call& call) {
  const Json newBalance = call.players.ReadTown("town", 0)["account"]["res"][kRunCurrency];
  for (const Json& player : call.players.All()) {
    Json balances = player["account"]["res"];
    if (balances.Size() > 0 && !balances.Has(kRunCurrency)) balances.Set(kRunCurrency, newBalance.DeepCopy());
  }
}

// Gives players who have finished the research "Room Ashore" the buffs that it grants today. They keep its former
// effect, one more marching army.
void AddBuffsOfResearch(Call& call) {
  constexpr const char* kResearch = "room_ashore";
  for (const Json& player : call.players.All()) {
    Json buffs = player["account"]["buffs"]["activeBuffs"];
    if (!engine::FindIf(buffs.Items(), [](const Json& buff) { return buff["s"].Has(kResearch); })) continue;
    for (const char* id : {"lore_tubs", "lore_tins"}) {
      buffs.Append(Json::Table({{"id", id}, {"c", 1}, {"s", Json::Table({{kResearch, 1}})}}));
    }
  }
}

// Removes marks without an event. A mark keeps a repeated event of computer players from being scheduled twice. If such
// an event failed, older versions dropped it but left its mark, so it never happened again.
void RemoveMarksWithoutEvent(Call& call) {
  struct MarkedEvent {
    std::string_view event, mark, subject;  // `subject`: path in the event to the rest of the mark's name
  };
  constexpr MarkedEvent kMarkedEvents[] = {
      {"chat-reply", "answers.", "data.room"},         {"people-apply-again", "deeds.apply-", "data.aid"},
      {"people-ask", "deeds.ask-", "data.aid"},        {"people-rally", "deeds.rally-", "data.aid"},
      {"people-take-post", "deeds.post-", "data.aid"}, {"people-come-as-rivals", "deeds.rivals-", "data.aid"},
      {"patrol-sets-out", "patrols.", "data.eid"},     {"army-arrives", "patrols.", "data.eid"},
      {"mates-go-on", "island-mates.", "data.id"},     {"raider-sets-out", "raids.", "uid"}};
  bool isTalkPlanned = false;
  std::set<std::string> plannedMarks;
  for (const std::string& name : call.state.Names("due-")) {
    const Json event = call.state[name];
    isTalkPlanned |= event["event"].Text() == "chat-talk";
    for (const auto& [kind, mark, subject] : kMarkedEvents) {
      if (event["event"].Text() == kind)
        plannedMarks.insert(fmt::format("{}{}", mark, Hux::Dot::String(subject, event)));
    }
  }
  const auto forget = [&](Json marks, std::string_view start) {
    for (const auto& [name, value] : marks.DeepCopy().Members()) {
      if (!plannedMarks.contains(fmt::format("{}{}", start, name))) marks.Remove(name);
    }
  };
  for (const char* part : {"deeds", "patrols", "island-mates"}) forget(call.state[part], fmt::format("{}.", part));
  Json talk = call.state["chat-talk"];
  forget(talk["answers"], "answers.");
  if (!isTalkPlanned) talk.Remove("isPlanned");
  for (Json player : call.players.All()) {
    const bool isLost = player["isRaidPlanned"].Bool() && !plannedMarks.contains(fmt::format("raids.{}", Uid(player)));
    // Not removed, because without this member the next raid would count as the first.
    if (isLost) player.Set("isRaidPlanned", /*value=*/false);
  }
}

}  // namespace

void MigrateWorld(Call& call) {
  Json doneRepairs = call.state["mended"];
  if (!doneRepairs["world"].Bool()) {
    doneRepairs.Set("world", /*value=*/true);
    RepairAccounts(call);
    RemoveMarksWithoutEvent(call);
  }
  if (!doneRepairs["tokens"].Bool()) {
    doneRepairs.Set("tokens", /*value=*/true);
    AddTokenLimits(call);
  }
  if (!doneRepairs["research"].Bool()) {
    doneRepairs.Set("research", /*value=*/true);
    AddBuffsOfResearch(call);
  }
}

}  // namespace standins
