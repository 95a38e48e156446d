#include "client/core/memos/FrayMemos.h"

#include <stdexcept>

#include "client/core/data/Encoding.h"
#include "FrayMemos_generated.h"

namespace FrayMemos {
namespace {

using flatbuffers::FlatBufferBuilder;
using flatbuffers::Offset;

template <class Table>
std::string Finish(FlatBufferBuilder& builder, Offset<Table> root) {
  builder.Finish(root);
  return Hux::Encoding::ToBase64String({builder.GetBufferPointer(), builder.GetSize()});
}

// Returns what `toMemo` reads from the table, or nullopt if the data is damaged.
template <class Table, class Memo>
std::optional<Memo> ReadMemo(std::string_view base64, Memo (*toMemo)(const Table&)) {
  try {
    const engine::Bytes bytes = Hux::Encoding::FromBase64String(base64);
    if (!flatbuffers::Verifier(bytes.data(), bytes.size()).VerifyBuffer<Table>()) return {};
    return toMemo(*flatbuffers::GetRoot<Table>(bytes.data()));
  } catch (const std::invalid_argument&) {
    return {};
  }
}

std::string TextOf(const flatbuffers::String* text) { return text ? text->str() : ""; }

Offset<FraySquad> WriteSquad(FlatBufferBuilder& builder, const LobbyMemo::Squad& squad, enSquad side) {
  std::array<Offset<FrayParty>, 3> parties;
  for (std::size_t i = 0; i < parties.size(); ++i) {
    if (!squad[i]) continue;
    const auto player = builder.CreateString(squad[i]->uuidPlayer);
    parties[i] = CreateFrayParty(builder, side, player, squad[i]->armyDeckId, squad[i]->flagIsReady);
  }
  return CreateFraySquad(builder, parties[0], parties[1], parties[2]);
}

LobbyMemo::Squad ReadSquad(const FraySquad* squad) {
  LobbyMemo::Squad result;
  if (!squad) return result;
  const FrayParty* const parties[] = {squad->partyA(), squad->partyB(), squad->partyC()};
  for (std::size_t i = 0; i < result.size(); ++i) {
    const FrayParty* party = parties[i];
    if (party) result[i] = LobbyMemo::Party{TextOf(party->uuidPlayer()), party->armyDeckId(), party->flagIsReady()};
  }
  return result;
}

}  // namespace

std::string PingMemo::Write() const {
  FlatBufferBuilder builder(64);
  const auto id = builder.CreateString(uuidQueryId);
  const auto header = CreateMemoHeader(builder, 20180103, id, uidSender);
  const auto times = CreateWhistlestop(builder, tsQuerySentMillis, tsQueryRecvMillis, tsReplySentMillis);
  return Finish(builder, CreateFrayPing(builder, header, times));
}

std::optional<PingMemo> PingMemo::Read(std::string_view base64) {
  return ReadMemo<FrayPing, PingMemo>(base64, [](const FrayPing& ping) {
    PingMemo memo;
    if (const MemoHeader* header = ping.memoHeader()) {
      memo.uuidQueryId = TextOf(header->uuidQueryId());
      memo.uidSender = header->uidSender();
    }
    if (const Whistlestop* times = ping.whistlestop()) {
      memo.tsQuerySentMillis = times->tsQuerySentMillis();
      memo.tsQueryRecvMillis = times->tsQueryRecvMillis();
      memo.tsReplySentMillis = times->tsReplySentMillis();
    }
    return memo;
  });
}

std::string SponsorMemo::Write() const {
  FlatBufferBuilder builder(128);
  return Finish(builder, CreateFraySponsorRequest(builder, uidSponsor));
}

std::optional<SponsorMemo> SponsorMemo::Read(std::string_view base64) {
  return ReadMemo<FraySponsorRequest, SponsorMemo>(
      base64, [](const FraySponsorRequest& request) { return SponsorMemo{request.uidSponsor()}; });
}

std::string LobbyMemo::Write() const {
  FlatBufferBuilder builder;
  const auto id = builder.CreateString(uuidFrayId);
  const auto stage = builder.CreateString(frayLifecycle);
  const auto east = WriteSquad(builder, squads[0], enSquad_Eastmarch);
  const auto west = WriteSquad(builder, squads[1], enSquad_Westmarch);
  return Finish(builder,
                CreateFrayLobby(builder, 8, id, uidSponsor, tymCreatedEpochSecs, east, west, flagAllianceOnly, stage));
}

std::optional<LobbyMemo> LobbyMemo::Read(std::string_view base64) {
  return ReadMemo<FrayLobby, LobbyMemo>(base64, [](const FrayLobby& lobby) {
    return LobbyMemo{
        TextOf(lobby.uuidFrayId()),  lobby.uidSponsor(),
        lobby.tymCreatedEpochSecs(), {ReadSquad(lobby.squadEastmarch()), ReadSquad(lobby.squadWestmarch())},
        lobby.flagAllianceOnly(),    TextOf(lobby.frayLifecycle())};
  });
}

}  // namespace FrayMemos
