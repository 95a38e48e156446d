/*
 * Creates cost buttons for goods of many kinds, and fills the reward grids of a sacred site and
 * the "+N" counter for goods that do not fit. AddCostItem is the common path: it derives a display
 * type from the data, picks the template for that type, adds a copy to the parent and initializes
 * it. Deriving the type also writes the configs it finds into the data, so it has to run before
 * the data is handed to the button. Templates are held in a shared cache, which PreloadPrefabs can
 * fill early.
 */
#include "client/ui/items/CostItemFactory.h"

#include <map>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/store/OfferItemModalWindow.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"
#include "engine/physics/Collider.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(CostItemOverflow, engine::Component);

static WylCommon::WylLogger& CostFactoryLog() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<CostItemFactory>();
  return log;
}

// Returns None so that a caller can log and give up in one return statement. AddCostItem still
// creates a button for None, from the template for all types.
static CostButton::ResourceType LogInvalidGood(std::string_view reason) {
  CostFactoryLog().Error(reason);
  return CostButton::ResourceType::None;
}

// ---- Templates

const char* CostItemFactory::PrefabFor(ResourceType type) {
  switch (type) {
    case ResourceType::Material:
    case ResourceType::Currency:
    case ResourceType::BuyThrough:
    case ResourceType::Processed: return COST_ITEM;
    case ResourceType::Consumable:
    case ResourceType::ConsumableTroop: return COST_CONSUMABLE;
    case ResourceType::Building: return COST_BUILDING;
    case ResourceType::UnitShard: return COST_UNIT_SHARD;
    case ResourceType::CommanderShard: return COST_COMMANDER_SHARD;
    // Covers None, Other and Buff, which have no template of their own.
    default: return COST_ITEM_ALL_TYPES;
  }
}

// Loaded templates are kept until the game ends.
static engine::SceneObject* CostItemPrefab(const char* path) {
  // The keys only point to the path text, so a path passed in must live as long as this map. The
  // constants used here do.
  static std::map<std::string_view, engine::Held<engine::SceneObject>> loaded;
  auto& prefab = loaded[path];
  // An entry that is still empty after a failed load is tried again on the next call.
  if (!prefab) prefab = BundleManager::Load(path);
  return prefab.Get();
}

// Only warms the cache. A path left out of this list would still be loaded when a button first
// needs it.
void CostItemFactory::PreloadPrefabs() {
  for (const char* path :
       {COST_ITEM_ALL_TYPES, COST_ITEM, COST_CONSUMABLE, COST_BUILDING, COST_UNIT_SHARD, COST_COMMANDER_SHARD}) {
    CostItemPrefab(path);
  }
}

CostButton* CostItemFactory::AddCostItem(engine::SceneObject& parent, std::optional<InitData> data, bool useGoTo,
                                         bool hideCTA, float scaleFactor) {
  // Must come before data is moved below, since it adds the configs it finds to data. Without data
  // the type is None and nothing is logged.
  const ResourceType type = data ? GetDisplayType(*data) : ResourceType::None;
  const char* path = PrefabFor(type);
  engine::SceneObject* buttonObject = Hux::Util::AddChild(&parent, CostItemPrefab(path));
  auto* button = buttonObject->Get<CostButton>();
  // The last argument compares pointers, not text, so PrefabFor has to return the constant itself
  // for it to be true.
  button->Factory_Initialize(type, std::move(data), useGoTo, hideCTA, path == COST_ITEM_ALL_TYPES);
  buttonObject->SetLocalScale(engine::Vector3(scaleFactor));
  return button;
}

// Shows what the player has against what is needed. The type is derived later from the redeemer
// object, so only the numbers and the style are set here.
CostButton* CostItemFactory::AddRequirement(engine::SceneObject& parent, RedeemerObject cost) {
  InitData data;
  data.number = LocalItemUtils::GetItemCount(cost.data);
  data.denominator = engine::Saturate<std::int32_t>(cost.quantity);
  data.labelStyle = CostButton::LabelStyle::Requirement;
  // Moved last, because the lines above still read cost.
  data.redeemerObject = std::move(cost);
  return AddCostItem(parent, std::move(data), /*useGoTo=*/true);
}

// The data keeps a pointer to the building config, not a copy. Reaching the level exactly is
// enough: with level 4 required, 4 shows the ready text in green and 3 shows the level in red.
CostButton* CostItemFactory::AddRequirement(engine::SceneObject& parent, const BuildingConfig& building,
                                            std::int32_t have) {
  const bool isReached = have >= building.Level;
  InitData data;
  data.buildingConfig = &building;
  // Custom is the one visible style that the label code accepts for buildings.
  data.labelStyle = CostButton::LabelStyle::Custom;
  data.customLabelOverride = isReached ? Hux::Localizer::GetString("ID_READY")
                                       : Hux::Localizer::Substitute("ID_LEVEL_DISP_FULL", "number", building.Level);
  data.customColorOverride = isReached ? StyleGuide::green() : StyleGuide::red();
  CostButton* button = AddCostItem(parent, std::move(data), /*useGoTo=*/true);
  button->SetLevelIndicator(have, building.Level);
  return button;
}

// ---- Type of a good

CostButton::ResourceType CostItemFactory::GetDisplayType(InitData& data) {
  // A preset type skips the lookup, so data then keeps just the fields the caller filled in.
  if (data.resourceType != ResourceType::None) return data.resourceType;
  const ResourceType type = DetermineDisplayType(data);
  if (type != ResourceType::None) return type;
  return LogInvalidGood(
      "[CostButtonFactory]: Could not determine display type! Data provided could not be categorised.");
}

// The first source that is set decides, from the building config down to the custom sprite. What
// is found on the way, such as an item, a consumable config or a buff, is stored in data for the
// button to use.
CostButton::ResourceType CostItemFactory::DetermineDisplayType(InitData& data) {
  // Reads data.displayableGood when it is called, not when it is defined, so a good looked up
  // further down still counts. A good without a sprite name stays None.
  const auto typeOrOther = [&data](ResourceType type) {
    if (type != ResourceType::None) return type;
    const DisplayableGood* good = data.displayableGood;
    return good && !good->spriteName.empty() ? ResourceType::Other : ResourceType::None;
  };
  if (data.buildingConfig) return ResourceType::Building;
  if (data.item) return GetItemType(data);
  if (data.consumableConfigData) {
    data.item = WorldRulesFacade::Instance().GetItemConfig(data.consumableConfigData->id);
    return GetConsumableType(data);
  }
  if (data.displayableGood) return typeOrOther(DetermineDisplayTypeHelper(data.displayableGood->GetId(), data));
  if (data.redeemerObject) {
    // This reference stays valid during the lookup, which changes other fields of data but not
    // redeemerObject.
    const RedeemerObject& redeemer = *data.redeemerObject;
    if (redeemer.type == "uu") return ResourceType::UnitShard;
    const ResourceType type = DetermineDisplayTypeHelper(redeemer.data, data);
    // The displayable good is a last resort, looked up only when the id gave no type. typeOrOther
    // then turns it into Other if it has a sprite.
    if (type == ResourceType::None) {
      data.displayableGood = RulesFacade::Instance().GetDisplayableGoodById(redeemer.data, redeemer.source);
    }
    return typeOrOther(type);
  }
  if (data.buff) return ResourceType::Buff;
  if (!data.customSpriteOverride.empty()) return ResourceType::Other;
  return LogInvalidGood(
      "[CostButtonFactory]: No data was provided! Ideally, please create CostButtons on demand with data.");
}

// The order matters: a buy-through is recognized before its item type is looked at, and shards
// before rarity, so a shard does not end up as Material or Processed.
CostButton::ResourceType CostItemFactory::GetItemType(InitData& data) {
  if (!data.item) return LogInvalidGood("[CostButtonFactory]: Item Data is null!");
  const Item& item = *data.item;
  if (ItemSelectorUtils::IsBuyThrough(item)) return ResourceType::BuyThrough;
  if (item.type == Item::ItemType::Consumable) {
    data.consumableConfigData = WorldRulesFacade::Instance().GetConsumableConfigData(item.id);
    return GetConsumableType(data);
  }
  if (StyleGuide::IsUnitShard(&item)) return ResourceType::UnitShard;
  if (StyleGuide::IsCommanderShard(&item)) return ResourceType::CommanderShard;
  return StyleGuide::ShouldShowRarityRingAndBackground(item) ? ResourceType::Material : ResourceType::Processed;
}

CostButton::ResourceType CostItemFactory::GetConsumableType(const InitData& data) {
  // The item may be missing here as well, when the caller supplied only a consumable config, so
  // the message falls back to an empty id.
  if (!data.consumableConfigData) {
    return LogInvalidGood("[CostButtonFactory]: Consumable Data is null! id=" + (data.item ? data.item->id : ""));
  }
  const bool isForTroops = StyleGuide::IsTroopSpecificConsumable(*data.consumableConfigData);
  return isForTroops ? ResourceType::ConsumableTroop : ResourceType::Consumable;
}

// Tries the id as an item, then with the prefix "shrd_", then as a building and last as a buff.
// Thus bow, which is no item, finds shrd_bow. data.item is overwritten on the way and is null if
// neither item exists.
CostButton::ResourceType CostItemFactory::DetermineDisplayTypeHelper(std::string_view id, InitData& data) {
  const RulesFacade& rules = RulesFacade::Instance();
  data.item = rules.GetItemConfig(id);
  if (data.item) return GetItemType(data);
  data.item = rules.GetItemConfig("shrd_" + std::string(id));
  if (data.item) {
    // A unit wins if both configs exist, and a shard with neither counts as a UnitShard.
    const bool isCommander = !rules.GetUnitConfig(id) && rules.GetCommanderConfig(id);
    return isCommander ? ResourceType::CommanderShard : ResourceType::UnitShard;
  }
  data.buildingConfig = GetBuildingConfigFromString(id);
  if (data.buildingConfig) return ResourceType::Building;
  const auto* buffs = Hux::Zentro::Hub::Find<Hux::Zentro::BuffsManager>();
  const auto* buff = buffs ? buffs->GetBuffDetails(id) : nullptr;
  // Copies the buff, so the data does not depend on the manager's own entry.
  data.buff = buff ? std::make_shared<Hux::Zentro::Buff>(*buff) : nullptr;
  return data.buff ? ResourceType::Buff : ResourceType::None;
}

// Accepts an exact id such as hall_00 or a building type such as Hall. For a type it returns the
// first match in the order of the configs, or null if there is none.
const BuildingConfig* CostItemFactory::GetBuildingConfigFromString(std::string_view id) {
  const RulesFacade& rules = RulesFacade::Instance();
  if (const BuildingConfig* building = rules.GetBuildingConfig(id, /*allowInvalid=*/true)) return building;
  for (const BuildingConfig* building : rules.GetAllBuildingConfigs()) {
    if (building->BuildingType == id) return building;
  }
  return nullptr;
}

// ---- The rewards of a sacred site

void LocalItemUtils::AddSacredSiteRewardsToGrids(const SSConfig* site, engine::SceneObject& rewardsGrid,
                                                 engine::SceneObject& seasonGrid, engine::SceneObject& siteGrid,
                                                 CostButton::LabelStyle buffStyle, CostButton::LabelStyle rewardStyle,
                                                 float buffsScale, float rewardsScale) {
  if (!site) return;
  // Only buffs go to the grid passed in. Other rewards go to rewardsGrid, whichever list they come
  // from.
  const auto addRedeemer = [&](const RedeemerObject& entry, engine::SceneObject& buffGrid) {
    if (engine::ContainsText(entry.data, "sacredSite_owner")) return;
    const RedeemerObject* redeemer = &entry;
    if (entry.type == "ar") {
      // An "ar" entry refers to a collection, which is represented by its first redeemer alone. If
      // the collection is unknown or empty, the entry itself is used.
      const auto* collection = WorldRulesFacade::Instance().worldRules->RedeemerCollection.Find(entry.data);
      if (collection && !collection->redeemers.empty()) redeemer = &collection->redeemers.front();
    }
    const bool isBuff = redeemer->type == "buff";
    const auto* buffs = Hux::Zentro::Hub::Find<Hux::Zentro::BuffsManager>();
    // Skips buffs whose details are not available, as no Buff type could be derived for them.
    if (isBuff && !(buffs && buffs->GetBuffDetails(redeemer->data))) return;
    CostButton::InitData data;
    data.redeemerObject = *redeemer;
    data.number = engine::Saturate<std::int32_t>(redeemer->quantity);
    data.labelStyle = isBuff ? buffStyle : rewardStyle;
    CostItemFactory::AddCostItem(isBuff ? buffGrid : rewardsGrid, std::move(data), /*useGoTo=*/true, /*hideCTA=*/false,
                                 isBuff ? buffsScale : rewardsScale);
  };
  // Season entries are added before those of the site, so they also come first in the shared
  // rewardsGrid.
  for (const auto& entry : BySide(site->redeemsSeasonTehlani, site->redeemsSeasonKovant))
    addRedeemer(entry, seasonGrid);
  for (const auto& entry : BySide(site->redeemsTehlani, site->redeemsKovant)) addRedeemer(entry, siteGrid);
}

// ---- Overflow

void CostItemOverflow::Initialize(int count) {
  CountLabel->SetText("+" + Hux::Localizer::FormatLong(count));
  TextLabel->SetText("ID_UI_MORE");
  SetTappable(false);
}

void CostItemOverflow::Initialize(int count, const Redeemers& newRedeemers, const std::string& title,
                                  const std::string& description) {
  // Turns tapping off, so SetTappable(true) has to follow it. The list and texts are copied into
  // members because OnClicked needs them after this call has returned.
  Initialize(count);
  redeemers = newRedeemers;
  modalTitle = title;
  modalDescription = description;
  SetTappable(true);
  toolkit::Listener::Get(Owner()).onClick = {this, &CostItemOverflow::OnClicked};
}

// Works through the collider, so a handler set earlier stays in place but gets no taps. Without a
// collider this does nothing.
void CostItemOverflow::SetTappable(bool isTappable) {
  if (auto* collider = Owner().Get<engine::BoxCollider>()) collider->SetEnabled(isTappable);
}

void CostItemOverflow::OnClicked(engine::SceneObject*) {
  AudioClick::Play();
  OfferItemModalWindow::Open(modalTitle, redeemers, /*useFinder=*/false, modalDescription);
}
