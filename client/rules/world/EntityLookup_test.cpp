/*
 * Checks that lists handed out by EntityLookup follow later changes, and that loops over them do
 * not. The lists are requested before entities are added where the test is about maintaining an
 * existing list rather than building one by a scan.
 */
#include "client/rules/world/EntityLookup.h"

#include <gmock/gmock.h>

namespace WorldShared {
namespace {

using testing::ElementsAre;

std::vector<std::string> Ids(const auto& entities) {
  std::vector<std::string> ids;
  for (const std::shared_ptr<EntityData>& entity : entities) ids.push_back(entity->eid);
  return ids;
}

struct EntityLookupTest : testing::Test {
  std::shared_ptr<EntityData> Make(std::string eid, std::int64_t uid, std::int64_t aid) {
    const auto entity = std::make_shared<EntityData>();
    entity->eid = std::move(eid);
    entity->uid = uid;
    entity->aid = aid;
    return entity;
  }
  EntityLookup lookup;
};

TEST_F(EntityLookupTest, KeepsTheListsOfOwnersUpToDate) {
  // These references are kept through all the changes below, so the lookup has to edit the same
  // lists in place.
  const EntityList& mine = lookup.GetByUID(1);
  const EntityList& theirs = lookup.GetByUID(2);
  int changes = 0;
  lookup.onChanged += [&] { ++changes; };
  const auto a = Make("a", 1, 0);
  const auto b = Make("b", 1, 5);
  const auto newB = Make("b", 2, 5);
  lookup.Add(a);
  lookup.Add(b);
  EXPECT_THAT(Ids(mine), ElementsAre("a", "b"));
  lookup.Update(newB, b.get());
  EXPECT_THAT(Ids(mine), ElementsAre("a"));
  EXPECT_THAT(Ids(theirs), ElementsAre("b"));
  EXPECT_EQ(lookup.Get("b"), newB);
  lookup.Remove(*a);
  EXPECT_TRUE(mine.empty());
  // Two Adds, one Update and one Remove make four notifications; the rejected duplicate below adds
  // none.
  EXPECT_EQ(changes, 4);
  EXPECT_THROW(lookup.Add(newB), DuplicateEntityException);
  EXPECT_EQ(changes, 4);
}

TEST_F(EntityLookupTest, LoopsIgnoreChangesOfTheList) {
  lookup.GetByUID(1);
  lookup.Add(Make("a", 1, 0));
  lookup.Add(Make("b", 1, 0));
  std::vector<std::string> seen;
  // The loop walks the original [a, b] while the stored list becomes [b], [b, a2], [a2] and
  // finally [a2, b2].
  for (const auto& entity : lookup.GetByUID(1)) {
    seen.push_back(entity->eid);
    lookup.Remove(*lookup.Get(entity->eid));
    // `entity` is still valid after its removal, because it refers to the old vector that the loop
    // keeps alive.
    lookup.Update(Make(entity->eid + "2", 1, 0), nullptr);
  }
  EXPECT_THAT(seen, ElementsAre("a", "b"));
  EXPECT_THAT(Ids(lookup.GetByUID(1)), ElementsAre("a2", "b2"));
}

TEST_F(EntityLookupTest, DropsEntitiesThatLeftTheAlliance) {
  const auto a = Make("a", 1, 5);
  const auto b = Make("b", 2, 5);
  lookup.Add(a);
  lookup.Add(b);
  lookup.Add(Make("c", 3, 0));
  EXPECT_EQ(lookup.GetByAID(5).size(), 2u);
  a->aid = 0;  // changed in place, without an Update
  // Reading the list is what drops "a": its aid no longer matches 5.
  EXPECT_THAT(Ids(lookup.GetByAID(5)), ElementsAre("b"));
  EXPECT_TRUE(lookup.GetByAID(0).empty());
}

}  // namespace
}  // namespace WorldShared
