/*
 * Sets up a battle of one human and one AI player on real cogs, with four simulation library
 * functions replaced by lambdas. The constructor loads settings, registers the cogs, replaces the
 * functions, and only then creates the battle and its players; the destructor announces the end
 * before it withdraws the lambdas. A test changes the shared `frame`, directly or through Deal,
 * and Apply hands it to four listeners. The lambdas capture nothing and reach the fixture through
 * the static `current`, so only one fixture can be in use at a time.
 */
#pragma once

#include <fmt/format.h>

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/EventManager.h"
#include "client/combat/session/CombatLordCog.h"
#include "client/combat/session/DeployBarManager.h"
#include "client/combat/session/EntityDeployManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/session/SimEventDispatcher.h"
#include "client/combat/sim/InputBridge.h"
#include "client/combat/sim/InputRelay.h"
#include "client/combat/sim/PlayerManagerBridge.h"
#include "client/combat/sim/PlayerManagerRelay.h"
#include "client/combat/sim/SimChassisBridge.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/kernel/DrudgeManager.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/data/RulesFileLoader.h"
#include "engine/core/Stream.h"

// For tests: a battle between two players without a simulation. A test fills `frame` as the simulation would, and
// applies it. `calls` lists what was sent to the simulation.
struct BattleForTest : WylCommon::ApparatusForTest {
  using Knob = WylCombatSim::SimContextKnob;

  // The default initializers of the members, `data` among them, have run before this body, so the
  // rules are in place when the cogs are registered. The order inside matters too: the accessors
  // below dereference registered cogs, and Notice dereferences `knob`.
  explicit BattleForTest(SimBridge::enSimContextTypes type = SimBridge::SIMCTXT_Combat_Local) {
    current = this;
    SetLive(this);
    WriteSettings();
    RegisterCogs();
    ReplaceLibrary();
    auto data = std::make_shared<CombatInstanceData>();
    data->CombatStateConfigId = "usual";
    knob = std::make_shared<Knob>(nullptr, pool, 7, data, type, std::make_shared<WylCommon::KnobProfiler>());
    players().AddPlayer(*knob, 1001, 1, WylGameplay::PlayerManager::PLAYER_TYPE_HUMAN, SimBridge::Side_0);
    players().AddPlayer(*knob, 1, 2, WylGameplay::PlayerManager::PLAYER_TYPE_AI, SimBridge::Side_1);
    players().SetLocalPlayerIndex(0);
    auto& logic = *cogs.CogMgr_GetCog<WylCombatSim::SimulacrumLogic>();
    input().ComSimMember_Prepare(logic.GetMemberManager());
    entities().Cog_Prepare(cogs);
    // Comes last, so that whoever reacts to the beginning of the battle finds the players added
    // and the input and entities prepared.
    Notice(WylCombatSim::SIMCTXT_ToForeBegun);
  }
  ~BattleForTest() override {
    // Sent while the lambdas, `current`, the knob and the cogs still exist, because listeners may
    // use them while they clean up.
    Notice(WylCombatSim::SIMCTXT_Death);
    using namespace SimBridge;
    // The lambdas go before `current` is cleared, because three of them dereference it without a
    // check.
    PlayerManagerBridge::LibraryPlayerManagerGetEnergy.Replace(nullptr);
    InputBridge::LibrarySimValidForDeploy.Replace(nullptr);
    InputBridge::LibrarySimHandleTapInput.Replace(nullptr);
    SimChassisBridge::LibrarySimGetDeployPreview.Replace(nullptr);
    current = nullptr;
  }

  WylGameplay::PlayerManager& players() { return *cogs.CogMgr_GetCog<WylGameplay::PlayerManager>(); }
  WylGameplay::DeployBarManager& bars() { return *cogs.CogMgr_GetCog<WylGameplay::DeployBarManager>(); }
  WylGameplay::EntityDeployManager& deploys() { return *cogs.CogMgr_GetCog<WylGameplay::EntityDeployManager>(); }
  WylGameplay::SimEntityManager& entities() { return *cogs.CogMgr_GetCog<WylGameplay::SimEntityManager>(); }
  WylCombatSim::InputRelay& input() {
    return cogs.CogMgr_GetCog<WylCombatSim::SimulacrumLogic>()->GetMember<WylCombatSim::InputRelay>();
  }

  // Gives the first player cards of these units. `next` is the unit on the card that will be dealt next.
  void Deal(const std::vector<std::string_view>& units, std::string_view next) {
    // Changes only `frame`; the cogs see the cards at the next Apply. Two loadouts are declared,
    // one for each player, but only the first is filled. The number of units is not checked
    // against the size of the slot array, so the caller must keep within it.
    auto& data = frame.simBlob.playerFrameDataInfo;
    data.m_numLoadouts = 2;
    data.m_loadouts[0].m_numDeploySlotInfos = static_cast<std::int32_t>(units.size());
    for (std::size_t i = 0; i < units.size(); ++i) {
      // The running number differs for every card, even if the same unit is dealt again. In a new
      // fixture, dealing spear and wasp gives them 1 and 2, and dealing the same two again gives 3
      // and 4.
      data.m_loadouts[0].m_deploySlotInfos[i] = {WylCommon::HashUtils::sGenHash(units[i]), 0, ++cardsDealt, 0};
    }
    data.m_loadouts[0].m_deployPreview = WylCommon::HashUtils::sGenHash(next);
  }
  void Apply(int frameNumber) {
    // The battle and the frame must agree on the number, since listeners receive both and can read
    // it from either.
    knob->frameInfoGameplay.frameNumber = frame.simBlob.tickInfo.tickFrame = frameNumber;
    // The listeners are called in the order of this list, input first and deploys last. The frame
    // is not reset afterwards, so values that a test has set also hold for later calls until it
    // changes them.
    for (IApplySimLogic* listener :
         std::initializer_list<IApplySimLogic*>{&input(), &bars(), &entities(), &deploys()}) {
      listener->SimLogic_ApplyForeLogicSnapshot(*knob, frame);
    }
  }

  // Forwards to `cogs`, so that code which asks the apparatus gets the same instances as the
  // accessors above.
  WylCommon::ICog* Apparatus_FindModule(Wyl::CCDT::CogId id) override { return cogs.CogMgr_FindCog(id); }

  static inline BattleForTest* current = nullptr;
  // Declared before the pool and the knob, and therefore destroyed after both.
  WylCommon::CogManager cogs{*this};
  WylCombatSim::DepotFramePool pool;
  // Refers to an item of `pool`, which must be declared first. The fixture uses this one frame for
  // its whole life.
  WylCombatSim::SimLogicFrame& frame = pool.AcquireItem();
  std::shared_ptr<Knob> knob;
  std::int32_t cardsDealt = 0;
  std::vector<std::string> calls;
  // The replaced library function returns this for every player, whatever arguments it gets.
  float energy = 0;
  bool isDeployValid = true;

  const DataForTest data{
      {"EntityConfigs.json",
       R"({"spear": {"id": "spear", "DeployCost": 4, "SquadSize": 2}, "wasp": {"id": "wasp", "DeployCost": 2},
                                 "giant": {"id": "giant", "DeployCost": 8}, "spy": {"id": "spy"},
                                 "tower": {"id": "tower", "Attributes": "Building"}})"},
      {"EntitySetupConfigs.json", R"({"spear": {"PortraitUrl": "icn_tl_unit_thornspear_01"}})"},
      {"CombatStateConfig.json", R"({"usual": {"id": "usual", "Combat1EnergyMult": 4}})"},
      {"client_config.json", R"({"CombatInputResponseTimeout": 2})"}};

 private:
  // Needs the registered SimulacrumDepot and an existing `knob`, as both are dereferenced without
  // a check.
  void Notice(WylCombatSim::enSimContextEvents event) {
    cogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>()->noticeKnobEvent(*knob, event);
  }
  // The settings exist on disk only while Init runs: the folder is written, loaded and removed
  // again with everything in it.
  static void WriteSettings() {
    const std::filesystem::path folder = RulesFileLoader::GetRootConfigPath() + "/combat";
    std::filesystem::create_directories(folder);
    engine::FileStream file = engine::FileStream::Create(folder / "config.json");
    file.Write(engine::AsBytes(
        std::string_view(R"({"EnergyMaxLevel": 10, "EnergyInitialRate": 0.5, "DeployButtonInitialDelay": 0.1,
      "MultiPlayerDeployDelaySeconds": 0.5, "DeployPreEnergyAllowance": 0.5, "DeployLoadoutHandSize": 4,
      "ApplySinkOnDeath": ["Building"], "MarkedIndicatorTargets": ["Unit"],
      "FactionEmotes": {"Kovant": ["emote_kovant_cheer", "emote_kovant_cry"]}})")));
    // Closed before Init, so that the whole text is in the file when it is read.
    file.Close();
    config::CombatConfigManager::Init();
    std::filesystem::remove_all(folder);
  }
  void RegisterCogs() {
    using namespace WylCommon;
    // With the base type named here, the registration template is given an IApparatus instead of
    // deducing BattleForTest.
    IApparatus& self = *this;
    cogs.CogMgr_RegisterCog<GameFlowEvents>(WANT_None);
    cogs.CogMgr_RegisterCog<WylApp::SimulacrumAdmin>(WANT_None);
    cogs.CogMgr_RegisterCog<WylCombatSim::SimulacrumLogic>(WANT_None, self);
    cogs.CogMgr_RegisterCog<WylCombatSim::SimulacrumDepot>(WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::DeployBarManager>(WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::SimEntityManager>(WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::EntityDeployManager>(WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::EventManager>(WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::SimEventDispatcher>(WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::CombatLordCog>(WANT_None);
    cogs.CogMgr_RegisterCog<WylGameplay::PlayerManager>(WANT_None);
  }
  static void ReplaceLibrary() {
    using namespace SimBridge;
    // `current` is read at each call, so a test can change `energy` or `isDeployValid` at any time
    // and the next call sees it.
    PlayerManagerBridge::LibraryPlayerManagerGetEnergy.Replace(
        [](std::int32_t, std::int32_t) { return current->energy; });
    InputBridge::LibrarySimValidForDeploy.Replace(
        [](std::int32_t, std::int32_t, std::int32_t, const Vec3*) { return std::int32_t(current->isDeployValid); });
    // Records the tap and leaves out its position: slot 2 of player 0 at frame 30 becomes "deploy
    // slot 2 of 0 at 30". The result is 1 even if `isDeployValid` is false, because only the
    // function above looks at that flag.
    InputBridge::LibrarySimHandleTapInput.Replace(
        [](std::int32_t, std::int32_t slot, const Vec3*, std::int32_t player, std::int32_t frame) {
          current->calls.push_back(fmt::format("deploy slot {} of {} at {}", slot, player, frame));
          return 1;
        });
    // Returns 0 and writes through none of its pointers, so callers must cope without a preview.
    SimChassisBridge::LibrarySimGetDeployPreview.Replace([](std::int32_t, Vec3*, std::int32_t*, Vec3*, const Vec3*,
                                                            std::int32_t, std::int32_t, std::int32_t) { return 0; });
  }
};
