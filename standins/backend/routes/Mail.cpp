#include "standins/backend/routes/Mail.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/chat/ChatTexts.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Pictures.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// ---- Messages

Json GiftData(Call& call, const Json& goods, std::string_view id) {
  Json items = Json::List();
  for (const RedeemerObject& good : ReadGoods(call, goods)) {
    items.Append(Json::Table({{"t", good.type}, {"n", good.data}, {"q", good.quantity}}));
  }
  return Json::Table(
      {{"items", items}, {"b", "gift"}, {"curl", fmt::format("/messages/claim/{}", id)}, {"c", items.Size() == 0}});
}

Json FindOrCreateInbox(Call& call);

// Removes a message. `id` must be the name of a member of `inbox`: these names are interned, so `id` stays valid after
// the removal.
void RemoveMessage(Call& call, Json inbox, std::string_view id) {
  inbox.Remove(id);
  call.Push("MessageManager", "update", Json::Table({{"deletes", Json::List({id})}}));
}

// Returns the id of the oldest message without unclaimed goods; if there is none, of the oldest message.
std::string_view FindOldestMessage(const Json& inbox) {
  const auto hasUnclaimedGoods = [](const Json::Member& message) {
    return !Dot::Bool("g.c", message.value, /*defaultValue=*/true);
  };
  const auto found = std::ranges::find_if_not(inbox.Members(), hasUnclaimedGoods);
  return (found == inbox.Members().end() ? inbox.Members().begin() : found)->name;
}

// Adds a message to the inbox of the call's player. "gift" lists goods; "imageUrl" may be a table with one picture for
// each faction.
Json AddMessage(Call& call, const Json& text) {
  const std::string id = std::to_string(call.state.NewId());
  Json message = text.DeepCopy();
  message.Set("mid", id);
  message.Set("_ts", call.Now());
  message.Set("e", Dot::Integer("e", text));
  if (!message.Has("extra")) message.Set("extra", Json::Table());  // makes clients treat the body as a text id
  if (message["imageUrl"].IsTable()) message.Set("imageUrl", message["imageUrl"][FactionOf(call, call.Uid())]);
  if (message.Has("gift")) message.Set("g", GiftData(call, message["gift"], id));
  for (const char* name : {"gift", "after"}) message.Remove(name);
  Json inbox = FindOrCreateInbox(call);
  inbox.Set(id, message);
  constexpr std::size_t kMaxMessages = 200;
  if (inbox.Size() > kMaxMessages) RemoveMessage(call, inbox, FindOldestMessage(inbox));
  return message;
}

Json FindOrCreateInbox(Call& call) {
  if (!call.player.Has("inbox")) {
    FindOrAddTable(call.player, "inbox");
    for (const Json& message : call.Get<ChatTexts>().data["mail"].Items()) AddMessage(call, message);
  }
  return FindOrAddTable(call.player, "inbox");
}

void SendMessages(Call& call) {
  // Drops pending pushes about new mail, because the client would list that mail twice.
  for (const Json& push : call.players.Pushes(call.Uid())) {
    if (push["message"].Text() == "new_message") call.players.Acknowledge(call.Uid(), push["id"].Text());
  }
  Json messages = Json::List();
  for (const auto& [id, message] : FindOrCreateInbox(call).Members()) {
    // The season's mail leads to the rankings, which only open on the continent.
    const bool isTooEarly = message["mtype"].Text() == "seasons_start" && World::IsNewcomer(call.player);
    if (!isTooEarly) messages.Append(message);
  }
  call.result.Set("message", Json::Table({{"cdn", PicturesUrl(call) + "/"}, {"messages", messages}}));
}

// Returns the ids in the request that are in the player's inbox.
std::vector<std::string> RequestedIds(Call& call) {
  std::vector<std::string> ids;
  const std::string all = Dot::String("mids", call.data);
  for (const std::string_view id : engine::Split(all, ',')) {
    if (FindOrCreateInbox(call).Has(id)) ids.emplace_back(id);
  }
  return ids;
}

void MarkRead(Call& call) {
  Json reads = Json::List();
  for (const std::string& id : RequestedIds(call)) {
    FindOrAddTable(FindOrCreateInbox(call), id).Set("r", call.Now());
    reads.Append(Json::Table({{"mid", id}, {"r", call.Now()}}));
  }
  call.result.Set("reads", reads);
  call.Push("MessageManager", "update", Json::Table({{"reads", reads}}));
}

void Delete(Call& call) {
  const std::vector<std::string> ids = RequestedIds(call);
  for (const std::string& id : ids) FindOrCreateInbox(call).Remove(id);
  call.result.Set("cants", Json::List());
  call.Push("MessageManager", "update", Json::Table({{"deletes", ids}}));
}

// Gives the goods of a message to the player, but only once.
void ClaimGift(Call& call) {
  Json gift = FindOrCreateInbox(call)[call.pathSuffix]["g"];
  if (Dot::Bool("c", gift, /*defaultValue=*/true)) return call.Refuse();
  gift.Set("c", /*value=*/true);
  std::vector<RedeemerObject> goods;
  for (const Json& item : gift["items"].Items()) {
    goods.push_back({std::string(item["t"].Text()), std::string(item["n"].Text()), item["q"].Integer()});
  }
  Give(call, goods);
  call.Push("MessageManager", "update",
            Json::Table({{"claims", Json::List({Json::Table({{"mid", call.pathSuffix}, {"c", true}})})}}));
}

// {"uid": 1001, "message": {"mtype": "mass_basic", "subject": "Hello", "body": "...", "gift": ["inv:sc:10"]}}
void MailFromScript(Call& call) { SendMail(call, call.Uid(), call.data["message"]); }

// Sends goods for a second commander. A player with only one can only do one thing at a time, which may take hours.
void SendRecruitMail(Call& call) {
  if (call.player["account"]["commanders"].Size() > 1) return;
  SendMail(call, call.Uid(), call.Get<ChatTexts>().data["recruit"]);
}

// ---- Titles

Json FindOrCreateTitles(Call& call, Json player) {
  if (!player["titles"].IsTable()) {
    Json firstTitles = Json::Table();
    for (const Json& id : call.Get<ChatTexts>().data["userTitles"]["begin"].Items()) {
      firstTitles.Set(id.Text(), Json::Table({{"ts", call.Now()}}));
    }
    player.Set("titles", firstTitles);
  }
  return player["titles"];
}

void SendTitles(Call& call) {
  const Json player = FindOrCreatePlayer(call, IdOf(call.pathSuffix));
  if (player.IsNull()) {
    call.Refuse();
  } else {
    call.result = FindOrCreateTitles(call, player);
  }
}

void SelectTitle(Call& call) {
  if (!FindOrCreateTitles(call, call.player).Has(call.pathSuffix)) return call.Refuse();
  call.player.Set("title", call.pathSuffix);
  call.result = ActiveTitleData(call, call.player);
}

const Routes routes({{"DATA message", SendMessages},
                     {"POST /messages/readmulti", MarkRead},
                     {"POST /messages/deletemulti", Delete},
                     {"POST /messages/claim/*", ClaimGift},
                     {"SCRIPT mail", MailFromScript},
                     {"EVENT recruit-writes", SendRecruitMail},
                     {"GET /usertitle/titles/*", SendTitles},
                     {"POST /usertitle/activetitle/*", SelectTitle},
                     {"POST /usertitle/clearTitle", [](Call& call) { call.player.Remove("title"); }}});

}  // namespace

void SendMail(Call& call, std::int64_t uid, const Json& message) {
  const Json player = call.players.Find(uid);
  if (player.IsNull() || !IsHumanPlayer(uid)) return;
  const ActingFor reader(call, player);
  call.Push(uid, "MessageManager", "new_message", AddMessage(call, message));
}

void ScheduleRecruitMail(Call& call) {
  constexpr double kDelaySeconds = 90;  // time to look around before the first mail
  call.Later(kDelaySeconds, SendRecruitMail);
}

void RemoveInviteMail(Call& call, std::int64_t uid, std::string_view invite) {
  const ActingFor reader(call, call.players.Find(uid));
  const Json inbox = call.player["inbox"];
  const auto matches = [&](const Json::Member& message) { return message.value["invite"].Text() == invite; };
  if (const Json::Member* message = engine::FindIf(inbox.Members(), matches)) RemoveMessage(call, inbox, message->name);
}

Json ActiveTitleData(Call& call, const Json& player) {
  const Json& titles = call.Get<ChatTexts>().data["userTitles"];
  const Json earnedTitles = FindOrCreateTitles(call, player);
  std::string_view highest;
  for (const Json& rank : titles["ranks"].Items()) {  // in ascending order
    for (const auto& [id, title] : earnedTitles.Members()) {
      if (titles["availableTitles"][id]["rank"].Text() == rank["id"].Text()) highest = rank["id"].Text();
    }
  }
  return Json::Table({{"activeTitleId", player["title"].Text()}, {"highestRankId", highest}});
}

Json TitlesData(Call& call) {
  Json titles = call.Get<ChatTexts>().data["userTitles"].DeepCopy();
  titles.Set("localTitles", FindOrCreateTitles(call, call.player));
  return titles;
}

}  // namespace standins
