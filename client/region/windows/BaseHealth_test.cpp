/*
 * Tests the base repair provider against a damaged home base in a test continent. Damage sets the
 * attributes that the provider reads, and the tests then play the part of the item window by
 * calling its methods in turn. They cover a completed repair step, a displayed time that must not
 * rise, and a refused item.
 */
#include "client/region/HomeBaseTest.h"
#include "client/region/windows/BaseHealthISDP.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/world/data/ClientContinentForTest.h"

namespace {

using Attribute = WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;

struct BaseHealthTest : HomeBaseTest {
  void SetUp() override {
    Login();
    home = EntityForTest(WorldShared::EntityType::Base, "home", {3, 4}, LocalPlayerUtils::uid());
    continent->caches().AddOrUpdate(home);
    hour = WorldRulesFacade::Instance().GetItemConfig("hour");
  }
  // The cooldown ends the given number of seconds from now, so a negative number makes it already
  // over. Maximum health stays at 10.
  void Damage(double points, int seconds) {
    const auto set = [&](std::string_view type, double value, std::int64_t end) {
      EntityAttributeUtils::UpdateAttribute(*home,
                                            {std::string(type), value, end, WorldShared::StackType::Add, {}, {}});
    };
    set(Attribute::BASE_MAX_HEALTH, 10, 0);
    set(Attribute::BASE_DAMAGE, points, 0);
    set(Attribute::BASE_DAMAGE_COOLDOWN, 0, Hux::Time::NowMS() + seconds * 1000LL);
  }
  std::int32_t Points() { return EntityAttributeUtils::GetValueAsInt(*continent, *home, Attribute::BASE_DAMAGE); }

  const std::shared_ptr<ClientContinentContext> continent = ClientContinentForTest();
  std::shared_ptr<WorldShared::EntityData> home;
  const Item* hour = nullptr;
  int changes = 0;
};

TEST_F(BaseHealthTest, ItemRestoresPointWhenNoTimeIsLeft) {
  Damage(3, 200);
  BaseHealthISDP provider(continent, [this] { ++changes; });
  ItemSelectorSingleProgress::Progress progress;
  provider.OnCardSelected(*hour);
  EXPECT_TRUE(provider.OnProgress(progress));
  EXPECT_EQ(progress.NextAmount, "ID_COMPLETE_LOWER");
  provider.OnSelected(*hour, /*needsBuy=*/false);
  // 3 points of damage become 2, since one finished cooldown restores one point.
  EXPECT_EQ(Points(), 2);
  EXPECT_EQ(changes, 1);
  EXPECT_FALSE(provider.WantsParentClose());
  EXPECT_FALSE(provider.OnProgress(progress));
  EXPECT_TRUE(provider.WantsParentClose());

  // This is the last point: 10 - 1 + 1 gives the full 10, and the damage attribute must then be
  // gone.
  Damage(1, -1);
  provider.FinishRepairIfPossible();
  EXPECT_FALSE(EntityAttributeUtils::ContainsType(*home, Attribute::BASE_DAMAGE)) << "no damage must remain";
}

TEST_F(BaseHealthTest, ProgressNeverDropsAndRefusedItemChangesNothing) {
  Damage(3, 5'000);
  BaseHealthISDP provider(continent);
  ItemSelectorSingleProgress::Progress progress;
  const auto shownPercent = [&] {
    provider.OnProgress(progress);
    return progress.CurrentPercent;
  };
  EXPECT_NEAR(shownPercent(), 0.5f, 0.01f);
  // The longer cooldown alone would show about 10%, but UpdateDataProvider keeps the smaller time.
  Damage(3, 9'000);
  provider.UpdateDataProvider();
  EXPECT_NEAR(shownPercent(), 0.5f, 0.01f);
  // 4 of 10 seconds are left, so 60% is done.
  Damage(3, 4'000);
  provider.UpdateDataProvider();
  EXPECT_NEAR(shownPercent(), 0.6f, 0.01f);

  provider.OnCardSelected(*WorldRulesFacade::Instance().GetItemConfig("horn"));
  EXPECT_ANY_THROW(provider.OnSelected(*WorldRulesFacade::Instance().GetItemConfig("horn"), false))
      << "an item that cannot repair the base must be refused";
  // The command throws before the skipped time is subtracted.
  EXPECT_NEAR(shownPercent(), 0.6f, 0.01f);
}

}  // namespace
