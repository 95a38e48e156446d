/*
 * Tests of the lobby window and of the toast that announces a battle, both run after a login
 * against a local backend. The first puts prepared lobbies straight into the manager's map, fires
 * its change event and reads the button text and the leave timer. The second sends the battle
 * event itself and waits for the toast header to change. Both need LogIn first, because the
 * expected results depend on the local player's uid.
 */
#include "client/modes-extra/vivu/FrayLobbyPopup.h"

#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "engine/core/LogForTest.h"
#include "toolkit/text/Label.h"

namespace Vivu {
namespace {

using FrayLobbyPopupTest = LocalBackendTest;

TEST_F(FrayLobbyPopupTest, ALobbySaysWhatComesNextAndWhetherPlayersCanLeave) {
  LogIn();
  const std::string id = "lobby";
  FrayLobbyPopup::Open(id);
  Settle();
  // These pointers are taken once and used for each case, so the popup has to stay open and update
  // its widgets in place during the loop.
  const engine::SceneObject& middle = *windows->Peek(QueltWindowLayer::Popup())->screenObject->Find("Body/Middle");
  const auto* label = middle.Find("ButtonScuffle/Text")->Get<toolkit::Label>();
  const engine::SceneObject* timeToLeave = middle.Find("Panel/LabelDropTimer");
  const std::int64_t me = LocalPlayerUtils::uid();
  // Differs from the local uid, so a case can make somebody else the sponsor or the fighter.
  const std::int64_t other = me + 1;
  struct Case {
    enFrayLifecycle phase;
    bool isReady;
    std::int64_t sponsor, fighter;
    const char* text;
  };
  // Neighbouring rows isolate one input. With a ready lobby, Forming asks for the sponsor if that
  // is somebody else and offers the start if it is the player. In Mayhem only the fighter differs:
  // Spectate for an outsider, Join for a participant.
  for (const Case& it : {Case{FRAYLIFE_Forming, false, me, me, "Selecting Armies..."},
                         {FRAYLIFE_Forming, true, other, me, "Awaiting Sponsor..."},
                         {FRAYLIFE_Forming, true, me, me, "Enter Scuffle!"},
                         {FRAYLIFE_Starting, true, me, me, "Starting..."},
                         {FRAYLIFE_Mayhem, true, other, other, "Spectate"},
                         {FRAYLIFE_Mayhem, true, other, me, "Join"},
                         {FRAYLIFE_Finished, true, me, me, "Finished"},
                         {FRAYLIFE_Cancelled, false, me, me, "Cancelled"}}) {
    const FrayPartyData free{.flagIsReady = it.isReady}, taken{.uidPlayer = it.fighter, .flagIsReady = it.isReady};
    const FrayLobbyData lobby{.uuidFrayId = id,
                              .uidSponsor = it.sponsor,
                              .tymCreatedEpochSecs = Hux::Time::NowMS(),
                              .squadEastmarch = FraySquadData{free, free, free},
                              .squadWestmarch = FraySquadData{free, free, taken},
                              .frayLifecycle = it.phase};
    FrayManager& frays = *FrayManager::GetInstance();
    // The map is filled before the event fires, because listeners receive only the id and have to
    // look the lobby up.
    frays.mapFrayLobby[id] = std::make_shared<FrayLobbyData>(lobby);
    frays.onFrayLobbyChanged(id);
    NoxTimeManager::Instance().OnUpdate();
    game.RunFrames(2);
    EXPECT_EQ(label->Text(), it.text);
    EXPECT_EQ(timeToLeave->IsActive(), it.phase != FRAYLIFE_Mayhem) << it.text;
  }
}

TEST_F(FrayLobbyPopupTest, PlayerIsToldThatTheBattleOfALobbyHasBegun) {
  LogIn();
  const engine::LogForTest log;  // missing sounds log errors
  ToasterManager::Initialize();
  const auto& header =
      *Hux::Util::GetObjectExactMatch(&ToasterManager::Instance()->Owner(), "Header")->Get<toolkit::Label>();
  CombatInstanceData battle;
  battle.BattleKnobId = "0f8fad5b-d9cb-469f-a165-70867728950e";
  battle.Players = {{.Uid = LocalPlayerUtils::uid()}, {.Uid = 5, .Name = "Bo", .Side = 1}};
  battle.WorldData.emplace().pos = HexPos::Invalid;
  CombatManager& battles = *hub().GetManager<CombatManager>();
  battles.ClearActiveBattlePosition();  // the end of any battle does this
  battles.Async("CombatCreated", engine::Json::Table({{"instanceData", engine::WriteRecord(battle)}}));
  // Only the start of the text is compared, so the test does not depend on how the opponent is
  // named.
  EXPECT_TRUE(Until([&] { return header.Text().starts_with("Battle against"); })) << header.Text();
}

}  // namespace
}  // namespace Vivu
