// The screens that the tutorial opens by short names.

#include "client/army/commanders/CommanderInfoWindow2.h"
#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderListPopup.h"
#include "client/army/march/MarchActions.h"
#include "client/army/recovery/CommanderRecoveryPopup.h"
#include "client/army/recovery/HealCommanderPopup.h"
#include "client/army/units/ArmyLoadoutUI.h"
#include "client/combat/reports/defense/BaseDefenseControllerView.h"
#include "client/core/text/Localizer.h"
#include "client/economy/tradingpost/TradingPostPopup2.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/events/AchievementCardPopup.h"
#include "client/progression/events/EventCenterPopup.h"
#include "client/progression/levelups/AspirationalPopup.h"
#include "client/progression/levelups/CelebrationModal.h"
#include "client/progression/tutorial/actions/StepPositions.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/BuildingStore.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/windows/BuildPopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/profile/NewNameModal.h"
#include "client/store/StoreWindow.h"
#include "client/ui/items/ItemModal.h"
#include "engine/core/Enum.h"

using Building = std::shared_ptr<BuildingData>;
using ReactiveViewLayer::Dispatcher;

// Searches by class, while TapCraftBuilding searches by type. Returns null if the player has no
// such building, and the openers below then do nothing.
static Building BuildingOfClass(std::string_view buildingClass) {
  return FirstOf(LocalBuildingUtils::GetBuildingsOfClass(buildingClass));
}

// ---- Home base

static void OpenBuildUI(const StepCall& call) {
  // The build screen obeys the feature blocker even when the tutorial asks for it, so the step
  // opens nothing while BUILD_UI is disabled.
  if (!FeatureBlockerManager::Instance().IsElementEnabled(GameElement::BUILD_UI)) return;
  // The popup receives the store together with a member function to call on it, so the store must
  // still exist when that call comes.
  BuildPopup::Open({&call.store, &NUEStore::OnBuildPopupReady});
}

template <const char* type>
static void TapCraftBuilding(const StepCall&) {
  // Only the first building of the type is tapped. The tap goes through BuildingStore with the
  // entity id, and no window is opened directly here.
  const Building building = FirstOf(LocalBuildingUtils::GetBuildingsOfType(type));
  if (building) BuildingStore::Instance().TapCraftBuilding(building->entityId);
}
// Named arrays are needed because a string literal cannot be a template argument. Each one yields
// a separate handler with the plain signature that the table expects.
static constexpr char kFirePit[] = "FirePit", kShamanHut[] = "ShamanHut", kCrafterArsenal[] = "CrafterArsenal";

static void OpenTraining(const StepCall&) {
  if (const Building building = BuildingOfClass(BuildingConfig::TRAINING)) ArmyLoadoutUI::Open(building);
}

static void OpenTradePost(const StepCall&) {
  if (const Building building = BuildingOfClass("order")) TradingPostPopup2::Open(building);
}

static void OpenCommons(const StepCall&) {
  if (const Building building = BuildingOfClass(BuildingConfig::COMMONS)) AspirationalPopup::Open(building);
}

// ---- Commanders and units

// Ends the injured animation of the commander's mount, which rests on the first roost.
static void EndInjury() {
  // Handed to HealCommanderPopup as a callback, so the roost is looked up when the callback runs
  // and not when the popup opens. By then the roost may be gone, hence the test.
  if (auto* roost = StepPositions::FindRoost(0)) roost->StartStopInjuredAnimation(false);
}

// Works only while the army loadout screen exists, so a step that opens Training has to come
// earlier. Otherwise nothing happens.
static void OpenUnitInfo(const StepCall& call) {
  if (auto* army = ArmyLoadoutUI::Instance()) army->OpenUnitInfoScreen(call.Text());
}

// Aims at the store's centered hex, whereas the TryToBuildMarch action uses the selected one. The
// player therefore need not have selected anything.
static void OpenWarParty(const StepCall& call) {
  Dispatcher::Dispatch(
      MarchBuilder::TryToBuildMarch(call.store.centeredHexPos, HexPos::Invalid, ArmySelect::TargetType::Attack, {}));
}

// ---- Other screens

static void OpenStore(const StepCall& call) {
  // The tab is optional, so its presence is checked before the text is parsed.
  const bool isNamed = call.store.SatisfiesParamCheck(call.parts, 1, "Store");
  const auto tab = isNamed ? engine::ParseEnum<StoreTab>(call.Text()) : std::nullopt;
  // Offers is the fallback both when no tab was given and when the name matches no StoreTab.
  StoreWindow::Open(/*debugMode=*/false, tab.value_or(StoreTab::Offers));
}

static void OpenItem(const StepCall& call) {
  const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(call.Text(), {});
  // An unknown id opens nothing.
  if (!good) return;
  // The callback closes all popups and not just this one, so screens opened beneath the item do
  // not stay behind.
  ItemModal::Open({.data = good, .cb = [](const engine::Value&) { NoxPopup::CloseAllPopups(); }, .handleFind = true});
}

static void OpenCelebration(const StepCall& call) {
  // A player without an alliance still gets a celebration, with a localized fallback in place of
  // the alliance's tag and name.
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const std::string name = alliance ? AllianceUtils::GetAllianceTagName(*alliance)
                                    : Hux::Localizer::GetString("ID_ALLIANCE_CELEBRATION_FALLBACK");
  // Part 0 is the text in which allianceName is replaced, and part 1 is passed on unchanged. The
  // callback fetches the store through Instance and does not capture the call, which HandleOpenUI
  // passes as a temporary that is gone by the time the window closes.
  CelebrationModal::Open(Hux::Localizer::Substitute(call.Text(0), "allianceName", name), call.Text(1),
                         /*wantsAllianceDisplay=*/true,
                         [] { NUEStore::Instance().AdvanceForContinueType("CelebrationClosed"); });
}

// ---- The table of screens

StepTable OpenableScreens() {
  // These keywords are matched against the uiName given to HandleOpenUI. A new screen needs only a
  // row here, with its fewest and most parts and a handler.
  static const StepAction screens[] = {
      {"BuildUI", 0, 0, OpenBuildUI},
      {"FirePit", 0, 0, TapCraftBuilding<kFirePit>},
      {"ShamanHut", 0, 0, TapCraftBuilding<kShamanHut>},
      {"CrafterArsenal", 0, 0, TapCraftBuilding<kCrafterArsenal>},
      {"Store", 0, 1, OpenStore},
      {"Training", 0, 0, OpenTraining},
      {"CommanderHeal", 1, 1, [](const StepCall& call) { HealCommanderPopup::Open(call.Text(), EndInjury); }},
      {"WarPartyUI", 0, 0, OpenWarParty},
      {"UnitInfoUI", 1, 1, OpenUnitInfo},
      {"ItemModal", 1, 1, OpenItem},
      {"CommanderList", 0, 0, [](const StepCall&) { CommanderListPopup::Open(); }},
      {"CommanderInfo", 1, 1, [](const StepCall& call) { CommanderInfoWindow3::Open(call.Text()); }},
      {"CommanderInfo2", 1, 1, [](const StepCall& call) { CommanderInfoWindow2::Open(call.Text()); }},
      {"GateScreen", 0, 0, [](const StepCall&) { BaseDefenseControllerView::Open(); }},
      {"NewNameModal", 0, 0, [](const StepCall&) { NewNameModal::Open([](const std::string&) {}); }},
      {"Challenges", 0, 0, [](const StepCall&) { EventCenterPopup::Open(); }},
      {"AchievementCard", 1, 1, [](const StepCall& call) { AchievementCardPopup::Open(call.Text()); }},
      {"TradePost", 0, 0, OpenTradePost},
      {"Commons", 0, 0, OpenCommons},
      {"Campaign", 0, 0, [](const StepCall&) { CampaignManager::OpenCampaign(); }},
      {"CelebrationModal", 2, 2, OpenCelebration},
      {"Hospital", 0, 0, [](const StepCall&) { CommanderRecoveryPopup::Open({}); }},
      {"AVEShowCommanderSelect", 0, 0, [](const StepCall&) { Dispatcher::Dispatch(AvE::ShowCommanderSelect{}); }},
  };
  return screens;
}

// Runs the first screen whose keyword equals the name exactly, and does nothing for an unknown
// name. Parameters are taken by value so that they can be moved into the call.
void HandleOpenUI(NUEStore& store, std::string_view uiName, std::vector<std::string> parameters) {
  // Nothing opens while the tutorial is disabled, even for a valid name.
  if (!store.GetState()->NUEEnabled()) return;
  for (const StepAction& screen : OpenableScreens()) {
    if (screen.keyword != uiName) continue;
    // Only the minimum is checked here. CelebrationModal needs 2 parameters and is refused with 1,
    // while Store has a minimum of 0, skips the check and leaves its optional tab to OpenStore.
    const auto count = static_cast<std::size_t>(screen.minParts);
    if (count > 0 && !store.SatisfiesParamCheck(parameters, count, uiName)) return;
    // The parameters arrive already split, so handlers in this table must read them through Text
    // or parts and not through value. Static storage keeps the string alive beyond this call.
    static const std::string noValue;
    return screen.run({store, noValue, std::move(parameters)});
  }
}
