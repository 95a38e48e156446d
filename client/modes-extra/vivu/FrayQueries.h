/*
 * Defines what the client sends to the lobby server: a query type couples a route with the fields
 * of its body. The manager fills in a query and the API service posts it, while the base FrayQuery
 * adds the header and the timing data. The describe methods list the members to be sent, and the
 * member names serve as JSON keys, so renaming a member changes the protocol. Queries meant for a
 * continent's server travel as a nested record inside an ordinary query.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/memos/FrayMemos.h"
#include "client/modes-extra/vivu/FrayApiServices.h"

// All queries to the lobby server. Routes that end in "_fbs" send and receive memos instead of JSON.
namespace Vivu {

// Has no fields of its own, so the inherited describe is enough and the body holds only what
// FrayQuery contributes.
struct FrayQueryFetchList : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_fetchList"; }
};

struct FrayQueryFetchListFbs : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_fetchList_fbs"; }
};

struct FrayQuerySponsorFray : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_sponsor"; }
  std::int64_t uidSponsor = 0;
  std::string cidContinent;
  std::string sponsorPlayerName;

  // Hides the describe of the base and so has to call it, or the header and timing data would be
  // missing from the body. A new member is sent only once it is listed here as well; the same goes
  // for the queries below.
  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQuerySponsorFray::uidSponsor, &FrayQuerySponsorFray::cidContinent,
           &FrayQuerySponsorFray::sponsorPlayerName>(type);
  }
};

struct FrayQuerySponsorFrayFbs : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_sponsor_fbs"; }
  // Can use queryHeader because a base is initialized before the members of the derived type. The
  // memo is written when the query is created, so a later change to the header would not reach it.
  std::string b64FbsPayload = FrayMemos::SponsorMemo{queryHeader.uidSender}.Write();

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQuerySponsorFrayFbs::b64FbsPayload>(type);
  }
};

struct FrayQueryFetchLobby : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_lobby_getInfo"; }
  std::string uuidFrayId;

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQueryFetchLobby::uuidFrayId>(type);
  }
};

struct FrayQueryJoinFray : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_lobby_addFrayer"; }
  std::string uuidFrayId;
  // The player who is to join, who may differ from the sender in the header.
  std::int64_t uidPlayer = 0;
  std::string playerName;    // empty for other players, whose names the server knows
  std::string squadDesired;  // name of the member of enFraySquad

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQueryJoinFray::uuidFrayId, &FrayQueryJoinFray::uidPlayer, &FrayQueryJoinFray::playerName,
           &FrayQueryJoinFray::squadDesired>(type);
  }
};

// The commander and deck fields carry the choice held in SelectedFrayWarPartyInfo, for the player
// named by uidPlayer.
struct FrayQuerySetArmy : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_lobby_setArmy"; }
  std::string uuidFrayId;
  std::int64_t uidPlayer = 0;
  std::string idCommander;
  std::int32_t commanderLevel = 0;
  std::string idArmyDeck;

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQuerySetArmy::uuidFrayId, &FrayQuerySetArmy::uidPlayer, &FrayQuerySetArmy::idCommander,
           &FrayQuerySetArmy::commanderLevel, &FrayQuerySetArmy::idArmyDeck>(type);
  }
};

struct FrayQuerySetBiome : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_lobby_setBiome"; }
  std::string uuidFrayId;
  // Receives the mapRootName passed to SetBiomeMap.
  std::string biomeRootName;

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQuerySetBiome::uuidFrayId, &FrayQuerySetBiome::biomeRootName>(type);
  }
};

struct FrayQueryDropKickFrayer : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_lobby_dropKickPlayer"; }
  std::string uuidFrayId;
  // The player to be removed; the one who asks is in the header.
  std::int64_t uidPlayer = 0;

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQueryDropKickFrayer::uuidFrayId, &FrayQueryDropKickFrayer::uidPlayer>(type);
  }
};

struct FrayQueryDisband : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_lobby_disband"; }
  std::string uuidFrayId;

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQueryDisband::uuidFrayId>(type);
  }
};

// Has the same body as FrayQueryDisband, so the route alone tells the server which of the two is
// wanted.
struct FrayQueryEnterScuffle : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_lobby_enterScuffle"; }
  std::string uuidFrayId;

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQueryEnterScuffle::uuidFrayId>(type);
  }
};

// Carries no lobby id: the question concerns a player on a continent, whatever lobby that player
// is in.
struct FrayQueryDoesPlayerHaveMarchSlot : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_doesPlayerHaveMarchSlot"; }
  std::int64_t uidPlayer = 0;
  std::string cidContinent;

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQueryDoesPlayerHaveMarchSlot::uidPlayer, &FrayQueryDoesPlayerHaveMarchSlot::cidContinent>(type);
  }
};

// The manager sends this without a reader, so a reply without an error is enough for success.
struct FrayQueryPing : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_ping"; }
};

struct FrayQueryPingFbs : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_ping_fbs"; }
  // Repeats the id, sender and time of this very query, so memo and JSON header agree. All three
  // are copied at creation, after the base has been filled.
  std::string b64FbsFrayPing = FrayMemos::PingMemo{.uuidQueryId = queryHeader.uuidQueryId,
                                                   .uidSender = queryHeader.uidSender,
                                                   .tsQuerySentMillis = whistlestop.tsQuerySentMillis}
                                   .Write();

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQueryPingFbs::b64FbsFrayPing>(type);
  }
};

// ---- Queries that the lobby server passes on to a continent's server

struct FrayApiQuery_WsPassThru_FindABot {
  // Goes into cmdWsAction of the enclosing request, because the shared pass-through route does not
  // say which action is meant.
  static constexpr const char* CMD_QUERY = "FRAYCMD_FindABotQuery";

  // There is no header here, since the record travels inside a query that already has one.
  std::string cidContinent;
  // RetrieveAvailableBot leaves all three at their defaults and so accepts a bot of whatever level
  // and power.
  std::int64_t lvlBotCommanderMin = -1, lvlBotCommanderMax = -1, valBotPowerRating = -1;  // -1: any

  static void describe(auto& type) {
    using Query = FrayApiQuery_WsPassThru_FindABot;
    Fields<&Query::cidContinent, &Query::lvlBotCommanderMin, &Query::lvlBotCommanderMax, &Query::valBotPowerRating>(
        type);
  }
};

struct FrayApiReply_WsPassThru_FindABot {
  static constexpr const char* CMD_REPLY = "FRAYCMD_FindABotReply";

  // Decides whether uidBot means anything; the defaults describe a search without a result.
  bool foundBot = false;
  std::int64_t uidBot = 0;

  static void describe(auto& type) {
    Fields<&FrayApiReply_WsPassThru_FindABot::foundBot, &FrayApiReply_WsPassThru_FindABot::uidBot>(type);
  }
};

struct FrayQueryWsPassThruRequest : FrayQuery {
  static constexpr std::string_view GetRoute() { return "/fray_routes/fray_clientToFrayWsPassThru"; }
  std::string cmdWsAction;
  // The continent is given here and again in the nested query, and RetrieveAvailableBot sets both
  // to the same value.
  std::string cidContinent;
  // Has the concrete type of the bot search, so another kind of passed-on query would need a
  // request type of its own or a change here.
  FrayApiQuery_WsPassThru_FindABot passthruApiToWs;

  static void describe(auto& type) {
    FrayQuery::describe(type);
    Fields<&FrayQueryWsPassThruRequest::cmdWsAction, &FrayQueryWsPassThruRequest::cidContinent,
           &FrayQueryWsPassThruRequest::passthruApiToWs>(type);
  }
};

}  // namespace Vivu
