/*
 * Pins down the values that ids depend on: hashes of names, printed numbers, and the text form and
 * sort order of SimContextServerId.
 */
#include "client/kernel/TypedIds.h"

#include <gtest/gtest.h>

#include "client/kernel/HasherFowlerNollVo.h"
#include "client/kernel/HasherMurmur.h"
#include "client/kernel/SimContextServerId.h"

namespace Wyl::CCDT {
namespace {

using WylCommon::HasherFowlerNollVo;
using WylCommon::HasherMurmur;
using WylCommon::HashUtils;

TEST(TypedIds, HashNamesAsTheServerDoes) {
  // Cog and logger ids are hashes of names, so a change in the hashing would silently give every
  // name a different id.
  EXPECT_EQ(HashUtils::sGenHash("abc"), 0x4345371cu);
  EXPECT_EQ(HashUtils::sGenHash(""), 0xdab2d313u);
  EXPECT_EQ(HasherMurmur::murmur(0, "abc"), 0xb3dd93fau);
  EXPECT_EQ(HasherMurmur::murmur(0, "Hello, world!"), 0xc0363e43u);  // published for MurmurHash3
  EXPECT_EQ(HasherFowlerNollVo::HashStr("abc"), 0x1a47e90bu);
  EXPECT_EQ(HasherFowlerNollVo::HashStr(""), 0x811c9dc5u);
}

TEST(TypedIds, PrintAsNumbers) {
  EXPECT_EQ(SimContextId(255).ToString(), "FF");
  // Hexadecimal shows the 32 bits of the negative number, without a sign.
  EXPECT_EQ(SimContextId(-1).ToString(), "FFFFFFFF");
  EXPECT_EQ(CogId::MOD_TAG_NOBODY.ToString(), "-1");
  EXPECT_EQ(WylLoggerId(HashUtils::INVALID_ID).ToString(), "4294967295");
  EXPECT_EQ(EntityId(~0ull).ToString("X"), "FFFFFFFFFFFFFFFF");
}

TEST(SimContextServerId, ParsesTextAndSortsLikeServer) {
  const SimContextServerId newId = SimContextServerId::GenerateId();
  EXPECT_TRUE(newId.IsEqual(SimContextServerId(newId.PackToString())));
  EXPECT_FALSE(newId.IsEqual(SimContextServerId()));

  // The first three groups compare as signed numbers, one after the other: 80000000 is the
  // smallest, and ffff counts as -1 and sorts before 0. The remaining bytes compare as unsigned,
  // so a leading 80 there sorts last.
  const char* inOrder[] = {
      "80000000-0000-0000-0000-000000000000", "00000000-ffff-0000-0000-000000000000",
      "00000000-0000-8000-0000-000000000000", "00000000-0000-0000-0000-000000000000",
      "00000000-0000-0000-0000-0000000000ff", "00000000-0000-0000-8000-000000000000",
  };
  // Every pair is tried in both directions, and each id against itself, which must not be less.
  for (std::size_t i = 0; i < std::size(inOrder); ++i) {
    for (std::size_t j = 0; j < std::size(inOrder); ++j) {
      EXPECT_EQ(SimContextServerId(inOrder[i]).IsLessThan(SimContextServerId(inOrder[j])), i < j) << i << " " << j;
    }
  }

  SimContextServerId id = newId;
  for (const char* bad : {"", "0f8fad5bd9cb469fa16570867728950e", "0f8fad5b-d9cb-469f-a165-70867728950g"}) {
    EXPECT_THROW(id.UnpackFromString(bad), std::invalid_argument) << bad;
  }
  // The last bad text has 31 valid digits before its g, so this also shows that a failed parse
  // leaves the old id untouched.
  EXPECT_TRUE(id.IsEqual(newId));
}

}  // namespace
}  // namespace Wyl::CCDT
