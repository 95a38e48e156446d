/*
 * Turns a template into a card for one good: its icon, frame, label and what a tap or swipe does.
 * Factory_Initialize drives the work: it finds the parts, prepares the taps, draws the good
 * according to its type, writes the label and finally chooses between the grey and the colored
 * icon. These steps share m_initData, and drawing may add rows of the rules to it, so their order
 * matters. Requirements and special icons build their own data and then take the same path. Parts
 * are kept as references that stay null where the template lacks them.
 */
#include "client/ui/items/CostButton.h"

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/kernel/WylLogger.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/rewards/Buff.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/views/RequestItemPopup.h"
#include "client/store/OfferItemModalWindow.h"
#include "client/ui/items/ItemSelectorCard.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Saturate.h"
#include "engine/physics/Collider.h"

REGISTER_CLASS(CostButton, engine::Component);

using engine::SceneObject;
using Hux::Localizer;
using Hux::Util::FindComponent;
using Hux::Util::GetObjectExactMatch;

static WylCommon::WylLogger& CostButtonLog() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<CostButton>();
  return log;
}

// Whether the rules don't know the good's id, as with most buffs. RulesFacade returns a generic chest for such ids.
static bool IsUnknown(const DisplayableGood& good) {
  // Compares addresses, not contents, so a known good that merely looks like the generic chest is
  // not mistaken for it.
  return &good == RulesFacade::Instance().GetGachaDisplayableGood({});
}

static void SetShown(const engine::Ref<SceneObject>& object, bool isShown) {
  if (object) object->SetActive(isShown);
}
// Toggles the whole object that carries the component, not just the component.
template <class T>
static void SetShown(const engine::Ref<T>& part, bool isShown) {
  if (part) part->Owner().SetActive(isShown);
}

// ---- Initialization

CostButton::InitData::InitData(const DisplayableGoodObject& good, LabelStyle labelStyle)
    : displayableGood(good.good), labelStyle(labelStyle), number(engine::Saturate<std::int32_t>(good.quantity)) {}

// Fills both `item` and `redeemerObject` from the same id; code that tests `item` first therefore
// treats a redeemer for an item as that item.
CostButton::InitData::InitData(const RedeemerObject& redeemer, LabelStyle labelStyle)
    : item(WorldRulesFacade::Instance().GetItemConfig(redeemer.data)),
      redeemerObject(redeemer),
      labelStyle(labelStyle),
      number(engine::Saturate<std::int32_t>(redeemer.quantity)) {
  // Without a denominator, the passed style stands and `denominator` stays -1, which
  // SetupNotificationJewel takes as no requirement. With a quantity of 3 and a denominator of 10,
  // the card gets 3, 10 and Gain_Capped, whatever style was passed.
  if (!redeemer.context.Has("denominator")) return;
  denominator = engine::Saturate<std::int32_t>(redeemer.context["denominator"].Integer());
  // The parameter hides the member of the same name, so without `this->` the assignment would be
  // lost.
  this->labelStyle = LabelStyle::Gain_Capped;
}

void CostButton::Factory_Initialize(ResourceType type, std::optional<InitData> data, bool useGoTo, bool hideCTA,
                                    bool usingHeavyPrefab) {
  // FindParts depends on this flag and on the type through ChooseContainer, so both are set before
  // it runs. An empty card counts as using the template for all types.
  m_isUsingHeavyPrefab = !data || usingHeavyPrefab;
  if (data) {
    m_initData = *std::move(data);
    m_ResourceType = type;
  }
  // Has an effect in the first call only: a later call with another type keeps the parts of the
  // container chosen then.
  FindParts();
  if (!data) return;
  // Must precede InitializeFromResourceType, which can add an item or a displayable good to
  // m_initData. SetupGoTo picks its branch by the members that are set, so in the reverse order a
  // card with only a buff would get the goto type "Collect" instead of "OpenUI".
  SetupGoTo(useGoTo, hideCTA);
  InitializeFromResourceType();
  SetLabel_Internal();
  SetCheckMark();
}

// Type Other leads to InitializeOther, where a custom sprite takes precedence over the good's own
// icon. Without `useGoTo`, the card gets no hint overlay.
void CostButton::InitializeSpecial(std::string_view icon) {
  InitData data;
  data.customSpriteOverride = icon;
  Factory_Initialize(ResourceType::Other, std::move(data), /*useGoTo=*/false, /*hideCTA=*/false,
                     /*usingHeavyPrefab=*/true);
}

void CostButton::InitializePlayerLevelRequirement(std::int32_t requiredLevel) {
  if (requiredLevel < 1) return;
  InitializeRequirement("ID_BUILDING_UPGRADE_PLEVEL_REQUIRED", requiredLevel, LocalPlayerUtils::Level());
}

void CostButton::InitializeChaseScoreRequirement(std::int32_t requiredScore) {
  if (requiredScore < 1) return;
  InitializeRequirement("ID_BUILDING_UPGRADE_CHASE_REQUIRED", requiredScore, LocalPlayerUtils::GetStat("pcs"));
  // Set after InitializeRequirement, because SetupGoTo clears m_gotoType on the way.
  m_gotoType = "ChaseScore";
}

void CostButton::InitializeRequirement(std::string_view textId, std::int32_t required, std::int32_t reached) {
  InitData data;
  data.customSpriteOverride = "Bundles/UITextures/HARDCODED";
  data.labelStyle = LabelStyle::Custom;
  data.customLabelOverride = Localizer::Substitute(textId, "number", required);
  // Reaching the exact amount is enough: for a required 10, a value of 9 gives red and 10 gives
  // green.
  data.customColorOverride = reached < required ? BadColor() : GoodColor();
  Factory_Initialize(ResourceType::Other, std::move(data), /*useGoTo=*/false, /*hideCTA=*/false,
                     /*usingHeavyPrefab=*/true);
}

// ---- Parts of the template

void CostButton::FindParts() {
  // Tests and sets the flag in one step, so repeated calls return here and keep the references
  // already found.
  if (std::exchange(m_initialized, true)) return;
  SceneObject* owner = &Owner();
  owner->SetActive(true);
  m_hintTarget = FindComponent<toolkit::Widget>(owner, "HintTarget");
  m_countLabel = FindComponent<toolkit::Label>(owner, "CountLabel");
  // The level indicator is searched under the owner rather than the container, so it does not
  // depend on the family of the type. It stays hidden until SetLevelIndicator gets a number other
  // than 0.
  m_levelIndicator = GetObjectExactMatch(owner, "LevelIndicator");
  m_levelLabel = FindComponent<toolkit::Label>(m_levelIndicator, "Label");
  m_levelSprite = FindComponent<toolkit::Sprite>(m_levelIndicator, "Bg");
  SetShown(m_levelIndicator, /*isShown=*/false);

  SceneObject* container = &ChooseContainer();
  // ChooseContainer has just hidden the families it knows, including the one it returns, so that
  // one must be shown again.
  container->SetActive(true);
  m_icon = FindComponent<Hux::UITextureRef>(container, "CostIcon");
  m_iconGrey = FindComponent<Hux::UITextureRef>(container, "CostIconGrey");
  m_maskedIcon = GetObjectExactMatch(container, "MaskedIcon");
  m_iconMasked = FindComponent<Hux::UITextureRef>(container, "CostIconMasked");
  m_background = FindComponent<toolkit::Sprite>(container, "Background");
  m_rarityRing = FindComponent<toolkit::Sprite>(container, "RarityRing");
  m_checkMark = FindComponent<toolkit::Sprite>(container, "CheckMark");
  m_troopVignette = FindComponent<toolkit::Sprite>(container, "TroopVignette");
  m_typeIcon = FindComponent<toolkit::Sprite>(container, "TypeIcon");
  m_dataValueLabel = FindComponent<toolkit::Label>(container, "DataValueLabel");
  m_notificationJewel = GetObjectExactMatch(container, "NotificationJewel");
  m_glare = GetObjectExactMatch(container, "Glare");
  HideGlare();
}

// The template for all types has a child for each family of types. Hides them all and returns the matching one.
SceneObject& CostButton::ChooseContainer() {
  // The simple template has no children for families; its parts lie directly under the owner.
  if (!m_isUsingHeavyPrefab) return Owner();
  for (const char* family : {"Other", "Item", "Consumable", "Building", "UnitShard", "CommanderShard"}) {
    SetShown(engine::Ref(GetObjectExactMatch(&Owner(), family)), /*isShown=*/false);
  }
  // Returns a reference, so a template for all types must contain the child for the card's type.
  const auto findPart = [this](const char* family) -> SceneObject& { return *GetObjectExactMatch(&Owner(), family); };
  switch (m_ResourceType) {
    case ResourceType::Material:
    case ResourceType::Currency:
    case ResourceType::Processed: return findPart("Item");
    case ResourceType::Consumable:
    case ResourceType::ConsumableTroop: return findPart("Consumable");
    case ResourceType::Building: return findPart("Building");
    case ResourceType::UnitShard: return findPart("UnitShard");
    case ResourceType::CommanderShard: return findPart("CommanderShard");
    // Buff, BuyThrough and None have no child of their own and share this one.
    default: return findPart("Other");
  }
}

void CostButton::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(itemHintOverlay, OnGotoButton, OnAllianceItemHelpButtonTapped, m_gotoType, m_gotoItem, m_gotoCount,
                    m_initData, m_ResourceType, m_isUsingHeavyPrefab, m_initialized);
}

// ---- Taps

void CostButton::SetupGoTo(bool useGoTo, bool hideCTA) {
  m_gotoType.clear();
  m_gotoItem.clear();
  m_gotoCount = 0;
  if (itemHintOverlay) {  // still set up for the previous good
    itemHintOverlay->OnSwipe = {};
    itemHintOverlay->OnClickOverride = {};
  }
  // The hint target is used without a test, so a template needs one. Its collider is switched
  // along with `useGoTo`, so a card that explains nothing does not take taps.
  if (auto* collider = m_hintTarget->Owner().Get<engine::Collider>()) collider->SetEnabled(useGoTo);
  if (!useGoTo) {
    if (itemHintOverlay) ItemHintOverlay::Remove(*m_hintTarget);
    itemHintOverlay = nullptr;
    return;
  }
  const auto setGoto = [this](const char* type, std::string_view item, std::int64_t count = 0) {
    m_gotoType = type;
    m_gotoItem = item;
    m_gotoCount = engine::Saturate<std::int32_t>(count);
  };
  const auto addHint = [this, hideCTA](const DisplayableGood& good) {
    itemHintOverlay = &ItemHintOverlay::Add(*m_hintTarget, good, m_initData.denominator, /*useTooltip=*/false,
                                            /*overrideItemIconId=*/{}, hideCTA);
  };
  const InitData& data = m_initData;
  const auto explainBuff = [&] { itemHintOverlay = &ItemHintOverlay::Add(*m_hintTarget, *data.buff); };
  // The first match wins. A redeemer for 5 of an item takes this branch and leaves m_gotoCount at
  // 0, while a redeemer whose id is no item goes on to its own branch and passes 5.
  if (data.item) {
    setGoto("Collect", data.item->id);
    addHint(*data.item);
    // Comes after addHint, because OpenContentsOnTap writes to the overlay that addHint creates.
    if (data.item->isPack && !data.item->packRedeemers.empty()) {
      OpenContentsOnTap(data.item->FlavorName(), data.item->packRedeemers);
    }
  } else if (data.buildingConfig) {
    setGoto("RequiredBuildingType", data.buildingConfig->BuildingType, data.buildingConfig->Level);
    itemHintOverlay = &ItemHintOverlay::Add(*m_hintTarget, *data.buildingConfig, /*useTooltip=*/false, hideCTA);
  } else if (data.redeemerObject) {
    const RedeemerObject& redeemer = *data.redeemerObject;
    setGoto("Collect", redeemer.data, redeemer.quantity);
    const DisplayableGood& good = *RulesFacade::Instance().GetDisplayableGoodById(redeemer.data, redeemer.source);
    // For an unknown id, `good` is the generic chest, whose hint would say nothing about the buff;
    // the buff then explains itself.
    const bool isOnlyBuff = data.buff && IsUnknown(good);
    if (isOnlyBuff) {
      explainBuff();
    } else {
      addHint(good);
    }
    // The id may also name a collection; a tap then opens its contents in place of the hint chosen
    // above.
    const auto* collection = WorldRulesFacade::Instance().worldRules->RedeemerCollection.Find(redeemer.data);
    if (collection) OpenContentsOnTap("ID_ALLIANCE_CHANNEL_GIFTS", collection->redeemers);
  } else if (data.displayableGood) {
    setGoto("Collect", data.displayableGood->GetId());
    addHint(*data.displayableGood);
  } else if (data.buff) {
    setGoto("OpenUI", data.buff->id);
    explainBuff();
  }
  // A swipe leads somewhere only if the map knows a source for the good; otherwise the overlay
  // keeps no swipe action.
  if (itemHintOverlay && CanBeFound(m_gotoItem)) itemHintOverlay->OnSwipe = {this, &CostButton::GoTo};
}

void CostButton::GoTo(const engine::Value&) {
  // Looked up at the time of the swipe, so OnGotoButton can still be set or replaced after the
  // card was initialized.
  if (OnGotoButton) return OnGotoButton(this);
  HomeMapController::RegionFindItem(m_gotoItem, m_gotoType, /*needDelay=*/false, m_gotoCount);
}

void CostButton::OpenContentsOnTap(std::string title, const std::vector<RedeemerObject>& contents) {
  const bool useFinder = m_initData.useFinderInRedeemerCollections;
  // Captures `contents` by reference, so the vector must outlive the overlay's callback; the
  // callers pass vectors that belong to rows of the rules. The finder flag is copied, so the
  // callback does not need the card.
  itemHintOverlay->OnClickOverride = [title = std::move(title), &contents, useFinder] {
    OfferItemModalWindow::Open(title, contents, useFinder);
  };
}

bool CostButton::CanBeFound(std::string_view id) const {
  return m_ResourceType != ResourceType::Buff && HomeMapController::HasValidGoTo(id, /*amount=*/1, /*level=*/1);
}

void CostButton::OpenModal() {
  if (itemHintOverlay) itemHintOverlay->OpenModal();
}

// The getters return references, so the empty action for cards without an overlay needs a lifetime
// beyond the call.
static const Hux::Action<> kNoAction;
const Hux::Action<>& CostButton::OnClickOverride() const {
  return itemHintOverlay ? itemHintOverlay->OnClickOverride : kNoAction;
}
// Has no effect on a card without an overlay, and SetupGoTo clears the action again, so call this
// after initialization.
void CostButton::SetOnClickOverride(const Hux::Action<>& action) {
  if (itemHintOverlay) itemHintOverlay->OnClickOverride = action;
}
const Hux::Action<>& CostButton::OnClickNotify() const {
  return itemHintOverlay ? itemHintOverlay->OnClickNotify : kNoAction;
}
void CostButton::SetOnClickNotify(const Hux::Action<>& action) {
  if (itemHintOverlay) itemHintOverlay->OnClickNotify = action;
}
// Lasts until the next SetupGoTo, which may install the swipe action again.
void CostButton::DisableFinderButton() {
  if (itemHintOverlay) itemHintOverlay->OnSwipe = {};
}
void CostButton::SetHandleFind(bool canFind) {
  if (itemHintOverlay) itemHintOverlay->SetHandleFind(canFind);
}

void CostButton::OnAllianceHelpClick(SceneObject*) {
  // Only a card made from a redeemer knows what to request; the listeners are notified in either
  // case.
  if (RedeemData()) RequestItemPopup::Request(RedeemData()->data);
  engine::NotifyAll("CostButton.OnAllianceItemHelpButtonTapped", OnAllianceItemHelpButtonTapped, this);
}

int CostButton::StealableGoodSort(const RedeemerObject& lhs, const RedeemerObject& rhs) {
  // Lower ranks come first: ranks 2 and 5 give -1. A good that the rubric does not list has rank 0
  // and so precedes those with positive ranks.
  const auto& rubric = BalanceDataFacade::Instance().Section(&BalanceData::lootSteal).sortingRubric;
  const auto rank = [&rubric](const RedeemerObject& good) {
    const int* found = rubric.Find(good.data);
    return found ? *found : 0;
  };
  return rank(lhs) < rank(rhs) ? -1 : 1;
}

// ---- Appearance by type

void CostButton::InitializeFromResourceType() {
  InitData& data = m_initData;
  // This type of redeemer takes its icon and rarity from a separate item: data "abc" looks up
  // "shrd_abc". Without an item, the rarity below falls back to common.
  if (data.redeemerObject && data.redeemerObject->type == "uu") {
    data.item = WorldRulesFacade::Instance().GetItemConfig("shrd_" + data.redeemerObject->data);
  }
  const ItemRarity rarity = data.item ? data.item->rarity : ItemRarity::common;
  switch (m_ResourceType) {
    case ResourceType::Material:
    case ResourceType::Processed: return InitializeWithFrame(StyleGuide::GetRarityRectSprite(rarity));
    case ResourceType::Currency:
    case ResourceType::BuyThrough: return InitializeWithFrame(nullptr);
    case ResourceType::UnitShard: return InitializeWithFrame(StyleGuide::GetRarityBorderSprite(rarity));
    case ResourceType::CommanderShard: return InitializeWithFrame(StyleGuide::GetRarityCommanderShardSprite(rarity));
    case ResourceType::Consumable:
    case ResourceType::ConsumableTroop: return InitializeConsumable();
    case ResourceType::Building: return InitializeBuilding();
    case ResourceType::Buff: return InitializeBuff();
    default: return InitializeOther();
  }
}

void CostButton::InitializeWithFrame(const char* frameSprite) {
  if (m_initData.item) SetIconPath(LocalItemUtils::GetItemIconPath(*m_initData.item));
  if (frameSprite) SetRarityBorder(frameSprite);
  // A null frame hides background and ring, as for Currency and BuyThrough. Material keeps them
  // shown even if its rarity has no sprite.
  SetBackgroundAndRarityVisibility(frameSprite || m_ResourceType == ResourceType::Material);
}

void CostButton::InitializeConsumable() {
  const Item* item = m_initData.item;
  const ConsumableConfigData* consumable = m_initData.consumableConfigData;
  // The checks come before any drawing, so incomplete data or a template with missing parts leaves
  // the card's appearance untouched instead of half changed.
  if (!item || !consumable) return CostButtonLog().Error("Item or Consumable data is null");
  if (!m_iconMasked || !m_troopVignette || !m_icon || !m_typeIcon || !m_dataValueLabel || !m_rarityRing) {
    return CostButtonLog().Error("A component is null");
  }
  SetIconPath(LocalItemUtils::GetItemIconPath(*item));
  SetShown(m_troopVignette, m_ResourceType == ResourceType::ConsumableTroop);
  m_dataValueLabel->SetText(ItemSelectorCard::GetConsumableValue(*consumable));
  m_typeIcon->SetSpriteName(std::string(StyleGuide::GetConsumableTypeIcon(*consumable)));
  const char* frame = StyleGuide::GetRarityConsumableSprite(item->rarity);
  // A null pointer must not become a string_view; the empty name makes SetRarityBorder stop
  // drawing the ring.
  SetRarityBorder(frame ? frame : "");
}

void CostButton::InitializeBuilding() {
  const BuildingConfig* building = m_initData.buildingConfig;
  if (!building) return CostButtonLog().Error("Building Data is null!");
  // Logs but goes on, because SetIconPath skips missing icons and can still fill the others.
  if (!m_icon || !m_iconGrey) CostButtonLog().Error("A component is null");
  SetIconPath(PlayerFaction::IconTexturePathForFaction(building->Faction, building->spriteName));
}

void CostButton::InitializeBuff() {
  // Done before the test for a buff, so a card without one shows no frame either.
  SetBackgroundAndRarityVisibility(false);
  if (!m_initData.buff) return;
  const Hux::Zentro::Buff& buff = *m_initData.buff;
  const std::string& faction = LocalPlayerUtils::Faction();
  const DisplayableGood& good = *RulesFacade::Instance().GetDisplayableGoodById(buff.id, {});
  m_initData.displayableGood = &good;
  SetIconPath(good.IconPath(faction));
  const std::string value = buff.valueStr.empty() ? Localizer::FormatFloat(buff.value) : buff.valueStr;
  // An unknown good is the generic chest, whose name would mislead, so the buff's own name is
  // used. Otherwise the value is put into the good's text, with a ready-made string preferred over
  // the formatted number.
  SetText(IsUnknown(good) ? buff.localizedName
                          : Localizer::Substitute(good.GetFlavorNameLocKey(faction), "number", value));
}

void CostButton::InitializeOther() {
  if (!m_initData.customSpriteOverride.empty()) return SetIconPath(m_initData.customSpriteOverride);
  if (m_initData.displayableGood) SetIconPath(m_initData.displayableGood->IconPath(LocalPlayerUtils::Faction()));
}

// ---- Appearance

void CostButton::SetIconPath(const std::string& path) {
  // All variants get the same texture, so ShowIcon can switch between them by visibility alone.
  for (const auto& icon : {m_icon, m_iconGrey, m_iconMasked}) {
    if (icon) icon->SetBaseTexturePath(path);
  }
}

// Shows one variant and hides the other two. Grey takes precedence: a grey ConsumableTroop uses
// the grey icon, not the masked one.
void CostButton::ShowIcon(bool isGrey) {
  const bool isMasked = m_ResourceType == ResourceType::ConsumableTroop;
  SetShown(m_icon, !isGrey && !isMasked);
  SetShown(m_maskedIcon, !isGrey && isMasked);
  SetShown(m_iconGrey, isGrey);
}

void CostButton::SetIconGrey() {
  // Without a grey variant, hiding the colored icon would leave the card blank, so nothing
  // changes.
  if (m_icon && m_iconGrey) ShowIcon(/*isGrey=*/true);
}

void CostButton::SetIconColored() {
  if (!m_iconGrey) return;
  ShowIcon(/*isGrey=*/false);
  // Takes back the sprite that DesaturateLevelIndicator may have set.
  if (m_levelSprite) m_levelSprite->SetSpriteName(SUFFICIENT_LEVEL_ICON);
}

// Also settles which icon is visible on cards that are not claimed, which is why
// Factory_Initialize calls it for them too. A missing check mark is an error only if the card is
// claimed; its icon then stays as it was.
void CostButton::SetCheckMark() {
  const bool isClaimed = m_initData.showAsClaimed;
  if (!m_checkMark && isClaimed) {
    return CostButtonLog().Error("{0}: its template has no CheckMark to show that it is claimed", ObjectName());
  }
  SetShown(m_checkMark, isClaimed);
  if (isClaimed) {
    SetIconGrey();
  } else {
    SetIconColored();
  }
}

void CostButton::SetupNotificationJewel() {
  const InitData& data = m_initData;
  if (!data.item || data.labelStyle == LabelStyle::Reward || data.denominator <= 0) return;
  // With 4 owned of 10 required, the jewel appears if there is a pack for the item; with 10 owned,
  // it is hidden. The search for a pack is skipped when enough is owned.
  const bool needsMore = LocalItemUtils::GetItemCount(data.item->id) < data.denominator;
  ToggleNotificationJewel(needsMore && LocalItemUtils::GetFirstItemPackFor(data.item->id, /*deficit=*/0));
}

void CostButton::ToggleNotificationJewel(bool isVisible) { SetShown(m_notificationJewel, isVisible); }

void CostButton::SetRarityBorder(std::string_view spriteName) {
  if (!m_rarityRing) return;
  SetShown(m_rarityRing, /*isShown=*/true);
  // An empty name keeps the ring's object active but stops its drawing, which is why
  // IsRarityBorderVisible checks both.
  m_rarityRing->SetRendering(!spriteName.empty());
  if (!spriteName.empty()) m_rarityRing->SetSpriteName(std::string(spriteName));
}

// Leaves the ring's rendering flag alone: a ring that was given an empty sprite name stays undrawn
// even when shown here.
void CostButton::SetBackgroundAndRarityVisibility(bool isVisible) {
  SetShown(m_background, isVisible);
  SetShown(m_rarityRing, isVisible);
}

bool CostButton::IsRarityBorderVisible() const {
  return m_rarityRing && m_rarityRing->Owner().IsActive() && m_rarityRing->IsRendering();
}

void CostButton::ShowGlare() {
  // The glare belongs to the ring, so without a visible ring the request is ignored.
  if (IsRarityBorderVisible()) SetShown(m_glare, /*isShown=*/true);
}
void CostButton::HideGlare() { SetShown(m_glare, /*isShown=*/false); }

std::string CostButton::iconPath() const { return m_icon ? m_icon->baseTexturePath() : std::string(); }

void CostButton::SetIconDepth(int depth) {
  for (const auto& icon : {m_iconMasked, m_icon, m_iconGrey}) {
    if (icon) icon->SetDepth(depth);
  }
}

void CostButton::SetIconScale(float scale) {
  for (const auto& icon : {m_iconMasked, m_icon, m_iconGrey}) {
    if (icon) icon->Owner().SetLocalScale(engine::Vector3(scale));
  }
}

// With the prefix "+", 3 shows as "+3", while -1 shows as "-" without the prefix. Without a color,
// the label gets the normal one.
void CostButton::SetLevelIndicator(std::int32_t have, std::int32_t /*need*/, std::optional<engine::Color> color,
                                   std::string_view prefix) {
  SetShown(m_levelIndicator, have != 0);
  if (!m_levelLabel || !m_levelSprite || have == 0) return;
  m_levelLabel->SetText(have < 0 ? "-" : std::string(prefix) + std::to_string(have));
  m_levelLabel->SetColor(color.value_or(NormalColor()));
  // Undoes DesaturateLevelIndicator, so desaturate after setting the level, not before.
  m_levelSprite->SetSpriteName(SUFFICIENT_LEVEL_ICON);
}

void CostButton::SetLevelIndicatorDepth(int depth) {
  if (!m_levelLabel || !m_levelSprite) return;
  m_levelSprite->SetDepth(depth);
  // One step above the sprite, so that the number is drawn over its background.
  m_levelLabel->SetDepth(depth + 1);
}

void CostButton::SetLevelIndicatorScale(float scale) {
  if (m_levelIndicator) m_levelIndicator->SetLocalScale(engine::Vector3(scale));
}

void CostButton::DesaturateLevelIndicator() {
  if (m_levelSprite) m_levelSprite->SetSpriteName(INSUFFICIENT_LEVEL_ICON);
  if (m_levelLabel) m_levelLabel->SetColor(NormalColor());
}

// ---- Overview of a sacred site

static constexpr int kOverviewIconDepth = 28;  // above everything else in the overview

void CostButton::ShowOverviewOfBuff() {
  if (!m_initData.buff) return;
  // A buff without a redeemer counts once and shows as "+1".
  const std::int64_t quantity = RedeemData() ? RedeemData()->quantity : 1;
  SetLevelIndicator(engine::Saturate<std::int32_t>(quantity), /*need=*/0, GoodColor(), "+");
  // Puts the indicator's sprite at 29 and its label at 30, both above the icon at 28.
  SetLevelIndicatorDepth(kOverviewIconDepth + 1);
  SetIconScale(1.3f);
  SetIconDepth(kOverviewIconDepth);
}

void CostButton::ShowOverviewOfReward() {
  // Without an icon the width counts as 0, and the label begins at the center of the card's icon
  // position.
  const float iconWidth = m_icon ? static_cast<float>(m_icon->Width()) : 0;
  // The position below is that of the label's center, so it holds only with this pivot. For an
  // icon 100 wide, the center lies at 50 + 65 * 2 / 2 = 115; the scaled label is 130 wide and so
  // begins at 50, where the icon ends. Left alignment makes the text start there too.
  SetLabelPivot(toolkit::Pivot::Center);
  SetLabelAlignment(toolkit::Label::Alignment::Left);
  constexpr int kLabelWidth = 65;  // before scaling
  constexpr float kLabelScale = 2;
  SetLabelWidth(kLabelWidth);
  // The position of the label's center, so that the label begins at the right edge of the icon.
  SetLabelPosition({iconWidth / 2 + kLabelWidth * kLabelScale / 2, 8, 0});
  SetLabelScale(kLabelScale);
  SetIconDepth(kOverviewIconDepth);
}
