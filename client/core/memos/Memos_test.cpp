#include <gtest/gtest.h>

#include "client/core/data/Encoding.h"
#include "client/core/memos/FrayMemos.h"
#include "FrayMemos_generated.h"
#include "Skirmishes_generated.h"

namespace {

using namespace FrayMemos;

TEST(MemosTest, MemosAreReadAsTheyWereWritten) {
  const auto ping =
      PingMemo::Read(PingMemo{"0f8fad5b-d9cb-469f-a165-70867728950e", 1001, 1'800'000'000'123, 4, 5}.Write());
  ASSERT_TRUE(ping);
  EXPECT_EQ(ping->uuidQueryId, "0f8fad5b-d9cb-469f-a165-70867728950e");
  EXPECT_EQ(ping->uidSender, 1001);
  EXPECT_EQ(ping->tsQuerySentMillis, 1'800'000'000'123);
  EXPECT_EQ(ping->tsReplySentMillis, 5);
  EXPECT_EQ(SponsorMemo::Read(SponsorMemo{1'000'000'000'007}.Write())->uidSponsor, 1'000'000'000'007);

  LobbyMemo lobby{"id", 7, 9, {}, false, "Forming"};
  lobby.squads[1][2] = LobbyMemo::Party{"1001", 3, true};
  const auto read = LobbyMemo::Read(lobby.Write());
  ASSERT_TRUE(read && read->squads[1][2]);
  EXPECT_FALSE(read->squads[1][1] || read->squads[0][2]);
  EXPECT_EQ(read->squads[1][2]->uuidPlayer, "1001");
  EXPECT_EQ(read->frayLifecycle, "Forming");
}

TEST(MemosTest, DamagedMemosAreRejected) {
  LobbyMemo lobby{"an id that is long enough to be cut", 7, 9, {}, true, "Forming"};
  lobby.squads[0][0] = LobbyMemo::Party{"1001", 3, true};
  const engine::Bytes memoBytes = Hux::Encoding::FromBase64String(lobby.Write());
  for (std::size_t size = 0; size < memoBytes.size(); ++size) {
    LobbyMemo::Read(Hux::Encoding::ToBase64String({memoBytes.data(), size}));
    engine::Bytes wrong = memoBytes;
    wrong[size] ^= 0xff;
    LobbyMemo::Read(Hux::Encoding::ToBase64String(wrong));  // must not read out of bounds
  }
  for (const char* text : {"", "AAAA", "no Base64!", "/////w=="}) {
    EXPECT_FALSE(LobbyMemo::Read(text)) << text;
    EXPECT_FALSE(PingMemo::Read(text)) << text;
  }
}

// Other programs use the same tables, and leave out fields with default values.
TEST(MemosTest, MissingFieldsHaveDefaults) {
  flatbuffers::FlatBufferBuilder builder;
  builder.Finish(CreateFrayLobby(builder));
  EXPECT_EQ(flatbuffers::GetRoot<FrayLobby>(builder.GetBufferPointer())->verLobby(), 8);
  builder.Clear();
  builder.Finish(CreateMemoHeader(builder, 20180103));
  const auto* header = flatbuffers::GetRoot<MemoHeader>(builder.GetBufferPointer());
  EXPECT_EQ(header->verApi(), 20180103);
  EXPECT_FALSE(flatbuffers::IsFieldPresent(header, MemoHeader::VT_VERAPI));
  builder.Clear();
  Skirmishes::FinishSkirmishJournalBuffer(builder,
                                          Skirmishes::CreateSkirmishJournalDirect(builder, nullptr, nullptr, "k"));
  const auto* journal = Skirmishes::GetSkirmishJournal(builder.GetBufferPointer());
  EXPECT_EQ(journal->UuidBattleKnobId()->str(), "k");
  EXPECT_EQ(journal->UuidDrudge(), nullptr);
  EXPECT_EQ(journal->OskelBattleMessages(), 0u);
}

}  // namespace
