/*
 * Builds a window that explains one thing, with a picture card and up to two visible buttons for
 * finding, requesting, buying or unpacking it. Open passes the InitInfo to SetupWindow, which
 * creates the buttons, lets Fill choose a method by the type stored in `data`, and finally calls
 * ShowButtons. The Fill and Offer methods don't show buttons themselves: they label them and store
 * callbacks, and ShowButtons derives visibility and window height from those callbacks. Some
 * resources have a data provider, which supplies their card and buttons and can have them
 * refreshed on each tick.
 */
#include "client/ui/items/ItemModal.h"

#include <algorithm>
#include <map>

#include "client/army/commanders/CommanderUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/modes-extra/ave/screens/AvEItemModals.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/ItemModalDataProviders.h"
#include "client/ui/items/ItemPackUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/finder/FinderControllerView.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/TypeName.h"

REGISTER_CLASS(ItemModal, NoxModal);

using Hux::Localizer;
using LabelStyle = CostButton::LabelStyle;

// ---- Data providers for special resources

static std::map<std::string, std::unique_ptr<ItemModal::IItemModalDataProvider>, std::less<>>& DataProviders() {
  // Created on first use, so it exists no matter how early a provider is registered. The
  // std::less<> comparator allows lookups by other string types without building a std::string.
  static std::map<std::string, std::unique_ptr<ItemModal::IItemModalDataProvider>, std::less<>> providers;
  return providers;
}

void ItemModal::Init() {
  // Makes repeated calls harmless. A provider registered before the first call would also end it
  // here, so Init has to run before any other registration.
  if (!DataProviders().empty()) return;
  RegisterDataProvider("pve", std::make_unique<PvEStaminaIMDP>());
  RegisterDataProvider("cpvp", std::make_unique<PvPCurrencyIMDP>());
  RegisterDataProvider(std::string(RedeemerUtil::SEASON_SCORE_STAT), std::make_unique<SeasonScoreIMDP>());
  RegisterDataProvider(std::string(RedeemerUtil::AVE_STAMINA_ID), std::make_unique<AvEActionPointsIMDP>());
  RegisterDataProvider(std::string(RedeemerUtil::AVE_CURRENCY_ID), std::make_unique<AvECurrencyIMDP>());
}

void ItemModal::RegisterDataProvider(const std::string& displayableResourceId,
                                     std::unique_ptr<IItemModalDataProvider> dataProvider) {
  // emplace keeps the existing entry, so the first provider registered for an id wins and a later
  // one is discarded.
  DataProviders().emplace(displayableResourceId, std::move(dataProvider));
}

CostButton::InitData ItemModal::IItemModalDataProvider::MakeCard(std::string_view resource) {
  CostButton::InitData card;
  // The Custom style goes with a text in customLabelOverride, which this method leaves empty for
  // the provider to set.
  card.displayableGood = RulesFacade::Instance().GetDisplayableGoodById(resource, {});
  card.labelStyle = CostButton::LabelStyle::Custom;
  return card;
}

// ---- Opening and closing

Hux::WindowInfoPtr ItemModal::Open(const InitInfo& initInfo) {
  // Checked before the click sound, so a blocked tap stays silent. Callers have to expect the null
  // result.
  if (!FeatureBlockerManager::Instance().IsElementEnabled(GameElement::ITEM_MODAL)) return nullptr;
  AudioClick::Play();
  return Show<ItemModal>(initInfo);
}

void ItemModal::SetupWindow() {
  NoxModal::SetupWindow();
  // Hidden up front because ShowRarity runs just when a card is added, and some content adds none,
  // for example with hideIcon.
  RarityTag->SetRendering(false);
  OneButton = AddButton("CTAContainer");
  LeftButton = AddButton("FightCTAContainer");
  LeftButton->Owner().SetName("FightButton");
  RightButton = AddButton("HarvestCTAContainer");
  RightButton->Owner().SetName("HarvestButton");
  // Fill reads m_initInfo and labels the three buttons, so both must be in place before it.
  // ShowButtons has to follow it, because it evaluates the callbacks that Fill stores.
  m_initInfo = Window::InitData<InitInfo>();
  Fill();
  ShowButtons();
  Listen(NoxTimeManager::Instance().OnHuxTick, &ItemModal::OncePerSecond);
}

// ---- Content

template <class... Rows>
static const DisplayableGood* FindGoodAmong(const engine::Value& data) {
  // A row is found under the pointer type it was stored with, so each accepted type is tried in
  // turn. At most one matches, and its pointer converts to the common base. A null pointer gives
  // the same result as no match.
  const DisplayableGood* good = nullptr;
  const auto takeRow = [&]<class Row>(const Row* const* row) {
    if (row) good = *row;
  };
  (takeRow(data.GetIf<const Rows*>()), ...);
  return good;
}

static const DisplayableGood* FindGood(const engine::Value& data) {
  return FindGoodAmong<DisplayableGood, Item, DisplayableResource, UnitConfig, CommanderConfig, WorldHarvestableConfig>(
      data);
}

// The cast goes by the row's real type, so an item is recognized even if it was stored as a const
// DisplayableGood*. Without a good, the cast of null yields null.
const Item* ItemModal::GetItem() const { return dynamic_cast<const Item*>(FindGood(m_initInfo.data)); }

const ItemModal::IItemModalDataProvider* ItemModal::FindProvider() const {
  const auto* resource = dynamic_cast<const DisplayableResource*>(FindGood(m_initInfo.data));
  return resource ? engine::FindByKey(DataProviders(), resource->id) : nullptr;
}

void ItemModal::Fill() {
  const engine::Value& data = m_initInfo.data;
  // Goods come first because they cover several row types, which FillGood tells apart. A null
  // pointer to a good matches none of the branches and ends in FillUnknown.
  if (const DisplayableGood* good = FindGood(data)) return FillGood(*good);
  if (const auto* building = data.GetIf<const BuildingConfig*>()) return FillBuilding(**building);
  if (const auto* clan = data.GetIf<const ClanConfig*>()) return FillClanItem(**clan);
  if (const auto* unlock = data.GetIf<const UnlocksConfig*>()) return FillUnlock(**unlock);
  if (const auto* buff = data.GetIf<std::shared_ptr<const Hux::Zentro::Buff>>()) return FillBuff(**buff);
  if (const auto* campaign = data.GetIf<const CampaignConfig*>()) return FillCampaign(**campaign);
  FillUnknown();
}

void ItemModal::FillGood(const DisplayableGood& good) {
  if (const Item* item = GetItem()) return FillItem(*item);
  if (const auto* harvestable = dynamic_cast<const WorldHarvestableConfig*>(&good))
    return FillHarvestable(*harvestable);
  // Units and commanders get a card without a count, unlike the goods that reach FillPlainGood.
  if (dynamic_cast<const UnitConfig*>(&good) || dynamic_cast<const CommanderConfig*>(&good)) {
    CostButton::InitData card;
    card.displayableGood = &good;
    return ShowGood(good, card, SuperSizeStyle::Style2);
  }
  const IItemModalDataProvider* provider = FindProvider();
  if (!provider) return FillPlainGood(good);
  // ShowGood comes first because it may set up the main button for finding the good; the
  // provider's buttons then replace that setup where they are given.
  ShowGood(good, provider->IconData(), provider->Style());
  ApplyProviderButtons(*provider);
}

void ItemModal::FillItem(const Item& item) {
  if (item.type != Item::ItemType::Shard) return FillPlainGood(item);
  SetOneButtonCallbackIfNeeded();
  const std::string_view unit = LocalUnitUtils::GetShardUnitId(item.id);
  const std::string_view commander = CommanderUtils::GetShardCommanderId(item.id);
  // A shard belongs to a unit or, if no unit id is found, to a commander. The price of unlocking
  // is tried first; if there is none, the price of the next upgrade is used instead.
  const RedeemerObject* cost =
      unit.empty() ? CommanderUtils::GetShardCostForUnlock(commander) : LocalUnitUtils::GetShardCostForUnlock(unit);
  if (!cost) {
    cost =
        unit.empty() ? CommanderUtils::GetShardCostForUpgrade(commander) : LocalUnitUtils::GetShardCostForUpgrade(unit);
  }
  CostButton::InitData card;
  card.item = &item;
  card.number = LocalPlayerUtils::GetCount(&item);
  // With 30 shards owned and a cost of 50, the card gets number 30 and denominator 50. Without any
  // cost it keeps its default label style and shows no requirement.
  if (cost) {
    card.denominator = static_cast<std::int32_t>(cost->quantity);
    card.labelStyle = LabelStyle::Requirement;
  }
  ShowGood(item, card, SuperSizeStyle::Style2);
}

void ItemModal::FillPlainGood(const DisplayableGood& good) {
  CostButton::InitData card;
  card.number = LocalPlayerUtils::GetCount(&good);
  card.labelStyle = LabelStyle::YouHave;
  const Item* item = GetItem();
  // Sets just one source for the picture: an explicit texture goes before the item, and the item
  // before the plain good.
  if (!m_initInfo.iconOverride.empty()) {
    card.customSpriteOverride = m_initInfo.iconOverride;
  } else if (item) {
    card.item = item;
  } else {
    card.displayableGood = &good;
  }
  // Asked with amount 0, so this is the protection that buffs give regardless of the owned count.
  // If there is any, a text made from both numbers replaces the "you have" label.
  const int protection = item ? BuffUtils::GetBuffedProtection("item", item->id, /*amount=*/0) : 0;
  if (protection > 0) {
    card.labelStyle = LabelStyle::Custom;
    card.customLabelOverride = LocalItemUtils::GetProtectedString(card.number, protection);
  }
  const bool isConsumable = item && item->type == Item::ItemType::Consumable;
  ShowGood(good, card, isConsumable ? SuperSizeStyle::Style2 : SuperSizeStyle::Style1);
}

// Stores no callback, so ShowButtons finds nothing to show for a harvestable.
void ItemModal::FillHarvestable(const WorldHarvestableConfig& harvestable) {
  Title->SetText("ID_HARVESTABLE_RALLY_TITLE");
  InfoText->SetText("ID_HARVESTABLE_RALLY_DESCRIPTION");
  ShowPicture(harvestable.IconPath(LocalPlayerUtils::Faction()));
}

void ItemModal::FillBuilding(const BuildingConfig& building) {
  Title->SetText(building.FlavorName());
  InfoText->SetText(building.FlavorInfo());
  OfferFind();
  // Leaves after OfferFind, so hiding the icon doesn't affect the button. The level indicator
  // needs a card and is skipped with it.
  if (m_initInfo.hideIcon) return;
  CostButton::InitData data;
  data.buildingConfig = &building;
  // The indicator compares the level that the player has for this building type with the level of
  // the explained row.
  AddCard(data, SuperSizeStyle::Style1)
      ->SetLevelIndicator(LocalBuildingUtils::GetLevelOfType(building.BuildingType), building.Level);
}

void ItemModal::FillClanItem(const ClanConfig& clan) {
  Title->SetText(Localizer::GetString("ID_" + clan.id));
  InfoText->SetText(Localizer::GetString("ID_info_" + clan.id));
  ShowPicture(clan.IconPath());
  SetOneButtonCallbackIfNeeded();
}

void ItemModal::FillUnlock(const UnlocksConfig& unlock) {
  // An empty featureKill means that the unlock depends on no feature, so there is nothing to
  // check.
  if (!unlock.featureKill.empty() && !FeatureKillManager::IsFeatureActive(unlock.featureKill)) return;
  Title->SetText(unlock.title);
  InfoText->SetText(unlock.description);
  ShowPicture(unlock.GetFullTexturePath());
}

void ItemModal::FillBuff(const Hux::Zentro::Buff& buff) {
  // A buff has no texts of its own here: they come from the good with the same id, which must
  // exist because the result is dereferenced.
  const DisplayableGood& good = *RulesFacade::Instance().GetDisplayableGoodById(buff.id, {});
  CostButton::InitData card;
  // The good is left out when there is an override, so that the card has a single source for its
  // picture.
  card.displayableGood = m_initInfo.iconOverride.empty() ? &good : nullptr;
  card.customSpriteOverride = m_initInfo.iconOverride;
  ShowGood(good, card, SuperSizeStyle::None);
}

void ItemModal::FillCampaign(const CampaignConfig&) {
  Title->SetText("ID_CAMPAIGN_QUEST_INFO_TITLE");
  InfoText->SetText("ID_CAMPAIGN_QUEST_INFO_BODY");
  OfferFind();
  // The row isn't used at all; the caller has to supply the picture as iconOverride.
  ShowPicture(m_initInfo.iconOverride);
}

void ItemModal::FillUnknown() {
  const engine::Value& data = m_initInfo.data;
  Title->SetText("Unknown Item");
  InfoText->SetText("Item Object Type: " + (data.IsEmpty() ? std::string() : engine::Demangle(data.TypeName())));
  LabelButton(*OneButton, "ID_DISMISS");
  // Set directly, not through SetOneButtonCallbackIfNeeded, so the dismiss button has a callback
  // even if the caller gave no `cb`.
  m_oneButtonCallback = {this, &ItemModal::OnClickButton};
}

void ItemModal::ShowGood(const DisplayableGood& good, const CostButton::InitData& card, SuperSizeStyle style) {
  InfoText->SetText(good.FlavorInfo());
  // A price text turns the window into a purchase: the title changes and the main button buys.
  // Finding and packs are then not offered.
  const bool isForSale = !m_initInfo.costVal.empty();
  if (isForSale) {
    Title->SetText(Localizer::Substitute("ID_UI_BUY_ITEM", "itemName", good.FlavorName()));
    OfferPurchase();
  } else {
    Title->SetText(good.FlavorName());
    const Item* item = GetItem();
    if (!item) {
      OfferFind();
    } else if (!NUEUtils::IsUnfindableNUEItem(item->id)) {
      OfferFindOrPacks(*item);
    }
  }
  // hideIcon is ignored for a purchase, so the player sees what is being bought.
  if (isForSale || !m_initInfo.hideIcon) AddCard(card, style);
}

void ItemModal::ShowPicture(const std::string& texture) {
  if (m_initInfo.hideIcon) return;
  CostButton::InitData data;
  data.customSpriteOverride = texture;
  AddCard(data, SuperSizeStyle::Style1);
}

CostButton* ItemModal::AddCard(const CostButton::InitData& data, SuperSizeStyle style) {
  constexpr float kRarityRingScale = 0.82f;  // scale at which the frame ends above the amount
  CostButton* card = CostItemFactory::AddCostItem(ItemContainer->Owner(), data);
  ShowRarity(card->initData().item);
  if (style != SuperSizeStyle::None) {
    const bool isLarge = style == SuperSizeStyle::Style1;
    // The label scale cancels the card scale: 2.5 * 0.4 = 1 and 2 * 0.5 = 1. The label thus keeps
    // its normal size, which is why it can take the width of InfoText unchanged. Change the two
    // scales together.
    card->Owner().SetLocalScale(engine::Vector3(isLarge ? 2.5f : 2));
    card->SetLabelPivot(toolkit::Pivot::Top);
    card->SetLabelPosition({0, -40, 0});
    card->SetLabelScale(isLarge ? 0.4f : 0.5f);
    card->SetLabelWidth(InfoText->Width());
    if (isLarge) {
      card->SetBackgroundAndRarityVisibility(false);
      // Shards of a unit in the smaller style need a smaller ring, or the frame would reach into
      // the amount below it. With the card scale of 2 the ring's parent ends up at 2 * 0.82 =
      // 1.64.
      card->SetIconScale(1.1f);
    } else if (data.item && !LocalUnitUtils::GetShardUnitId(data.item->id).empty()) {
      Hux::Util::GetObjectExactMatch(&card->Owner(), "RarityRing")
          ->Parent()
          ->SetLocalScale(engine::Vector3(kRarityRingScale));
    }
  }
  card->Owner().SetActive(true);
  return card;
}

void ItemModal::ShowRarity(const Item* item) {
  // ItemRarity::count stands for "no item". The range check shows the tag just for common to
  // legendary, so other values hide it and leave its text and color alone.
  const ItemRarity rarity = item ? item->rarity : ItemRarity::count;
  const bool isTagged = rarity >= ItemRarity::common && rarity <= ItemRarity::legendary;
  RarityTag->SetRendering(isTagged);
  if (!isTagged) return;
  RarityLabel->SetColor(StyleGuide::GetRarityColor(rarity));
  RarityLabel->SetText(StyleGuide::GetRarityString(rarity));
}

// ---- Buttons

CTAButton* ItemModal::AddButton(std::string_view container) {
  // The container is dereferenced without a check, so the window's prefab must have a widget with
  // this name.
  CTAButton* button = StyleGuide::AddCtaButton(*Hux::Util::FindComponent<toolkit::Widget>(&Owner(), container));
  button->TurnOnVfx();
  return button;
}

void ItemModal::ShowButton(CTAButton& button, const Hux::Action<>& callback) const {
  button.SetOnClickCallback(callback);
  // All three conditions must hold. Until the tutorial island is complete the buttons stay hidden,
  // even with a callback. This also overrides the visibility that Configure set.
  button.Owner().SetActive(callback && !m_initInfo.hideCta && NUEUtils::IsNUEIslandComplete());
}

void ItemModal::ShowButtons() const {
  ShowButton(*OneButton, m_oneButtonCallback);
  ShowButton(*LeftButton, m_leftButtonCallback);
  ShowButton(*RightButton, m_rightButtonCallback);
  constexpr int kHeightWithButtons = 560, kHeightWithoutButtons = 488;
  // Must follow the ShowButton calls, since it reads the visibility they have just set. One
  // visible button is enough for the taller body, which adds 560 - 488 = 72.
  const bool hasButton = std::ranges::any_of(std::array{OneButton, LeftButton, RightButton},
                                             [](const auto& button) { return button->Owner().IsActive(); });
  Body->SetHeight(hasButton ? kHeightWithButtons : kHeightWithoutButtons);
}

void ItemModal::LabelButton(CTAButton& button, std::string_view id) {
  // Changes the look alone. The button stays hidden unless a callback is stored for it too.
  button.SetMode(CTAButton::Mode::OneLine);
  button.SetState(Localizer::ToUpper(Localizer::GetString(id)), {}, {}, CTAButton::Style::Active,
                  CTAButton::StyleColor::Secondary);
}

void ItemModal::SetOneButtonCallbackIfNeeded() {
  const Item* item = GetItem();
  // Without `cb`, or for an item marked "nofind", the stored callback is left as it was, not
  // cleared. Clicks go through OnClickButton, which decides whether to call `cb` or open the
  // finder.
  if (!m_initInfo.cb || (item && LocalItemUtils::HasAttribute(*item, "nofind"))) return;
  m_oneButtonCallback = {this, &ItemModal::OnClickButton};
}

void ItemModal::OfferFind() {
  LabelButton(*OneButton, m_initInfo.requesting ? "ID_REQUEST" : "ID_FIND");
  SetOneButtonCallbackIfNeeded();
}

void ItemModal::OfferFindOrPacks(const Item& item) {
  using enum Item::ItemType;
  static constexpr std::array kCountable = {RawMaterial, Processed, Consumable, Commander};
  // Packs need a known target amount and one of these item types. In other cases the main button
  // for finding is all that is offered.
  if (m_initInfo.requiredAmount == -1 || !engine::Contains(kCountable, item.type)) {
    return OfferFind();
  }
  // This just asks whether any pack exists, hence the deficit of 0. The real deficit is worked out
  // on the click, when the owned count may have changed.
  const bool hasPack = LocalItemUtils::GetFirstItemPackFor(item.id, /*deficit=*/0) != nullptr;
  const bool canFind = HomeMapController::HasValidGoTo(item.id, /*amount=*/1, /*level=*/1);
  if (canFind) {
    // With both options, finding goes to the left button and packs to the right one. With one
    // option, that one takes the main button. With neither, no callback is stored here.
    LabelButton(hasPack ? *LeftButton : *OneButton, m_initInfo.requesting ? "ID_REQUEST" : "ID_FIND");
    (hasPack ? m_leftButtonCallback : m_oneButtonCallback) = {this, &ItemModal::OnClickButton};
  }
  if (hasPack) {
    LabelButton(canFind ? *RightButton : *OneButton, "ID_USE_PACKS");
    (canFind ? m_rightButtonCallback : m_oneButtonCallback) = {this, &ItemModal::OnClickFillResourcePackButton};
  }
  if (canFind && hasPack) ReactiveViewLayer::Dispatcher::Dispatch(DeficitPackOffering());
}

void ItemModal::OfferPurchase() {
  using enum CTAButton::Style;
  // canPurchase affects just the style: the callback is set either way, so `cb` has to deal with a
  // player who can't afford the price.
  OneButton->SetMode(m_initInfo.costIcon.empty() ? CTAButton::Mode::OneLine : CTAButton::Mode::OneLineWithIcon);
  OneButton->SetState(m_initInfo.costVal, {}, m_initInfo.costIcon, m_initInfo.canPurchase ? Active : Insufficient,
                      CTAButton::StyleColor::Primary);
  SetOneButtonCallbackIfNeeded();
}

void ItemModal::ApplyProviderButtons(const IItemModalDataProvider& provider) {
  const auto oneButtonData = provider.OneButtonData();
  const Hux::Action<> onOneButtonClick = Configure(*OneButton, oneButtonData);
  // Without data the earlier callback stays, for example the one from OfferFind. Configure has
  // just hidden the button, but ShowButtons then shows it again because of that callback.
  if (oneButtonData) m_oneButtonCallback = onOneButtonClick;
  // A main button excludes the side buttons: they get no data, which hides them and clears their
  // callbacks.
  m_leftButtonCallback = Configure(*LeftButton, oneButtonData ? std::nullopt : provider.LeftButtonData());
  m_rightButtonCallback = Configure(*RightButton, oneButtonData ? std::nullopt : provider.RightButtonData());
}

Hux::Action<> ItemModal::Configure(CTAButton& button, const std::optional<ItemModalButtonData>& data) {
  button.Owner().SetActive(data.has_value());
  if (!data) return {};
  button.SetMode(data->Mode);
  button.SetState(data->Label1, data->Label2, data->IconPath, data->Style, data->StyleColor);
  button.SetHeight(static_cast<int>(data->Mode == CTAButton::Mode::OneLine ? StyleGuide::CTA_BUTTON_HEIGHT_SHORT
                                                                           : StyleGuide::CTA_BUTTON_HEIGHT));
  button.SetOnClickCallback(data->OnClick);
  // Returned so that the caller can store it. ShowButton later sets the button's callback from the
  // stored one, so setting it on the button alone wouldn't last.
  return data->OnClick;
}

void ItemModal::OncePerSecond() {
  const IItemModalDataProvider* provider = FindProvider();
  if (!provider || !provider->NeedsUpdate()) return;
  // There is no card if hideIcon was set, but the buttons still need their refresh. An existing
  // card gets a new label and is not rebuilt.
  if (auto* card = Hux::Util::FindComponent<CostButton>(&ItemContainer->Owner())) {
    card->UpdateLabel(provider->IconData());
  }
  ApplyProviderButtons(*provider);
  // Configure sets visibility without regard to hideCta or the tutorial, so those rules have to be
  // applied again after each refresh.
  ShowButtons();
}

void ItemModal::OnClickButton() {
  if (GetState() != State::Open) return;  // already tapped
  // A request goes to the alliance, so it doesn't use the finder even if handleFind is set.
  const bool canFind = m_initInfo.handleFind && !m_initInfo.requesting;
  const Item* item = GetItem();
  if (item && canFind && LocalItemUtils::ShouldUseFinder(item->id)) {
    // The finder takes the place of `cb` here, which is not called.
    CloseAll();
    return Finder::FinderControllerView::Open(item->id);
  }
  // A callback that leads the player to a source of the good closes the windows in its way itself.
  if (!m_initInfo.cb || !canFind) CloseAll();
  engine::NotifyAll("the callback of ItemModal", m_initInfo.cb, m_initInfo.data);
}

void ItemModal::OnClickFillResourcePackButton() {
  const Item* item = GetItem();
  if (!item || GetState() != State::Open) return;
  // With 500 needed and 120 owned, 380 are missing, and a pack is chosen for these 380. The
  // selector below gets the full 500 instead.
  const std::int64_t missingCount = m_initInfo.requiredAmount - LocalItemUtils::GetItemCount(item->id);
  const Item* pack = LocalItemUtils::GetFirstItemPackFor(item->id, missingCount);
  // Checked before closing, so the window stays open if no pack fits.
  if (!pack) return;
  CloseWindow();
  ItemPackUtils::OpenSelector(*pack, m_initInfo.requiredAmount);
}
