// What players manage during a run: their action points, commanders and troops, and the marks on their map.

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/army/DeckRules.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/GameData.h"
#include "engine/core/Class.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Bookmarks.h"
#include "standins/backend/routes/Commanders.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Instances.h"
#include "standins/backend/routes/PlayerTexts.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using Hux::Zentro::Bookmark;

const AvERules::Info& Info() { return BalanceDataFacade::Instance().ave(); }

// ---- Action points

void BuyPoints(Call& call, const SquadMember& member) {
  const std::int32_t amount = Dot::Integer("amount", call.data);
  // The price depends on how many points the player has already bought. In the tests, the first
  // two points cost actionPointCosts[0] + actionPointCosts[1], and there is no price for an amount
  // of -3, nor for 7 more after those two. Without a price, the condition below refuses before
  // `Pay` is reached.
  const auto price = AvERules::PriceOfActions(Info(), member.standing.actionsPurchased, amount);
  if (!price || !Pay(call, {Info().actionCost.WithQuantity(*price)})) return call.Refuse("nsf");
  // The two counters differ in what happens later: `RefreshPurchases` sets actionsPurchased back
  // to 0, which makes the next points cheap again, while extraActions keeps the points that were
  // bought.
  member.standing.actionsPurchased += amount;
  member.standing.extraActions += amount;
}

void UseItems(Call& call, const SquadMember& member) {
  constexpr std::int32_t kMaxItems = 100;
  const std::int32_t amount = Dot::Integer("amount", call.data);
  const RedeemerObject& item = Info().actionConsumable;
  // The range check must come before `Pay`, so that it is not asked to take zero or a negative
  // number of items. Points from items leave actionsPurchased alone and so do not raise the price
  // in `BuyPoints`.
  if (amount < 1 || amount > kMaxItems || item.data.empty() || !Pay(call, {item.WithQuantity(amount)})) {
    return call.Refuse("nsf");
  }
  member.standing.extraActions += amount;
}

// ---- Commanders and their troops

void HealCommander(Call& call, const SquadMember& member) {
  AvE::CommanderData* commander = member.participant.commanders.Find(Dot::String("commanderId", call.data));
  if (!commander || commander->commanderHealth >= 1) return call.Refuse();
  // A commander at 0 costs pointsPerRevive, one at 0.5 costs pointsPerHeal, and one at 1 was
  // refused above. Either way, `Heal` restores full health.
  const std::int32_t cost = commander->commanderHealth > 0 ? Info().pointsPerHeal : Info().pointsPerRevive;
  if (!AvERules::SpendActions(Info(), member.squad.run, member.standing, cost, static_cast<std::int32_t>(call.Now()))) {
    return call.Refuse("ID_AVE_NO_ACTION_POINTS");
  }
  Heal(*commander);
}

void ReplaceDeckSlot(Call& call, const SquadMember& member) {
  const std::string commanderId = Dot::String("commanderId", call.data);
  const std::string unitId = Dot::String("unitId", call.data);
  const std::int32_t slot = Dot::Integer("slotIndex", call.data, -1);
  AvE::CommanderData* commander = member.participant.commanders.Find(commanderId);
  // A troop can come from the player's account or from an unlock that they chose on this map. The
  // second kind is stored with the participant and is not part of the account.
  const bool hasUnit =
      call.player["account"]["playerData"]["ud"].Has(unitId) || member.participant.unlocks.Find(unitId);
  if (!commander || !hasUnit) return call.Refuse();
  // The deck on the islands stays empty until its first change. It then starts as a copy of the
  // commander's first deck at home, so that one slot is replaced in a filled deck. The home deck
  // itself does not change.
  if (commander->deck.empty()) commander->deck = Dot::StringList("decks.0", FindCommander(call, commanderId));
  if (DeckRules::CanReplaceSlot(commander->deck, slot, unitId) != DeckRules::TransferResult::Success) {
    return call.Refuse();
  }
  commander->deck[slot] = unitId;
}

void MarkDeckViewed(Call& call, const SquadMember& member) {
  member.participant.deckTS = static_cast<std::int32_t>(call.Now());
}

// ---- Marks on the map, which the whole squad sees

auto FindMark(const Call& call, const SquadMember& member) {
  // Returns an iterator into the squad's own list, or its end, which callers must check for before
  // they use it. Adding or removing marks can make the iterator invalid.
  return std::ranges::find(member.squad.map.bookmarks, Dot::String("guid", call.data), &Bookmark::guid);
}

// Returns the name that the player wants for a mark, or an empty one if the name or the type of mark is not valid.
std::string RequestedName(Call& call) {
  constexpr std::int64_t kMaxLength = 100;
  const auto& marks = BalanceDataFacade::Instance().Section(&BalanceData::client_config).BookmarkConfig;
  const std::string name = CleanMarkName(call, Dot::String("name", call.data));
  // The length is that of the cleaned name, so 100 passes and 101 does not. Callers treat an empty
  // result as a refusal, which also covers a name of which nothing is left after cleaning.
  return marks.GetById(Dot::Integer("id", call.data)) && TypedLength(name) <= kMaxLength ? name : "";
}

void AddMark(Call& call, const SquadMember& member) {
  const HexPos hex{Dot::Integer("q", call.data, -1), Dot::Integer("r", call.data, -1)};
  if (member.participant.bm < 1) return call.Refuse("ID_AVE_BOOKMARK_NONE_REMAINING");
  const AvE::NodeData* island = member.squad.map.NodeAt(hex);
  const std::string name = RequestedName(call);
  if (!island || island->status == AvE::NodeStatus::Hidden || name.empty()) return call.Refuse();
  --member.participant.bm;
  Bookmark& mark = member.squad.map.bookmarks.emplace_back();
  // The guid records who set the mark: player 42 and new id 7 give "M42-7". `RemoveMark` relies on
  // this form to return the mark to its owner.
  mark.guid = fmt::format("M{}-{}", member.Uid(), call.state.NewId());
  mark.id = Dot::Integer("id", call.data);
  mark.name = name;
  mark.q = hex.q;
  mark.r = hex.r;
}

void ChangeMark(Call& call, const SquadMember& member) {
  const auto mark = FindMark(call, member);
  const std::string name = RequestedName(call);
  if (mark == member.squad.map.bookmarks.end() || name.empty()) return call.Refuse();
  // The guid stays as it is, so the mark still counts for the member who set it, even if another
  // one changes it.
  mark->id = Dot::Integer("id", call.data);
  mark->name = name;
}

// Removes a mark, and lets the player who set it set another one.
void RemoveMark(Call& call, const SquadMember& member) {
  const auto mark = FindMark(call, member);
  if (mark == member.squad.map.bookmarks.end()) return call.Refuse();
  for (auto& [uid, participant] : member.squad.map.participants) {
    // The hyphen is part of the prefix so that player 4 does not match "M42-7". This loop has to
    // run before the mark is erased, because it reads the mark's guid.
    if (mark->guid.starts_with(fmt::format("M{}-", uid))) ++participant.bm;
  }
  member.squad.map.bookmarks.erase(mark);
}

void ShareIsland(Call& call, const SquadMember& member) {
  const AvE::NodeData* island = member.squad.map.FindNode(Dot::Integer("nodeId", call.data, -1));
  if (!island || island->status == AvE::NodeStatus::Hidden) return call.Refuse();
  if (ChatRooms::IsBanned(call, member.Uid(), "private")) return call.Refuse("ID_CHAT_ERR_BANNED");
  // If `CountMessage` returns false, nothing is reported, but the request still succeeds.
  if (call.Get<ChatRooms>().CountMessage(call)) ReportToSquad(call, member, *island, "ave-shareHex");
}

// `InSquad` runs each handler on a copy of the squad, and only for a participant of an active run.
// A handler that calls `Refuse` therefore leaves the stored squad as it was, even if it has
// already changed the copy.
const Routes routes({{"GET /ave/buyAP/", InSquad<BuyPoints>},
                     {"GET /ave/useConsumableAP/", InSquad<UseItems>},
                     {"GET /ave/healCommander/", InSquad<HealCommander>},
                     {"GET /ave/replaceDeckSlot/", InSquad<ReplaceDeckSlot>},
                     {"GET /ave/markDeckViewed/", InSquad<MarkDeckViewed>},
                     {"POST /ave/createBookmark", InSquad<AddMark>},
                     {"POST /ave/updateBookmark", InSquad<ChangeMark>},
                     {"POST /ave/deleteBookmark", InSquad<RemoveMark>},
                     {"POST /ave/shareHex/*", InSquad<ShareIsland>}});

}  // namespace
}  // namespace standins
