/*
 * States which hex the "TeleportBaseToHome" action is expected to suggest near the alliance's
 * tree. A test enters a continent with a base and a tree, runs the action and reads the suggestion
 * from the state of BaseMoveStore, as the action returns nothing.
 */
#include "client/region/relocation/BaseMoveStore.h"
#include "client/rules/world/HexUtils.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/PlayerTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/MenuAction.h"

namespace {

using Hux::Zentro::AlliancesManager;
using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityType;

constexpr std::int64_t kAlliance = 5;

struct BaseMenuTest : PlayerTest {
  // The two managers must be in the configuration before Login, since the fixture fetches
  // AlliancesManager right after it.
  void SetUp() override {
    config.GameComponents.push_back(Hux::Zentro::ManagerOf<WorldManager>);
    config.GameComponents.push_back(Hux::Zentro::ManagerOf<AlliancesManager>);
    Login();
    const auto alliance = std::make_shared<Hux::Zentro::Alliance>();
    alliance->aid = kAlliance;
    Of<AlliancesManager>().DB.currentAlliance = alliance;
    // Creates the store up front, so its handlers are registered before the first action is
    // dispatched.
    BaseMoveStore::EnsureInstance();
  }
  // The store outlives the test. An empty context resets its state, so no base or hex carries over
  // into the next test.
  ~BaseMenuTest() override { Dispatcher::Dispatch(ContinentContextChanged()); }

  void Enter(std::int32_t size, HexPos home, HexPos tree) {
    continent = ClientContinentForTest(size);
    Of<WorldManager>().SetPrimaryContinentContext(continent);
    Put(EntityType::Base, "home", home, uid);
    Put(EntityType::AllianceHome, "tree", tree, 0);
  }
  void Put(EntityType type, const char* eid, HexPos pos, std::int64_t owner) {
    // Putting an id again with a higher change number moves that entity, which is how the test
    // relocates "home".
    const auto entity = EntityForTest(type, eid, pos, owner, ++changes);
    entity->aid = kAlliance;
    continent->caches().AddOrUpdate(entity);
  }
  // Returns the hex to which the menu suggests moving the base, or Invalid if it finds none.
  static HexPos Suggested() {
    // Ends a move left by an earlier call; otherwise its hex could be mistaken for a new
    // suggestion.
    Dispatcher::Dispatch(StopBaseMove());
    MenuAction::Find("TeleportBaseToHome")->run(MenuTap(MenuItemData()));
    const auto move = BaseMoveStore::Instance().GetState();
    return move->IsMovingBase() ? move->BaseMoveHex : HexPos::Invalid;
  }

  std::shared_ptr<ClientContinentContext> continent;
  std::int64_t changes = 0;
};

TEST_F(BaseMenuTest, SuggestsTheFreeHexClosestToTheAlliancesTree) {
  constexpr HexPos kTree{16, 16};
  const auto distance = &WorldShared::HexUtils::GetHexDistance;
  Enter(32, {4, 4}, kTree);
  const HexPos first = Suggested();
  EXPECT_EQ(distance(first, kTree), 3) << "two hexes must stay free between a base and the tree";

  // Puts the base on the hex just suggested, so the next answer must be a different one at the
  // same distance.
  Put(EntityType::Base, "home", first, uid);
  const HexPos second = Suggested();
  EXPECT_NE(second, first) << "the hex of the base itself must not be offered";
  EXPECT_EQ(distance(second, kTree), 3);

  Put(EntityType::SacredSite, "site", second, 0);
  const HexPos third = Suggested();
  ASSERT_NE(third, HexPos::Invalid);
  // More than 4 means that at least four hexes lie between the base and the site.
  EXPECT_GT(distance(third, second), 4) << "a base must not be next to a sacred site";

  Enter(4, {2, 2}, {1, 1});
  EXPECT_EQ(Suggested(), HexPos::Invalid) << "no hex may be offered without room";
}

}  // namespace
