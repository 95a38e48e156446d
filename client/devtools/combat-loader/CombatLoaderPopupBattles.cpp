// The part of CombatLoaderPopup that starts and joins battles.
#include <algorithm>

#include "client/combat/session/CombatModeInit.h"
#include "client/combat/session/PlayerManager.h"
#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/devtools/combat-loader/CombatLoaderPopup.h"
#include "client/devtools/combat-loader/CombatLoaderUtils.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/levelups/WorldCombatRewardsManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRules.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "engine/core/DateTime.h"
#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/RecordReader.h"
#include "engine/core/Text.h"
#include "toolkit/controls/Button.h"

using engine::Json;
using engine::SceneObject;
using Hux::Coroutines;
using WylGameplay::CombatModeInit;
using WylGameplay::PlayerManager;
using Player = CombatInstanceData::Player;

// ---- Choices, which are random in a stress test

template <class T>
static T TakeRandom(std::vector<T>& list) {
  // Removes the chosen item from the caller's list, so repeated calls on one list never pick the
  // same element twice. Callers that can do without a result check for an empty list themselves,
  // because this throws.
  if (list.empty()) throw engine::RecordError("cannot choose from an empty list");
  // Relies on Range leaving out its upper bound: for three items the index must be 0, 1 or 2.
  const auto at = list.begin() + engine::random::Range(0, static_cast<int>(list.size()));
  T item = std::move(*at);
  list.erase(at);
  return item;
}

// Outside a stress test this is the commander chosen in the popup. In one, each call draws anew,
// so two calls can give different commanders for the same player.
std::string CombatLoaderPopup::getCommander(const CombatLoaderPopupPlayer& player) {
  if (!USING_STRESS_TEST) return player.CommanderId();
  Names fighters;
  for (const auto& [id, commander] : WorldRulesFacade::Instance().worldRules->Commanders) {
    const bool isFighter = commander.classId == "Warrior" || commander.classId == "Military";
    if (isFighter && commander.faction == player.FactionName()) fighters.push_back(id);
  }
  // A faction without fighters falls back to the chosen commander instead of letting TakeRandom
  // throw.
  return fighters.empty() ? player.CommanderId() : TakeRandom(fighters);
}

std::string CombatLoaderPopup::getLayout(const CombatLoaderPopupPlayer& player, const std::string& commanderId,
                                         bool randomForStress) {
  // A random layout needs both the stress test and the caller's consent, which StartCombat gives
  // for the second player only. Otherwise the layout picked in the popup comes first, then the
  // commander's own, then none.
  if (randomForStress && USING_STRESS_TEST) {
    Names layouts = CombatLoaderPopupPlayer::GetLayoutNames(player.FactionName());
    return TakeRandom(layouts);
  }
  if (player.LayoutName() != CombatLoaderPopupPlayer::kNoLayout) return player.LayoutName();
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  return commander ? commander->combatLayout : "";
}

// Returns the player's army. In a stress test, this is eight different units chosen at random, or all if there are
// fewer.
std::string CombatLoaderPopup::getLoadout(const CombatLoaderPopupPlayer& player) {
  if (!USING_STRESS_TEST) return player.getLoadout(true);
  std::vector<int> levels{1, 2, 3, 4};
  // One level from 1 to 4 is drawn for the whole army, not one for each unit.
  const int level = TakeRandom(levels);
  std::vector<std::string_view> units = RulesFacade::Instance().GetUnitIdsForFaction(player.FactionName());
  std::string loadout;
  for (std::size_t i = 0; i < kCards && !units.empty(); ++i) {
    // Builds text such as "a|3,b|3": id, bar, level, with commas between units. TakeRandom shrinks
    // the list, which keeps the units different and ends the loop early if the faction has fewer
    // than eight.
    loadout += fmt::format("{}{}|{}", i == 0 ? "" : ",", TakeRandom(units), level);
  }
  return loadout;
}

std::string CombatLoaderPopup::ChooseMap() const {
  if (!m_mapName.empty()) return m_mapName;
  // Happens if nothing was stored or picked and there was no biome for SetupWindow to fall back
  // on.
  if (m_biomeName.empty()) throw engine::RecordError("map nor biome specified");
  const auto sinceEpoch = std::chrono::floor<std::chrono::milliseconds>(engine::LocalNow()).time_since_epoch();
  // The upper bound is the millisecond part of the current time. At 457 ms past a full second the
  // seed is drawn from 0 up to 457, so it stays below 1000.
  const int seed = engine::random::Range(0, static_cast<int>(sinceEpoch.count() % 1000));
  return BalanceDataFacade::Instance().Section(&BalanceData::biomes).GetMap(m_biomeName, seed);
}

// ---- A new battle

namespace {

struct BattleSetup {
  SimBridge::enSimContextTypes type;
  std::int64_t firstUid, secondUid;
};

// Decides from the two player types who takes part and in which kind of simulation. Every type
// other than the computer counts as human. isOnServer matters only when exactly one side is human;
// the other pairings use the sandbox.
BattleSetup MakeBattleSetup(int firstType, int secondType, bool isOnServer) {
  using namespace SimBridge;
  constexpr int kComputer = PlayerManager::PLAYER_TYPE_AI;
  const std::int64_t uid = LocalPlayerUtils::uid();
  if (firstType == kComputer && secondType == kComputer) {
    return {SIMCTXT_Combat_Sandbox, PlayerManager::AI_1_UserId, PlayerManager::AI_2_UserId};
  }
  // Both humans sit at this device, so the second needs an id of its own, made from the first: 42
  // gives 421.
  if (firstType != kComputer && secondType != kComputer) return {SIMCTXT_Combat_Sandbox, uid, uid * 10 + 1};
  const auto type = isOnServer ? SIMCTXT_Combat_SimCombatLoader : SIMCTXT_Combat_SingleAgainstAI;
  if (secondType == kComputer) return {type, uid, PlayerManager::AI_1_UserId};
  // Here the computer is first and the local user second. StartCombat takes the first id as the
  // attacker, so the computer attacks.
  return {type, PlayerManager::AI_1_UserId, uid};
}

}  // namespace

Player CombatLoaderPopup::MakePlayer(const CombatLoaderPopupPlayer& player, std::int64_t uid,
                                     bool randomForStress) const {
  Player record;
  record.Uid = uid;
  record.Type = player.PlayerType();
  // The commander is settled first and then read from the record, because layout and buffs depend
  // on it and a second draw in a stress test could give someone else.
  record.CommanderId = getCommander(player);
  record.Layout = getLayout(player, record.CommanderId, randomForStress);
  record.BaseLayout = player.BaseLayout();
  record.Loadout = getLoadout(player);
  record.CommanderLevel = player.PlayerLevel();
  // Without a base layout the gate level is 0; otherwise it follows the player's level.
  record.GateLevel = record.BaseLayout.empty() ? 0 : player.PlayerLevel();
  record.Buffs = CombatLoaderUtils::GetBuffs(record.CommanderId, player.PlayerLevel(), player.PlayerSkillLevel());
  return record;
}

std::optional<std::string> CombatLoaderPopup::StartCombat(const std::optional<std::string>& battleKnobId) {
  // The flag is set while a server battle is being started or joined. Battles on this device do
  // not set it.
  if (m_enteringCombat) return {};
  auto battle = std::make_shared<CombatInstanceData>();
  battle->cid = LocalPlayerUtils::cid();
  battle->configSet = "default";
  battle->CombatStateConfigId = m_useLongTime ? "loaderLong" : "loader";
  battle->StartTimestamp = Hux::Time::NowMS();
  // Can throw, as can MakePlayer below. Both run before m_enteringCombat is set, so a failed
  // attempt does not block the next one.
  battle->MapName = ChooseMap();
  battle->UseEnergy = 1;
  battle->CombatType = CombatType::CombatLoader;
  battle->loadtestPersist = m_saveForLoadTest;

  const BattleSetup setup = MakeBattleSetup(Player1->PlayerType(), Player2->PlayerType(), useComSim);
  // Depends on the order of the simulation types: those after SIMCTXT_Combat_Replay count as run
  // by the server.
  const bool isHosted = useComSim && setup.type > SimBridge::SIMCTXT_Combat_Replay;
  // The server needs an id that is unique, so the caller's id is used only for battles on this
  // device and may be missing there.
  battle->BattleKnobId = isHosted ? engine::Guid::New().ToString() : battleKnobId.value_or("");
  if (isHosted) battle->BattleSeedId = battle->BattleKnobId;
  battle->AttackerUid = setup.firstUid;

  Player& firstPlayer = battle->Players.emplace_back(MakePlayer(*Player1, setup.firstUid, /*randomForStress=*/false));
  const auto* user = Hux::Zentro::Hub::Instance()->LoginManager->LocalUser();
  firstPlayer.Name = user ? user->Name : "";
  firstPlayer.Team = "Team0";
  if (const auto alliance = AllianceUtils::GetLocalAlliance()) {
    firstPlayer.AllianceName = alliance->name;
    firstPlayer.AllianceBadge = AllianceUtils::GetAllianceBadgeId(*alliance);
  }
  // The first player's record has to be complete by now: adding another may move the elements and
  // leave the earlier reference dangling. The same holds before the neutral player is added.
  Player& secondPlayer = battle->Players.emplace_back(MakePlayer(*Player2, setup.secondUid, /*randomForStress=*/true));
  secondPlayer.Team = "Team1";
  secondPlayer.Side = SimBridge::Side_1;
  Player& neutralPlayer = battle->Players.emplace_back();
  neutralPlayer.Type = PlayerManager::PLAYER_TYPE_NEUTRAL;
  neutralPlayer.Team = "TeamNeutral";
  neutralPlayer.Side = SimBridge::Side_Invalid;

  auto init = std::make_shared<CombatModeInit>();
  init->combatData = battle;
  init->EnteredFrom = WylGameplay::eEnteredFrom::Loader;
  init->CombatType = setup.type;
  const std::string id = battle->BattleKnobId;
  if (isHosted) {
    // The flag and the pending id are set before the request goes out, so an answer or
    // announcement that arrives during the call already finds them.
    m_enteringCombat = true;
    AddAndMonitorPendingCombat(id);
    Hux::Zentro::Hub::Find<CombatManager>()->StartDebugCombat(*init, {this, &CombatLoaderPopup::onStartDebugCombat});
  } else {
    WylGameplay::GameModeCog::GetInstance()->TransitionTo(WylGameplay::GameModeCog::MODE_COMBAT, std::move(init));
  }
  // A battle on this device without a given id has started all the same, so an empty result does
  // not prove that nothing happened.
  if (id.empty()) return {};
  return id;
}

void CombatLoaderPopup::AddAndMonitorPendingCombat(const std::string& battleKnobId) {
  constexpr int kTimeoutMS = 10'000;
  pendingDebugCombatBattleId = battleKnobId;
  // Stops the timer of an earlier attempt, which would otherwise cut short the ten seconds of this
  // one.
  Coroutines::ClearTimeout(m_monitor);
  m_monitor = Coroutines::SetTimeout({this, &CombatLoaderPopup::FailToStart}, kTimeoutMS);
}

static void ShowFailedStart() { GenericModal::OpenSingle("ID_ERROR", "ID_UI_COMBAT_START_FAIL", "ID_UI_OKAY"); }

// A refused battle stays pending, so FailToStart reports it again when its time is up.
void CombatLoaderPopup::onStartDebugCombat(bool isStarted) {
  // Acceptance is not the end: the popup joins once the battle is announced, and the timer keeps
  // running until then.
  if (isStarted) return;
  m_enteringCombat = false;
  ShowFailedStart();
}

// Called if the server has not announced the battle in time. Allows the next battle to start.
void CombatLoaderPopup::FailToStart() {
  // An empty id means that the announcement came in time. Otherwise the id is cleared as well, so
  // a late announcement no longer makes the popup join.
  if (std::exchange(pendingDebugCombatBattleId, {}).empty()) return;
  m_enteringCombat = false;
  ShowFailedStart();
}

void CombatLoaderPopup::OnCombatManagerCombatAdded(const CombatManager::Combat& combat) {
  // Battles of others are announced here too, so the id must match. The check for an empty id
  // keeps a battle without an id from matching when nothing is pending.
  if (pendingDebugCombatBattleId.empty() || combat->BattleKnobId != pendingDebugCombatBattleId) return;
  // Cleared before joining, so that FailToStart finds nothing to report.
  pendingDebugCombatBattleId.clear();
  WorldCombatRewardsManager::AddIgnoredCombatResults(combat->BattleKnobId);  // the battle gives no rewards
  JoinCombat(combat->BattleKnobId, /*observer=*/false);
}

// ---- Existing battles

void CombatLoaderPopup::OnGetCombats() {
  constexpr int kPollIntervalMS = 2000;
  updateCombatsToJoin();
  // Set again even if the update was skipped, so the list comes back within about two seconds
  // after a stress test is switched off. OnClose and TeardownWindow end the chain.
  m_poll = Coroutines::SetTimeout({this, &CombatLoaderPopup::OnGetCombats}, kPollIntervalMS);
}

void CombatLoaderPopup::updateCombatsToJoin() {
  if (!useComSim || USING_STRESS_TEST || !Hux::Zentro::Hub::Find<CombatManager>()) return;
  Hux::Zentro::Hub::Find<CombatManager>()->getDebugCombats({this, &CombatLoaderPopup::onGetDebugCombats});
}

static std::string NameIn(const Json& battle, std::size_t player) {
  return Hux::Dot::String("Name", battle["Players"][player]);
}

void CombatLoaderPopup::onGetDebugCombats(const Json& battles) {
  // Row i of the grid belongs to entry i of this list; OnJoinCombat depends on that to find the
  // battle for a button.
  m_battlesToJoin.clear();
  for (const Json& battle : battles.Items()) m_battlesToJoin.push_back(battle);
  AvailableBattlesGrid->SetActive(!m_battlesToJoin.empty());
  // The rows of an earlier answer remain, but the grid around them is now hidden.
  if (m_battlesToJoin.empty()) return;
  SetRowCount(*AvailableBattlesGrid, m_battlesToJoin.size());
  for (std::size_t i = 0; i < m_battlesToJoin.size(); ++i) {
    const Json& battle = m_battlesToJoin[i];
    SceneObject* row = AvailableBattlesGrid->Child(i);
    const auto show = [row](const char* name, const std::string& text) {
      Hux::Util::FindComponent<toolkit::Label>(row, name)->SetText(text);
    };
    show("Desc", NameIn(battle, 0));
    show("DescOther", NameIn(battle, 1));
    // Shows how long the battle has been running, as the difference between now and its start in
    // milliseconds.
    show("Time", TimeUtils::GameFormatMS(Hux::Time::NowMS() - Hux::Dot::Long("StartTimestamp", battle)));
    Hux::Util::GetObjectExactMatch(row, "Join")->SetActive(!isObserver(i));
    Hux::Util::GetObjectExactMatch(row, "Observe")->SetActive(isObserver(i));
    row->Get<toolkit::Button>()->onClick = {this, &CombatLoaderPopup::OnJoinCombat};
  }
}

// Returns true if other players have taken both sides.
bool CombatLoaderPopup::isObserver(std::size_t index) const {
  // The user's own name counts as free, which allows a return to a battle already joined. With "A"
  // and "B" on the two sides, a user named "B" joins and a user named "C" watches.
  const auto isFree = [](std::string_view name) { return name.empty() || name == LocalPlayerUtils::Name(); };
  return !isFree(NameIn(m_battlesToJoin[index], 0)) && !isFree(NameIn(m_battlesToJoin[index], 1));
}

void CombatLoaderPopup::OnJoinCombat() {
  if (!useComSim || m_enteringCombat || m_battlesToJoin.empty()) return;
  // The click handler gets no sender, so each row's button is compared with the current one. The
  // smaller of the two counts keeps both lookups in range.
  for (std::size_t i = 0; i < std::min(AvailableBattlesGrid->ChildCount(), m_battlesToJoin.size()); ++i) {
    if (AvailableBattlesGrid->Child(i)->Get<toolkit::Button>() != toolkit::Button::Current()) continue;
    // Blocks further starts and joins until the attempt fails; JoinCombat's callback then releases
    // it.
    m_enteringCombat = true;
    return JoinCombat(Hux::Dot::String("BattleKnobId", m_battlesToJoin[i]), isObserver(i));
  }
  engine::log::Error("Unable to match battle with button");
}

void CombatLoaderPopup::JoinCombat(const std::string& battleKnobId, bool observer) {
  // A refused start leaves its timer running while the user may already join another battle. If it
  // ran out then, FailToStart would clear m_enteringCombat in the middle of this attempt.
  Coroutines::ClearTimeout(m_monitor);
  // The answer may come after the popup is gone, so the callback holds a Ref and tests it before
  // touching the flag. The message appears in either case. After a success the flag stays set,
  // because the battle is being entered.
  const auto onJoined = [popup = engine::Ref<CombatLoaderPopup>(this)](bool hasJoined) {
    if (hasJoined) return;
    if (popup) popup->m_enteringCombat = false;
    FloatingTextManager::SpawnTextUI("Failed to join combat");
  };
  Hux::Zentro::Hub::Find<CombatManager>()->JoinCombat(battleKnobId, observer, 0,
                                                      SimBridge::SIMCTXT_Combat_SimCombatLoader, onJoined);
}
