/*
 * Tests BookmarkManager against fixed backend replies. The fixture logs in, counts onChanged
 * events and offers Fetch to fill the cache for player 7. The tests then check lookups by owner, a
 * bookmark reported twice, and refused requests.
 */
#include <gmock/gmock.h>

#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/social/BookmarkManager.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;

struct BookmarksTest : FixedRepliesTest {
  BookmarksTest() {
    config.GameComponents = {CreateManager<BookmarkManager>};
    Login();
    marks = Hub::Find<BookmarkManager>();
    marks->onChanged += [this] { ++changes; };
  }

  std::vector<std::string> Guids(std::int64_t owner) const {
    std::vector<std::string> guids;
    for (const Bookmark& mark : marks->Get(owner)) guids.push_back(mark.guid);
    return guids;
  }
  // Waits for the reply and then resets the counter, so that a test counts only the events that
  // follow. The second bookmark has just a guid, which leaves the other fields to the record
  // reader.
  void Fetch() {
    Reply("/bookmarks/fetch",
          JSON::Parse(R"([{"guid": "M1", "id": 3, "name": "Mill", "q": 7, "r": 3}, {"guid": "M2"}])"));
    marks->FetchBookmarks(7, 0);
    ASSERT_TRUE(Until(world, [&] { return changes > 0; }));
    changes = 0;
  }

  BookmarkManager* marks = nullptr;
  int changes = 0;
};

TEST_F(BookmarksTest, AreStoredByOwner) {
  Fetch();
  EXPECT_EQ(Calls("/bookmarks/fetch").size(), 1u) << "without an alliance, only the player's own must be fetched";
  EXPECT_THAT(Guids(7), ElementsAre("M1", "M2"));
  EXPECT_TRUE(marks->HasBookmarkAt(7, 7, 3));
  // Swapped coordinates must not match the mark at q 7, r 3.
  EXPECT_FALSE(marks->HasBookmarkAt(7, 3, 7));
  EXPECT_TRUE(marks->HasBookmarkFromId(7, 3));
  EXPECT_FALSE(marks->HasBookmarkFromId(8, 3));

  Reply("/bookmarks/create", "M3");
  marks->AddToCache(20, {.guid = "M3", .name = "Mill"});  // the push message arrives before the response
  bool hasSucceeded = false;
  marks->CreateBookmark(20, 7, {.guid = {}, .name = "Mill"}, [&](bool success) { hasSucceeded = success; });
  ASSERT_TRUE(Until(world, [&] { return hasSucceeded; }));
  // M3 came by push message and again as the reply, yet must be listed once.
  EXPECT_THAT(Guids(20), ElementsAre("M3"));
}

TEST_F(BookmarksTest, StayUnchangedIfTheBackendRefuses) {
  Fetch();
  // These errors replace the replies only after Fetch has filled the cache, so there is a list
  // that a refusal could damage.
  for (const char* path : {"/bookmarks/fetch", "/bookmarks/create", "/bookmarks/delete"})
    ReplyWithError(path, "no_right");
  std::vector<bool> answers;
  const Action<bool> onReply = [&](bool hasSucceeded) { answers.push_back(hasSucceeded); };
  marks->FetchBookmarks(7);
  marks->CreateBookmark(7, 7, {.guid = {}, .name = "Hut"}, onReply);
  marks->DeleteBookmark(7, 7, "M1", onReply);
  // Only creating and deleting report back, hence two answers for three requests.
  ASSERT_TRUE(Until(world, [&] { return answers.size() == 2; }));
  EXPECT_THAT(answers, ElementsAre(false, false));
  EXPECT_THAT(Guids(7), ElementsAre("M1", "M2"));
  EXPECT_EQ(changes, 0);
}

}  // namespace
}  // namespace Hux::Zentro
