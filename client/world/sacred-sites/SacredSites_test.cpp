/*
 * Tests the sacred sites at three levels: the state machine of the site controllers, the entity
 * views that choose what to show, and the gun of a control point. The fixture writes small
 * templates and steps the world by 1/30 s per frame. Controller tests set a state or a preferred
 * state and compare the states passed through; view tests put entities into the continent context,
 * render them and look up parts by name. Controllers move on as frames run, so a check right after
 * a call shows what takes effect at once.
 */
#include <gmock/gmock.h>

#include "client/rules/world/RulesForTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/SectorStore.h"
#include "client/world/sacred-sites/ControlPointEntityView.h"
#include "client/world/sacred-sites/SacredSiteControllerNUE.h"
#include "client/world/sacred-sites/SacredSiteControllerTitleScreen.h"
#include "engine/assets/ContentTest.h"
#include "engine/core/Enum.h"
#include "engine/core/Time.h"

namespace {

using engine::SceneObject;
using ReactiveViewLayer::ViewContext;
using WorldShared::EntityFaction;
using WorldShared::EntityType;
using WorldShared::SacredSiteState;
using VisualState = SacredSiteControllerBase::VisualState;

struct SacredSitesTest : engine::ContentTest {
  SacredSitesTest() {
    Write("templates/pce_sacredSite_med_02_pre.json", R"({"SacredSiteControllerGame": {}})");
    Write("templates/pce_tl_warCamp_01_pre.json", R"({"kids": {
        "S0": {"MeshRenderer": {}, "kids": {"Scaffold": {"MeshRenderer": {}}}},
        "S1": {"kids": {"buff": {"MeshRenderer": {}, "GarrisonBuff": {}},
                        "debuff": {"MeshRenderer": {}, "kids": {"Gun": {"SacredSiteProjectileManager": {}}}}}}}})");
    Write("templates/Shell.json", R"({"kids": {"Body": {}}})");
    // The gun reloads in 0.1 to 0.5 s (0.3 plus or minus 0.2), which is 3 to 15 frames, and a
    // shell flies for 0.05 s, less than two frames. Bursts thus follow quickly enough for reuse to
    // show within a few hundred frames.
    Write("templates/Gun.json", R"({"kids": {
        "Turret": {"SacredSiteProjectileManager": {"ReloadTime": 0.3, "ReloadTimeRandomness": 0.2, "TimeToHit": 0.05,
                                                   "NumProjectilesToFire": 2, "ProjectileTemplate": "Shell", "Target": "Target"},
                   "kids": {"FireBone1": {}, "FireBone2": {"pos": [1, 0, 0]}}},
        "Target": {"pos": [0, 0, 40]}}})");
    for (const char* name :
         {"pce_ss_fog_node", "pce_hexNewBaseLevel_pre", "pce_tl_centerCamp_01_pre", "Node", "Tree"}) {
      Write(std::string("templates/") + name + ".json", R"({"kids": {"SS_Tree_New": {}}})");
    }
  }
  // Puts a new controller on its own scene object and sets its transition times to 0, so that a
  // transition takes frames rather than seconds. `StatesUntilSettled` depends on this: a state
  // that waited on a timer would look settled.
  template <class Controller>
  Controller& Make() {
    auto* site = SceneObject::Create("Site")->Add<Controller>();
    for (float* seconds :
         {&site->TehlaniFightTransitionTime, &site->TehlaniHarvestTransitionTime, &site->TehlaniPreConstructionTime,
          &site->TehlaniConstructionTime, &site->TehlaniPreAssaultTime, &site->TehlaniAssaultFireTime,
          &site->TehlaniPreDestructionTime, &site->TehlaniDestructionTime, &site->KovantFightTransitionTime,
          &site->KovantHarvestTransitionTime, &site->KovantPreConstructionTime, &site->KovantConstructionTime,
          &site->KovantPreDestructionTime, &site->KovantDestructionTime}) {
      *seconds = 0;
    }
    return *site;
  }
  // Returns the states that the site passes through until it settles.
  std::string StatesUntilSettled(SacredSiteControllerBase& site) {
    std::string states;
    // Notes the state before each frame and stops when a frame leaves it unchanged. The limit of
    // 600 characters ends the loop if the states go round in a circle.
    for (VisualState last = site.CurrentState(); states.size() < 600; last = site.CurrentState()) {
      states += std::string(engine::EnumName(last)) + " ";
      world.RunFrames(1);
      if (site.CurrentState() == last) break;
    }
    return states;
  }
  std::shared_ptr<WorldShared::EntityData> Put(EntityType type, std::string eid, HexPos pos, std::int64_t aid) {
    auto entity = EntityForTest(type, std::move(eid), pos, 0);
    entity->aid = aid;
    entity->ssState = SacredSiteState::Contested;
    context->caches().AddOrUpdate(entity);
    return entity;
  }
  // Renders under the same parent and key each time, so a second call updates the view shown
  // before. Prefabs load synchronously, which lets a test search the view without running a frame.
  template <class View>
  SceneObject* Show(std::shared_ptr<WorldShared::EntityData> entity) {
    ViewContext::RenderHierarchy(
        ViewContext::Element<View>("View", {.entity = std::move(entity)}, View::Flags::LoadPrefabSync), parent,
        {{"continentContext", context}});
    return parent->Find("View");
  }

  const DataForTest rules{{"global_values.json", "{}"}};
  std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  SceneObject* parent = SceneObject::Create("Map");
  const engine::time::FixedStep step{1 / 30.0f};
};

TEST_F(SacredSitesTest, AfterFightSiteBelongsToWinner) {
  struct Case {
    VisualState fight, winner;
    const char* states;
  };
  // A site that keeps its owner goes from the fight straight to the harvest. With a new owner, the
  // old side's structure is first destroyed, the site passes through Empty, and the new one is
  // built. Only the Tehlani side has an extra InitializeDestruction step.
  const Case cases[] = {
      {VisualState::Tehlani_JumpFight, VisualState::Tehlani_Harvest,
       "Tehlani_Fight Tehlani_PostFight Tehlani_PreHarvest Tehlani_Harvest "},
      {VisualState::Kovant_JumpFight, VisualState::Kovant_Harvest,
       "Kovant_Fight Kovant_PostFight Kovant_PreHarvest Kovant_Harvest "},
      {VisualState::Tehlani_JumpFight, VisualState::Kovant_Harvest,
       "Tehlani_Fight Tehlani_PostFight Tehlani_InitializeDestruction Tehlani_PreDestruction Tehlani_Destruction Empty "
       "Kovant_InitializeConstruction Kovant_PreConstruction Kovant_Construction Kovant_PreHarvest Kovant_Harvest "},
      {VisualState::Kovant_JumpFight, VisualState::Tehlani_Harvest,
       "Kovant_Fight Kovant_PostFight Kovant_PreDestruction Kovant_Destruction Empty Tehlani_InitializeConstruction "
       "Tehlani_PreConstruction Tehlani_Construction Tehlani_PreHarvest Tehlani_Harvest "}};
  for (const Case& it : cases) {
    auto& site = Make<SacredSiteControllerGame>();
    site.SetState(it.fight);
    world.RunFrames(2);
    site.SetPreferredState(it.winner);
    EXPECT_EQ(StatesUntilSettled(site), it.states);
  }
}

TEST_F(SacredSitesTest, OnlyJumpStatesTakeEffectImmediately) {
  auto& site = Make<SacredSiteControllerGame>();
  site.SetState(VisualState::Tehlani_JumpHarvest);
  world.RunFrames(1);
  // No frame runs between here and the next check, so the request for Init must leave the current
  // state alone for now. Kovant_Inactive, by contrast, applies within the call, although its name
  // does not contain Jump.
  site.SetState(VisualState::Init);
  EXPECT_EQ(site.CurrentState(), VisualState::Tehlani_Harvest);
  site.SetState(VisualState::Kovant_Inactive);
  EXPECT_EQ(site.CurrentState(), VisualState::Kovant_Inactive);
  site.SetPreferredState(VisualState::Kovant_Harvest);
  EXPECT_EQ(StatesUntilSettled(site), "Kovant_Inactive ") << "an inactive site must not change until it opens";
}

TEST_F(SacredSitesTest, JumpEndsTransition) {
  auto& site = Make<SacredSiteControllerGame>();
  site.TehlaniPreConstructionVFX = "Tree";
  site.SetPreferredState(VisualState::Tehlani_Harvest);
  world.RunFrames(3);
  ASSERT_EQ(site.Owner().ChildCount(), 1u);
  const SceneObject* seed = site.Owner().Child(0);
  EXPECT_TRUE(seed->IsActive());
  site.SetState(VisualState::Tehlani_Inactive);
  world.RunFrames(1);
  EXPECT_FALSE(seed->IsActive());
}

TEST_F(SacredSitesTest, TemplatesAreInstantiatedOnce) {
  auto& site = Make<SacredSiteControllerGame>();
  site.TehlaniNode = "Node";
  site.TehlaniPristineModel = "Tree";
  site.SetState(VisualState::Tehlani_JumpHarvest);
  world.RunFrames(2);
  ASSERT_EQ(site.Owner().ChildCount(), 1u);
  const SceneObject* node = site.Owner().Child(0);
  EXPECT_EQ(node->Child(0)->ChildCount(), 1u) << "the tree must stand at its node";
  site.SetState(VisualState::Kovant_JumpHarvest);
  world.RunFrames(2);
  // The node is hidden rather than destroyed, so the same pointer is checked again after the
  // switch back, and the child count shows that no second node was made.
  EXPECT_FALSE(node->IsActive());
  site.SetState(VisualState::Tehlani_JumpHarvest);
  world.RunFrames(2);
  EXPECT_TRUE(node->IsActive());
  EXPECT_EQ(site.Owner().ChildCount(), 1u);
}

TEST_F(SacredSitesTest, TutorialTreeFallsAndReturns) {
  auto& site = Make<SacredSiteControllerNUE>();
  site.SetState(VisualState::Tehlani_JumpHarvest);
  world.RunFrames(1);
  site.SetPreferredState(VisualState::Kovant_Harvest);
  // Unlike the game's controller, this one goes from Tehlani_Destruction to the Kovant
  // construction without passing through Empty. Only the end of the sequence is compared.
  EXPECT_THAT(StatesUntilSettled(site),
              testing::EndsWith("Tehlani_Destruction Kovant_InitializeConstruction Kovant_PreConstruction "
                                "Kovant_Construction Kovant_PreHarvest Kovant_Harvest "));
  site.SetPreferredState(VisualState::Tehlani_Harvest);
  EXPECT_THAT(StatesUntilSettled(site), testing::EndsWith("Tehlani_Construction Tehlani_PreHarvest Tehlani_Harvest "));
}

TEST_F(SacredSitesTest, TitleScreenShipsWaitForOrder) {
  auto& site = Make<SacredSiteControllerTitleScreen>();
  // The site starts its sequence without a preferred state. `Make` set the pre-assault time to 0,
  // so it is the missing order and not a timer that holds it here.
  EXPECT_THAT(StatesUntilSettled(site), testing::EndsWith("Tehlani_PreAssault "));
  site.TriggerMissilesToFire();
  EXPECT_THAT(StatesUntilSettled(site), testing::EndsWith("Tehlani_Destruction Empty "));
}

TEST_F(SacredSitesTest, SiteShowsItsOwner) {
  const auto site = Put(EntityType::SacredSite, "site", {5, 5}, 7);
  site->groupData.emplace().participants.emplace_back("army", 3, 0, WorldShared::ParticipantState::Waiting);
  const SceneObject* view = Show<SacredSiteEntityView>(site);
  EXPECT_FALSE(view->Find("CenterCamp")) << "the camp must stay hidden while its army is unknown";
  const auto* look = view->Find("SacredSiteModel")->Get<SacredSiteControllerGame>();
  EXPECT_EQ(look->CurrentState(), VisualState::Tehlani_JumpFight);

  Put(EntityType::Army, "army", {5, 5}, 7);
  // A copy leaves the entity of the first view as it was, so the second render brings a different
  // object with the new owner.
  const auto wonSite = std::make_shared<WorldShared::EntityData>(*site);
  wonSite->ssState = SacredSiteState::Claimed;
  wonSite->faction = EntityFaction::Kovant;
  view = Show<SacredSiteEntityView>(wonSite);
  EXPECT_TRUE(view->Find("CenterCamp"));
  EXPECT_EQ(look->PreferredState(), VisualState::Kovant_Harvest);
  EXPECT_EQ(look->CurrentState(), VisualState::Tehlani_JumpFight) << "the site must change step by step";
}

TEST_F(SacredSitesTest, ControlPointHelpsOwnSiteAndFiresAtOthers) {
  const auto site = Put(EntityType::SacredSite, "site", {5, 5}, 7);
  const auto post = Put(EntityType::ControlPoint, "post", {9, 5}, 7);
  post->configId = "site";
  post->ssPos = site->pos;
  // Lists the parts whose renderer is enabled, in a fixed order, followed by "fires" if the gun is
  // enabled too. Each part must therefore exist in the template, whether it is shown or not.
  const auto visibleParts = [&] {
    const SceneObject* camp = parent->Find("View/WarCamp");
    std::string parts;
    for (const char* part : {"S0", "S0/Scaffold", "S1/buff", "S1/debuff"}) {
      if (camp->Find(part)->Get<engine::Renderer>()->IsEnabled()) parts += std::string(part) + " ";
    }
    const bool fires = camp->Find("S1/debuff/Gun")->Get<SacredSiteProjectileManager>()->IsEnabled();
    return parts + (fires ? "fires" : "");
  };
  const auto shownFor = [&] {
    Show<ControlPointEntityView>(post);
    return visibleParts();
  };
  post->level = 0;
  EXPECT_EQ(shownFor(), "S0 S0/Scaffold ");
  post->level = 1;
  EXPECT_EQ(shownFor(), "S0 ") << "a control point must have no effect on an empty site";
  site->groupData.emplace().participants.emplace_back("army", 3, 0, WorldShared::ParticipantState::Waiting);
  EXPECT_EQ(shownFor(), "S1/buff ");
  // Alliance 8 now owns the site while the point still belongs to 7, so its help turns into fire.
  site->aid = 8;
  SectorStore::Instance().onChanged();  // updates the view, whose own properties have not changed
  EXPECT_EQ(visibleParts(), "S1/debuff fires");
  post->ssState = SacredSiteState::Inactive;
  EXPECT_TRUE(Show<ControlPointEntityView>(post)->Find("Fog"));
}

TEST_F(SacredSitesTest, GunReusesProjectiles) {
  SceneObject* gun = engine::resources::Load<SceneObject>("Gun")->Instantiate();
  // Inactive objects count too, so shells waiting for reuse are included, and the suffix leaves
  // out the template itself.
  const auto shells = [&] {
    return std::ranges::count(world.AllObjects(engine::Inactive::Included), std::string("Shell(Clone)"),
                              &SceneObject::Name);
  };
  world.RunFrames(300);
  const auto shellCount = shells();
  EXPECT_GE(shellCount, 2);
  // With reloads of at most 0.5 s, 20 more seconds leave time for some 40 bursts. Without reuse
  // the count would grow by two per burst; one extra burst is allowed, as more shells may happen
  // to be in the air at once.
  world.RunFrames(600);
  EXPECT_LE(shells(), shellCount + 2);
  gun->Child(0)->Get<SacredSiteProjectileManager>()->SetEnabled(false);
  // Disabling must remove the shells, not just hide them, since hidden ones are counted.
  world.RunFrames(2);
  EXPECT_EQ(shells(), 0);
}

}  // namespace
