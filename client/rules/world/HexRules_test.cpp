/*
 * Checks the hex rules against a small world built for each case. Arrival holds that world and one
 * army of the player, and each row of the main table puts something on the target hex and names
 * the outcome expected at the start of the march and on arrival. The other tests change one world
 * step by step and ask again after each step, so the order of their statements matters.
 */
#include "client/rules/world/HexRules.h"

#include <gmock/gmock.h>

#include "client/rules/world/RulesForTest.h"
#include "engine/core/Enum.h"

namespace WorldShared {
namespace {

using Outcome = EntityEnteredHexOutcome;
using Location = HexRules::HexOutcomeLocation;

// Lies in an even row and apart from {2, 2}, where the army starts, so what the cases put here
// does not touch the player's own base.
constexpr HexPos kThere{8, 8};

// An army of a player of level 5 enters a hex.
struct Arrival {
  // Gives the player a home base, which attacks require. It has the same "clvl" as the enemies
  // from AddEnemy, so a level difference does not decide the outcome. The body runs after the
  // members are initialized, so the army already exists.
  Arrival() { Give(world.AddBase({2, 2}), "clvl", 5); }
  EntityData& AddEnemy(EntityType type) { return Give(world.Add(type, kThere, world.enemy), "clvl", 5); }
  EntityData& AddSite(SacredSiteState state, const ContinentForTest::Player& owner) {
    EntityData& site = world.Add(EntityType::SacredSite, kThere, owner);
    // The state is the only thing set: the site has no group and no end time until a case adds
    // them.
    site.ssState = state;
    return site;
  }
  void AddObject(ObjectType type, std::string configId) { world.Add(type, kThere, std::move(configId)).quantity = 5; }
  Outcome GetOutcome(Location location) { return HexRules::GetEnteredHexOutcome(world, army, kThere, location); }

  // Must be declared before `army`, which is initialized from it and refers to an entity inside
  // it.
  ContinentForTest world;
  // The commander "scout" is able to fight, harvest and encamp. Cases that need an inability
  // replace configId with "woodcutter" or "guard".
  EntityData& army = world.AddArmy({2, 2}, world.me, "scout");
};

TEST(HexRules, OutcomeDependsOnWhatIsOnTheHex) {
  using Site = SacredSiteState;
  const RulesForTest rules;
  const struct {
    const char* there;
    std::function<void(Arrival&)> put;
    Outcome planned;
    // Just one case needs this: a base in battle can be marched on, but turns the army away if the
    // battle is still on when it arrives.
    std::optional<Outcome> arrived = {};  // outcome on arrival, if it differs from `planned`
  } cases[] = {
      {"nothing", [](Arrival&) {}, Outcome::None},
      {"an enemy, for a base", [](Arrival& it) { it.army.type = EntityType::Base, it.AddEnemy(EntityType::Base); },
       Outcome::None},
      {"the edge of a base",
       [](Arrival& it) {
         // The base's center is the eastern neighbor of the target hex, so the target is part of
         // the base without being the hex that stands for it.
         it.world.AddBase({9, 8}, it.world.enemy);
       },
       Outcome::MoveToHome},

      {"the player's own base", [](Arrival& it) { it.world.AddBase(kThere).combatId = "c"; }, Outcome::ArrivedAtBase},
      {"an ally", [](Arrival& it) { it.world.AddBase(kThere, it.world.ally); }, Outcome::ReinforceBase},
      {"an ally in battle", [](Arrival& it) { it.world.AddBase(kThere, it.world.ally).combatId = "c"; },
       Outcome::MoveToHome},
      {"an ally with defenders", [](Arrival& it) { it.world.AddGroup(it.world.AddBase(kThere, it.world.ally), {}); },
       Outcome::ReinforceBase},
      {"an ally with no room for more defenders",
       [](Arrival& it) { it.world.AddGroup(it.world.AddBase(kThere, it.world.ally), {}).maxParticipants = 0; },
       Outcome::MoveToHome},

      {"an enemy", [](Arrival& it) { it.AddEnemy(EntityType::Base); }, Outcome::StartPVPCombat},
      {"an enemy in battle", [](Arrival& it) { it.AddEnemy(EntityType::Base).combatId = "c"; }, Outcome::StartPVPCombat,
       Outcome::MoveToHome},
      {"an enemy with a shield", [](Arrival& it) { Give(it.AddEnemy(EntityType::Base), "attack_shield"); },
       Outcome::MoveToHome},
      {"an enemy, for a commander who cannot fight",
       [](Arrival& it) { it.AddEnemy(EntityType::Base), it.army.configId = "woodcutter"; }, Outcome::MoveToHome},
      {"an enemy with defenders", [](Arrival& it) { it.world.AddGroup(it.AddEnemy(EntityType::Base), {}); },
       Outcome::StartGroupCombat},
      {"an enemy whom the player defends",
       [](Arrival& it) { it.world.AddGroup(it.AddEnemy(EntityType::Base), {&it.army}); }, Outcome::MoveToHome},
      {"an enemy, for a rally",
       [](Arrival& it) { it.AddEnemy(EntityType::Base), it.world.AddGroup(it.army, {&it.army}); },
       Outcome::StartGroupCombat},
      {"an army, for a rally",
       [](Arrival& it) { it.AddEnemy(EntityType::Army), it.world.AddGroup(it.army, {&it.army}); }, Outcome::MoveToHome},
      {"an enemy, for a player without a base",
       [](Arrival& it) { it.AddEnemy(EntityType::Base), it.army.uid = it.world.loner.uid; }, Outcome::MoveToHome},

      {"a claimed site", [](Arrival& it) { it.AddSite(Site::Claimed, it.world.me); }, Outcome::MoveToHome},
      {"an open site", [](Arrival& it) { it.AddSite(Site::Contested, it.world.enemy); },
       Outcome::ReinforceControlPoint},
      {"a site whose time is over",
       [](Arrival& it) { it.AddSite(Site::Contested, it.world.enemy).expireTS = it.world.now - 1; },
       Outcome::MoveToHome},
      {"a defended site", [](Arrival& it) { it.world.AddGroup(it.AddSite(Site::Contested, it.world.enemy), {}); },
       Outcome::StartGroupCombat},
      {"a site in battle",
       [](Arrival& it) {
         // Differs from the base in battle above: a site in battle can be joined on arrival too.
         // The group is needed, since a site without one would give ReinforceControlPoint before
         // combat is considered.
         EntityData& site = it.AddSite(Site::Contested, it.world.enemy);
         it.world.AddGroup(site, {});
         site.combatId = "c";
       },
       Outcome::StartGroupCombat},
      {"a site where allies fight already",
       [](Arrival& it) {
         // An empty participant list still makes a group, so the site counts as defended. The
         // ally's group on the same hex then keeps the army from attacking as well.
         it.world.AddGroup(it.AddSite(Site::Contested, it.world.enemy), {});
         it.world.AddGroup(it.world.AddArmy(kThere, it.world.ally), {});
       },
       Outcome::MoveToHome},
      {"a site, for a caravan",
       [](Arrival& it) {
         // All three conditions of a delivery hold here: the site has a group, it belongs to the
         // army's alliance, and the caravan carries an item.
         it.world.AddGroup(it.AddSite(Site::Contested, it.world.ally), {});
         it.army.configId = "caravan";
         it.army.ssItem = "idol";
       },
       Outcome::DonateToControlPoint},
      {"a site, for an empty caravan",
       [](Arrival& it) {
         // The same site as above, but without ssItem. This shows that the item alone makes the
         // difference, and that an empty caravan does not reinforce its allies.
         it.world.AddGroup(it.AddSite(Site::Contested, it.world.ally), {});
         it.army.configId = "caravan";
       },
       Outcome::MoveToHome},

      {"a tree", [](Arrival& it) { it.AddObject(ObjectType::Harvestable, "tree"); }, Outcome::StartHarvest},
      {"a tree under the army itself",
       [](Arrival& it) { it.AddObject(ObjectType::Harvestable, "tree"), it.world.MoveTo(it.army, kThere); },
       Outcome::StartHarvest},
      {"a tree, for a commander who cannot harvest",
       [](Arrival& it) { it.AddObject(ObjectType::Harvestable, "tree"), it.army.configId = "guard"; },
       Outcome::MoveToHome},
      {"a forest", [](Arrival& it) { it.AddObject(ObjectType::Harvestable, "forest"); }, Outcome::MoveToHome},
      {"a forest, for a rally",
       [](Arrival& it) { it.AddObject(ObjectType::Harvestable, "forest"), it.world.AddGroup(it.army, {&it.army}); },
       Outcome::StartGroupHarvest},
      {"a robot", [](Arrival& it) { it.AddObject(ObjectType::Attackable, "robot"); }, Outcome::StartPVECombat},

      {"land of another alliance",
       [](Arrival& it) {
         // The alliance home stands two hexes to the east, so the target has neither owner nor
         // object. The outcome comes from the check of the controlling alliance, at the end of
         // GetEnteredHexOutcome.
         it.world.Add(EntityType::AllianceHome, {10, 8}, it.world.enemy).allianceLevel = 1;
       },
       Outcome::MoveToHome},
      {"land of the player's alliance",
       [](Arrival& it) {
         // The home belongs to another player of the same alliance, so it is the alliance that is
         // compared and not the player.
         it.world.Add(EntityType::AllianceHome, {10, 8}, it.world.ally).allianceLevel = 1;
       },
       Outcome::None},
  };
  for (const auto& [there, put, planned, arrived] : cases) {
    // Each case gets a fresh world, because the cases change the army as well as the hex.
    Arrival arrival;
    put(arrival);
    // Both locations are judged on the same unchanged world, so a different result can come only
    // from the location. Enum names make a failure readable, and `there` tells which row failed.
    EXPECT_EQ(engine::EnumName(arrival.GetOutcome(Location::MoveStart)), engine::EnumName(planned)) << there;
    EXPECT_EQ(engine::EnumName(arrival.GetOutcome(Location::MoveComplete)), engine::EnumName(arrived.value_or(planned)))
        << there;
  }
}

TEST(HexRules, NameTheTargetOfAMarch) {
  const RulesForTest rules;
  Arrival it;
  // Captures by reference and asks anew on each call, so it sees every change made to the world in
  // between.
  const auto target = [&] {
    std::string id;
    MoveTargetType type{};
    HexRules::GetMoveTargetId(it.world, it.army, kThere, id, type);
    return std::pair(id, type);
  };
  EXPECT_EQ(target(), std::pair(std::string("encamp"), MoveTargetType::Encamp));
  EntityData& leader = it.world.AddArmy(kThere, it.world.ally);
  // An allied army counts as a target too: the owner of the hex is named without asking whether it
  // is an enemy.
  EXPECT_EQ(target(), std::pair(leader.eid, MoveTargetType::Entity));
  it.AddObject(ObjectType::Harvestable, "tree");
  // The army from before is still there, so this shows that an object takes precedence over an
  // owner.
  EXPECT_EQ(target(), std::pair(std::string("tree"), MoveTargetType::Harvestable));

  it.army.moveIntent = Outcome::JoinGroup;
  it.army.rallyLeaderEid = leader.eid;
  // The leader has no group yet, so there is no rally to join. The tree and the leader on the hex
  // must not be named instead.
  EXPECT_EQ(target(), std::pair(std::string("encamp"), MoveTargetType::Encamp));
  it.world.AddGroup(leader, {&leader});
  // No such robot exists in this world. The id can therefore come only from the leader's own
  // target and not from the hex.
  leader.moveTargetId = "robot7";
  leader.moveTargetType = MoveTargetType::NPC;
  EXPECT_EQ(target(), std::pair(std::string("robot7"), MoveTargetType::NPC));
}

TEST(HexRules, BasesDefendTheirHexFirst) {
  ContinentForTest world;
  const EntityData& army = world.AddArmy({2, 2});
  // An ally on the hex is not a defender, so the next check still expects null.
  world.AddArmy(kThere, world.ally);
  EXPECT_EQ(HexRules::GetFirstDefendingEntity(world, army, kThere), nullptr);
  // The base is added between two enemy armies. A search that took the first or the last enemy
  // would therefore return an army instead of the base.
  EntityData& first = world.AddArmy(kThere, world.enemy);
  const EntityData& base = world.AddBase(kThere, world.enemy);
  const EntityData& last = world.AddArmy(kThere, world.enemy);
  EXPECT_EQ(HexRules::GetFirstDefendingEntity(world, army, kThere).get(), &base);
  EXPECT_EQ(HexRules::GetBestDefendingArmy(world, army, kThere).get(), &first);
  // Once the first army is in battle, the search for a free army has to go past it and past the
  // base to the last one.
  first.combatId = "c";
  EXPECT_EQ(HexRules::GetBestDefendingArmy(world, army, kThere).get(), &last);
}

}  // namespace
}  // namespace WorldShared
