/*
 * Fills in the finder's cards for three ways to gather an item: harvesting on the continent,
 * collecting from the player's own buildings and sending boats from the trading post. Each Render
 * works out the state of its place, puts it into a Card and hands that to RenderCard of the base
 * class, or calls RenderNoTarget when there is nothing to show. The harvest card depends on the
 * search result in the props, while the other two read the home base and the rules each time they
 * render.
 */
#include "client/world/finder/HarvestTargetViews.h"

#include <array>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/harvest/HarvestableGridView.h"
#include "client/army/loot/ClientCombatRewardUtils.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/economy/tradingpost/TradingPostBuildingBehaviour.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Find.h"

namespace Finder {

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using WorldShared::HarvestUtils;

// ---- On the continent

ElementPtr FinderHarvestableTargetView::Render() {
  const auto& found = props->targetInfo;
  // The row is null if the search found nothing, if the result has no object or if the rules don't
  // know its config id. One check below covers all three, and after it the object can be
  // dereferenced.
  const auto* row = found && found->objectData
                        ? WorldRulesFacade::Instance().GetWorldHarvestableConfig(found->objectData->configId)
                        : nullptr;
  if (!row) {
    // Without an object there is no harvest type to take the verb from, so the verb depends on the
    // player's side alone.
    return RenderNoTarget(kNature, BySide("ID_UI_HARVESTTYPE_VERB_FORAGE", "ID_UI_HARVESTTYPE_VERB_RESEARCH"),
                          "ID_UI_NO_TARGET_FOUND");
  }
  const WorldShared::ObjectData& object = *found->objectData;
  // The harvest type, which takes the player's faction into account, supplies both the verb in the
  // title and the label of the duration.
  const std::string type = HarvestUtils::GetHarvestableType(&object, LocalPlayerUtils::EntityFaction());
  const std::string verb = HarvestUtils::GetHarvestTypeVerbText(type);
  const bool isRally = props->targetType == TargetType::RallyHarvestable;
  const char* text = isRally ? "ID_UI_GO_HARVEST_RALLY" : "ID_UI_GO_HARVEST";
  const std::string action = Localizer::Substitute(text, "harvestVerb", verb);

  const std::int32_t neededLevel = row->minCommonsLevel;
  // Only a rally is held back by the commons level. With a minCommonsLevel of 8, level 7 gets the
  // locked card and level 8 the normal one. The title is the same on both.
  if (isRally && LocalPlayerUtils::GetCommonsLevel() < neededLevel) {
    return RenderNoTarget(kNature, action, Localizer::Substitute("ID_UI_FINDER_GENERIC_LOCKED", "level", neededLevel));
  }
  Card card{.picture = kNature, .action = action, .models = {HarvestableContentView::CreateElement(found->objectData)}};
  card.button = Localizer::ToUpper(action);
  card.isOnMap = true;
  card.durationText = HarvestUtils::GetHarvestTypeTimeText(type);
  // Without a commander the duration stays empty, but the card and its loot are still shown.
  if (const auto& commander = props->commanderToUse) {
    card.duration = TimeUtils::GameFormatMS(ClientCommanderUtils::CalcHarvestDuration(object, *commander).BuffedValue);
  }
  card.loot = CalcHarvestLootList();
  return RenderCard(card);
}

// Call this only after Render has found a row, since it dereferences the search result and its
// object without checking them.
FinderTargetView::Loot FinderHarvestableTargetView::CalcHarvestLootList() const {
  static constexpr std::array<std::string_view, 4> kMarks = {"markGatherer", "markHunter", "markRallyGatherer",
                                                             "markRallyHunter"};
  const auto& found = *props->targetInfo;
  if (!Continent()) return {};
  // Someone looking for one of these marks sees only the marks that the harvest gives. For any
  // other item the card lists the ordinary loot, including the common kind.
  if (!engine::Contains(kMarks, props->itemToFind)) {
    return HarvestableGridView::GetLootList(*Continent(), *found.objectData, /*includeCommonLoot=*/true,
                                            /*groupEntity=*/nullptr, props->commanderToUse.get());
  }
  Loot marks;
  const ArmySelect::TargetInfo target{
      .type = ArmySelect::TargetType::Attack, .pos = found.hexPos, .entity = found.entityData, .obj = found.objectData};
  // Adds its results to the list passed as the last argument, which is why that list starts out
  // empty.
  ClientCombatRewardUtils::CalcHarvestMarkRedeems(*Continent(), target, marks);
  return marks;
}

// ---- At home

// Returns the rotation of a building's model on its card, which depends on the player's side.
static engine::Quaternion BuildingRotation() {
  return engine::FromEuler(BySide(engine::Vector3(-45, 0, 0), engine::Vector3(-34, -13, 3.2f)));
}

// The yield of each building is rounded down, just as when it is collected.
static std::int64_t TotalYield(const std::string& item) {
  std::int64_t sum = 0;
  for (const auto& building : LocalBuildingUtils::GetBuildingsOfClass(BuildingConfig::HARVESTER)) {
    const HarvesterConfig* config = RegionHarvestUtils::GetHarvesterConfig(building.get());
    if (!config || config->Item != item) continue;
    // The cast comes before the addition, so fractions of several buildings never add up to a
    // whole item: yields of 2.7 and 3.6 make 5, not 6.
    sum += static_cast<std::int64_t>(RegionHarvestUtils::GetYield(*building, *config, Hux::Time::NowMS()));
  }
  return sum;
}

// The amount comes from the buildings that the player has, the name and the model from the first
// building in the rules that grants the item. If the rules have no such building, the card loses
// its title and model but still shows the amount.
ElementPtr FinderCollectorTargetView::Render() {
  const std::int64_t collectable = TotalYield(props->itemToFind);
  const BuildingConfig* collector = FinderUtils::GetFirstCollectorGrantingItem(props->itemToFind);
  Card card{.picture = kHome,
            .action = collector ? collector->FlavorName() : "",
            .button = Localizer::GetString("ID_UI_GO_COLLECT_AT_HOME")};
  // With nothing to collect, the card still lists the item with a quantity of 0, and only the
  // button is disabled.
  card.isOpen = collectable > 0;
  card.loot = Loot{{.type = "inv", .data = props->itemToFind, .quantity = collectable}};
  if (collector) {
    card.models.push_back(
        Prefab("Model", std::string(std::string_view(collector->PrefabId)),
               GOP().SetLocalPosition({0, -8, 0}).SetLocalRotation(BuildingRotation()).SetLocalScale({18, 18, 17})));
  }
  return RenderCard(card);
}

// ---- Trading post

static std::int64_t TotalPayment(const BuildingConfig& building) {
  const auto* rewards =
      BalanceDataFacade::Instance().global_values().TradingPostAdditionalRewards.Find(building.BuildingType);
  const TradingPostData* post = TradingPostUtils::GetTradingPostData(*LocalPlayerUtils::HomeBase(), building.id);
  std::int64_t sum = 0;
  if (!rewards || rewards->empty() || !post) return sum;
  for (const TradingPostCaravanData& boat : post->caravans) {
    // A boat that is still timing down adds nothing, so the sum is also 0 when that holds for all
    // of them.
    if (TradingPostUtils::IsTimingDown(boat)) continue;
    sum += TradingPostUtils::CalculateValue(TradingPostUtils::CalculateHCValue(boat), rewards->front(), building);
  }
  return sum;
}

// Returns the text that says which building, at which level, unlocks the trading post. Without a rule for that, it is
// the rebuilt post itself.
static std::string GetTradingPostRequirement(const std::string& unlockId, const BuildingConfig& post) {
  const BuildingConfig* building = &post;
  std::int32_t level = 1;
  if (const UnlocksConfig* unlock = WorldRulesFacade::Instance().GetUnlocksConfig(unlockId)) {
    const auto& types = unlock->RequiredBuildingType;
    const auto& levels = unlock->RequiredBuildingLevel;
    // A rule that lacks a type or a level can't be put into words, so the text only says that the
    // post is locked. Otherwise the first type and the first level belong together, and further
    // entries are not mentioned.
    if (types.empty() || levels.empty()) return "UI_UI_LOCKED";
    level = levels.front();
    building = RulesFacade::Instance().GetBuildingConfigForType(types.front(), level, /*allowFail=*/true);
    // The lookup may fail if the rules have no building of that type and level, and then the
    // general text is used as well.
    if (!building) return "UI_UI_LOCKED";
  }
  return Localizer::Substitute("ID_CRAFT_LOCKED",
                               {{"building", building->FlavorName()}, {"level", std::to_string(level)}});
}

ElementPtr FinderTradingPostTargetView::Render() {
  const std::string& faction = LocalPlayerUtils::Faction();
  const BuildingConfig* config = RulesFacade::Instance().GetBuildingConfigForClass(BuildingConfig::ORDER, faction, 0);
  if (!config) return RenderNoTarget(kHome, "", "ID_UI_NO_TARGET_FOUND");
  const auto post = LocalPlayerUtils::HomeBase()->GetBuildingDataByClass(BuildingConfig::ORDER);
  const std::string unlockId = "Order" + faction;
  Card card{
      .picture = kHome, .action = config->FlavorName(), .button = Localizer::GetString("ID_ORDERBOARD_SEND_BOATS")};
  // A post that already stands at level 1 or higher counts as open, even if the unlock itself is
  // not recorded for the player.
  card.isOpen = LocalPlayerUtils::IsUnlocked(unlockId) || (post && post->level > 0);
  if (card.isOpen) {
    const std::int64_t coins = post && post->Config() ? TotalPayment(*post->Config()) : 0;
    // The info takes the place of the name on the card, so it is set only when there is nothing to
    // earn.
    if (coins == 0) card.info = "ID_ORDERBOARD_ALL_BOATS_SENT_OUT";
    card.loot = Loot{{.type = "inv", .data = "sc", .quantity = coins}};
  } else {
    card.info = GetTradingPostRequirement(unlockId, *config);
    // A locked post has no loot, so the heading above the loot goes too.
    card.lootText.clear();
  }
  // The name "Model" has to match the one that the class gives to its `model` child, which is how
  // OnModelChanged gets to see the object.
  card.models.push_back(Prefab(
      "Model", BySide("bld_tl_orderBoard_01_pre", "bld_kovant_orderBoard_01_pre"),
      GOP().SetLocalPosition({0, 40, 0}).SetLocalRotation(BuildingRotation()).SetLocalScale(engine::Vector3(10))));
  return RenderCard(card);
}

// Runs when the model child changes. A null model, or one without the trading post behaviour, is
// ignored.
void FinderTradingPostTargetView::OnModelChanged(engine::SceneObject* model) {
  auto* post = model ? model->Get<TradingPostBuildingBehaviour>() : nullptr;
  if (post) post->InitializeForUi();
}

}  // namespace Finder
