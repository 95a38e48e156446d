/*
 * Supplies the item selector with the items that suit an army or a rented march slot, and carries
 * out the choice. ShouldIncludeItem filters the items, InitUI adds a header above them, and
 * OnSelected spends the chosen one and informs whoever opened the selector. The army providers
 * keep only the army's id and look the army up again when they need it, because it can arrive or
 * disappear while the selector is open. They send items through the shared Use method, whereas
 * slot rentals queue a player command. WantsParentClose and m_close tell the selector when to
 * shut.
 */
#include "client/army/map/ArmyItems.h"

#include <algorithm>
#include <stdexcept>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/text/Localizer.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/fx/FloatingTextManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/region/celebrations/SkyreaverUnlockCelebrationController.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/HarvestBoosts.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/PlayerCommands.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/store/OffersManager.h"
#include "client/ui/items/ItemSelectorLeaveSolo.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/ItemSelectorRemainingTime.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"

using Progress = ItemSelectorSingleProgress::Progress;
using WorldShared::EntityData;
using WorldShared::HarvestBoosts, WorldShared::HarvestUtils;
using WorldShared::MovementUtils;

// ---- Shared by all army items

ArmyItemISDP::ArmyItemISDP(const std::string& eid, Continent context, OnArmyItem onSelected)
    : BasicISDP(eid), eid_(eid), context(std::move(context)), onSelected(std::move(onSelected)) {}

// Null once the continent no longer knows the army, so test each result before using it.
std::shared_ptr<EntityData> ArmyItemISDP::Army() const { return context->continent().TryGetEntity(eid_); }

bool ArmyItemISDP::IsForArmy(const ConsumableConfigData& config) const {
  const auto army = Army();
  const bool isForRallies = engine::ContainsText(config.tags, "rally");
  // Works in both directions: an item tagged "rally" is refused for a lone army, and an untagged
  // item is refused for an army in a group.
  return army && isForRallies == WorldShared::RallyUtils::HasGroup(*army);
}

// Pass HexPos::Invalid as dest for items that send the army nowhere. An owned item is deducted
// locally at once, without waiting for the reply; if the reply is an error, onUsed fetches the
// player data again, which brings the item back. The buying branch deducts nothing here.
void ArmyItemISDP::Use(const Item& item, bool needsBuy, HexPos dest) {
  using Hux::Zentro::Hub;
  auto* world = Hub::Find<WorldManager>();
  const Hux::Action<const std::string&> onUsed = [session = Hub::Instance()->Session()](const std::string& error) {
    // Restores what was spent, for example if the army had already arrived.
    if (!error.empty()) Hub::Find<ZindleManager>()->RefetchPlayerData(session);
  };
  if (needsBuy) {
    world->BuyAndUseItem(context, item.id, eid_, dest, onUsed);
  } else {
    world->UseItem(context, item.id, eid_, dest, onUsed);
    ClientRedeemerService::Instance().RedeemAndSpend(RedeemerUtil::CreateSpendPayloadOfType(item.id, 1));
  }
}

void ArmyItemISDP::NotifySelected(const Item* item, bool needsBuy) const {
  // A null item reports that the selector closed without a choice; the listener then gets an empty
  // army id as well.
  if (onSelected) onSelected(item, item ? eid_ : std::string(), needsBuy);
}

static HexPos HomeHex(const ClientContinentContext& context) {
  const auto home = context.GetHomeBaseEntity();
  return home ? home->pos.next : HexPos::Invalid;
}

static float MarchSeconds(const EntityData& army) {
  // The timestamps are in milliseconds. They are subtracted before the conversion to float, which
  // could not hold large timestamps exactly. For example, 10000 to 25500 gives 15.5 seconds.
  return static_cast<float>(army.pos.nextTS - army.pos.prevTS) / 1000;
}

static std::int64_t ToMS(float seconds) { return static_cast<std::int64_t>(seconds * 1000); }

// ---- Speeding up

void ArmyHurryISDP::AddProgress(engine::SceneObject& parent, const std::string& infoTitle, const std::string& info) {
  // Kept in m_progress so that OnCardSelected can redraw the bar when another card is chosen.
  m_progress = ItemSelectorUtils::AddHeader<ItemSelectorSingleProgress>(parent);
  m_progress->InitUI(infoTitle, info, [this](Progress& progress) { return FillProgress(progress); });
}

// Returns false when there is no time left or no known duration, so there is no bar to fill. With
// 600 of 900 seconds remaining and an item that would leave 300, it shows left 600000, skipped
// 300000 and total 900000 milliseconds. An amount of 0 means that no usable card is selected, so
// nothing is marked as skipped.
bool ArmyHurryISDP::FillProgress(Progress& progress) const {
  if (m_secondsRemaining <= 0 || m_secondsDuration <= 0) return false;
  const float secondsSkipped = m_currentAmount == 0 ? 0 : m_secondsRemaining - SecondsLeftWithItem();
  progress.Show({.left = ToMS(m_secondsRemaining), .skipped = ToMS(secondsSkipped), .total = ToMS(m_secondsDuration)});
  return true;
}

void ArmyHurryISDP::OnCardSelected(const Item& item) {
  const ConsumableConfigData* config = WorldRulesFacade::Instance().GetConsumableConfigData(item.id);
  // Must be set before the refresh, which reads it through FillProgress. An item without config
  // data counts as 0.
  m_currentAmount = config ? config->dataValue : 0;
  if (m_progress) m_progress->RefreshUI();
}

// ---- A march

ArmyMoveSpeedISDP::ArmyMoveSpeedISDP(const std::string& eid, Continent context, OnArmyItem onSelected)
    : ArmyHurryISDP(eid, std::move(context), std::move(onSelected)) {
  // The total is read once, when the selector is created, while the remaining time is adjusted
  // after each item used.
  if (const auto army = Army()) m_secondsDuration = MarchSeconds(*army);
  m_secondsRemaining = SecondsLeft();
}

float ArmyMoveSpeedISDP::SecondsLeft() const {
  const auto army = Army();
  return army ? MovementUtils::GetSecondsRemaining(*context, *army) : 0;
}

bool ArmyMoveSpeedISDP::IsArmyStationary() const {
  const auto army = Army();
  // Less than one second left counts as arrived. The null test must come before IsMoving, which
  // dereferences the army.
  return m_secondsRemaining < 1 || !army || !MovementUtils::IsMoving(*army);
}

bool ArmyMoveSpeedISDP::WantsParentClose() {
  // Despite its name, this check has a side effect: the first time it finds the army stationary,
  // it also notifies the listener. Testing m_close first keeps later calls from notifying again.
  if (!m_close && IsArmyStationary()) CloseWithoutSelection();
  return m_close;
}

void ArmyMoveSpeedISDP::CloseWithoutSelection() {
  m_close = true;
  NotifySelected(nullptr, /*needsBuy=*/false);
}

bool ArmyMoveSpeedISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Contains("march_speedup") && IsForArmy(config);
}

std::int32_t ArmyMoveSpeedISDP::GetAutoSelectIndex(const Cards& cards) {
  // A negative index, meaning no match, becomes 0 and so selects the first card.
  return std::max(ItemSelectorUtils::GetAutoSelectIndexGreatestOwnedValue(cards), 0);
}

void ArmyMoveSpeedISDP::OnSelected(const Item& item, bool needsBuy) {
  // The army may have arrived while the selector was open. Checking first avoids spending an item
  // on a finished march.
  if (IsArmyStationary()) return CloseWithoutSelection();
  Use(item, needsBuy, HexPos::Invalid);
  // Takes the item's effect into account without waiting for the server. The selector stays open
  // for another item, unless less than a second is left: then the next WantsParentClose closes it.
  m_secondsRemaining = SecondsLeftWithItem();
  NotifySelected(&item, needsBuy);
}

// ---- A harvest

ArmyBoostHarvestSpeedISDP::ArmyBoostHarvestSpeedISDP(const std::string& eid, Continent context, OnArmyItem onSelected)
    : ArmyHurryISDP(eid, std::move(context), std::move(onSelected)) {
  const auto army = Army();
  // The initial duration is in milliseconds. Without harvest data, SecondsLeft returns 0, so
  // FillProgress shows no bar.
  if (army && army->harvestData) m_secondsDuration = static_cast<float>(army->harvestData->initialDuration) / 1000;
  m_secondsRemaining = SecondsLeft();
}

float ArmyBoostHarvestSpeedISDP::SecondsLeft() const {
  const auto army = Army();
  return army && army->harvestData ? static_cast<float>(HarvestUtils::GetSecondsRemaining(*context, *army)) : 0;
}

std::string ArmyBoostHarvestSpeedISDP::title() const {
  using Hux::Localizer;
  const auto army = Army();
  const std::string type = army ? HarvestUtils::GetHarvestableTypeAtEntity(*context, *army) : "";
  // The type is put in upper case to form the text key, so a type "ore" would look up
  // ID_UI_HARVESTTYPE_NOUN_ORE.
  return Localizer::Substitute("ID_ITEM_SELECTOR_HARVEST_SPEEDUP_TITLE", "type",
                               Localizer::GetString("ID_UI_HARVESTTYPE_NOUN_" + engine::ToUpper(type)));
}

bool ArmyBoostHarvestSpeedISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  const auto army = Army();
  return army && HarvestBoosts::IsForSpeed(*context, *army, config) && IsForArmy(config);
}

std::int32_t ArmyBoostHarvestSpeedISDP::GetAutoSelectIndex(const Cards& cards) {
  // Unlike the march selector, which goes by the greatest owned value, this choice depends on the
  // time that is left.
  return ItemSelectorUtils::GetAutoSelectIndex(cards, m_secondsRemaining);
}

void ArmyBoostHarvestSpeedISDP::OnSelected(const Item& item, bool needsBuy) {
  Use(item, needsBuy, HexPos::Invalid);
  m_secondsRemaining = SecondsLeftWithItem();
  NotifySelected(&item, needsBuy);
}

// A result that is not null also proves that the army exists and has harvest data.
// UpdateDataProvider and CanUse rely on that when they dereference both without another test.
std::shared_ptr<WorldShared::ObjectData> ArmyBoostHarvestSkillISDP::FindHarvestable() const {
  const auto army = Army();
  const auto object = army && army->harvestData ? context->continent().GetObjectAt(army->pos.next) : nullptr;
  return object && object->type == WorldShared::ObjectType::Harvestable ? object : nullptr;
}

void ArmyBoostHarvestSkillISDP::InitUI(engine::SceneObject& parent) {
  previewBar = ItemSelectorUtils::AddHeader<ItemSelectorCritPreview>(parent);
  // Must follow the creation of previewBar, because UpdateDataProvider returns early without it.
  UpdateDataProvider();
}

// Shows the new skill value, which the world server sends after an item was used.
void ArmyBoostHarvestSkillISDP::UpdateDataProvider() {
  const auto harvestable = FindHarvestable();
  if (!harvestable || !previewBar) return;
  const auto army = Army();
  const float skill = army->harvestData->skill;
  // Stops here while the skill is unchanged, so that the preview is set up again only for a new
  // value.
  if (!engine::SetIfChanged(shownSkill_, skill)) return;
  previewBar->Configure(*context, *army, *harvestable);
  needsRefresh = true;
}

bool ArmyBoostHarvestSkillISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  const auto army = Army();
  return army && HarvestBoosts::IsForSkill(*context, *army, config) && IsForArmy(config);
}

// Returns false once the commander's skill guarantees the best bonus loot that they can get from this harvestable.
bool ArmyBoostHarvestSkillISDP::CanUse(const Item&) const {
  const auto harvestable = FindHarvestable();
  if (!harvestable) return false;
  const auto army = Army();
  const auto& balance = BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting);
  // The lowest of three limits counts, and one less than it is the number of requirements to meet.
  // With tier 4, a commander limit of 3 and five requirements, that is 3 - 1 = 2, so the skill is
  // compared with skillReqs[1]. The size + 1 limit keeps the index inside the list.
  const int reachableQualities = std::min({harvestable->tier, HarvestUtils::MaxHarvestTierForCommander(*army),
                                           static_cast<int>(balance.skillReqs.size()) + 1}) -
                                 1;
  // The test for 0 comes first, since a tier 1 harvestable would otherwise read index -1. The
  // skill is cut to a whole number: 499.9 still falls short of 500.
  return reachableQualities > 0 &&
         static_cast<int>(army->harvestData->skill) < balance.skillReqs[reachableQualities - 1];
}

void ArmyBoostHarvestSkillISDP::OnSelected(const Item& item, bool needsBuy) {
  Use(item, needsBuy, HexPos::Invalid);
  NotifySelected(&item, needsBuy);
}

// ---- Returning home immediately

void ArmyGoHomeISDP::InitUI(engine::SceneObject& parent) {
  // The callback holds a weak pointer and a copy of the id, so the header neither keeps the
  // continent alive nor needs this provider. Once the continent or army is gone, the time left is
  // 0 and it returns false.
  ItemSelectorUtils::AddHeader<ItemSelectorSingleProgress>(parent)->InitUI(
      "ID_GOHOME_INFO_TITLE", "ID_GOHOME_INFO", [weak = std::weak_ptr(context), eid = eid_](Progress& progress) {
        const auto continent = weak.lock();
        const auto army = continent ? continent->continent().TryGetEntity(eid) : nullptr;
        const float secondsLeft = army ? MovementUtils::GetSecondsRemaining(*continent, *army) : 0;
        if (secondsLeft <= 0) return false;
        progress.Show({.left = ToMS(secondsLeft), .skipped = 0, .total = ToMS(MarchSeconds(*army))});
        return true;
      });
}

bool ArmyGoHomeISDP::WantsParentClose() {
  const auto army = Army();
  // A null army must be caught before the remaining time is asked for. Unlike the march speedup,
  // arrival closes this selector without a notification.
  return m_close || !army || MovementUtils::GetSecondsRemaining(*context, *army) <= 0;
}

bool ArmyGoHomeISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Contains("army_go_home") && IsForArmy(config);
}

void ArmyGoHomeISDP::OnSelected(const Item& item, bool needsBuy) {
  Use(item, needsBuy, HomeHex(*context));
  const auto army = Army();
  // Credits the cost of the march back to the local player, in the local data. An army without a
  // recorded cost gets no refund.
  if (army && army->moveCost) {
    RedeemerPayload refund;
    refund.uid = LocalPlayerUtils::uid();
    refund.redeems = {*army->moveCost};
    ClientRedeemerService::Instance().RedeemAndSpend(refund);
  }
  NotifySelected(&item, needsBuy);
  m_close = true;
}

// ---- Leaving a harvest

bool ArmyLeaveSoloISDP::IsConsumableFor(const ConsumableConfigData& config, std::int32_t tier) {
  // dataValue is a bit mask with one bit per tier: 6, binary 110, suits tiers 1 and 2 but not 3.
  // Masking the tier with 31 keeps the shift within the 32 bits, as a larger shift would be
  // undefined.
  return config.Contains("army_leave_solo") && (static_cast<std::uint32_t>(config.dataValue) >> (tier & 31) & 1) != 0;
}

std::string ArmyLeaveSoloISDP::GetLeaveEarlyString(const WorldShared::ContinentContext& context,
                                                   const EntityData& army) {
  using Hux::Localizer;
  // Looked up from the local player's faction, not from that of the army.
  const std::string type =
      HarvestUtils::GetHarvestableTypeAtPos(context, army.pos.next, LocalPlayerUtils::EntityFaction());
  const std::string participle = Localizer::GetString("ID_UI_HARVESTTYPE_PP_" + engine::ToUpper(type));
  return Localizer::Substitute("ID_UI_HARVEST_WARN_LEAVE_EARLY", "harvestPP", Localizer::ToLower(participle));
}

void ArmyLeaveSoloISDP::InitUI(engine::SceneObject& parent) {
  ItemSelectorUtils::AddHeader<ItemSelectorLeaveSolo>(parent)->init(*context, eid_);
}

bool ArmyLeaveSoloISDP::WantsParentClose() {
  const auto army = Army();
  // Closes in the last second of the harvest, when leaving early no longer gains anything.
  return m_close || !army || !army->harvestData || HarvestUtils::GetSecondsRemaining(*context, *army) < 1;
}

bool ArmyLeaveSoloISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  const auto army = Army();
  const auto object = army ? context->continent().GetObjectAt(army->pos.next) : nullptr;
  // The tier comes from the object on the army's hex, so an army on an empty hex is offered no
  // items. The rally tag plays no part here.
  return object && IsConsumableFor(config, object->tier);
}

void ArmyLeaveSoloISDP::OnSelected(const Item& item, bool needsBuy) {
  Use(item, needsBuy, HomeHex(*context));
  NotifySelected(&item, needsBuy);
  m_close = true;
}

// ---- Renting a march slot

using Hux::Zentro::Buff;

ArmySlotRentalISDP::ArmySlotRentalISDP(const std::string& slotId, OnRented onSelected)
    : BasicISDP(slotId), slotId_(slotId), onSelected(std::move(onSelected)) {}

static bool IsFirstRental(const Buff& buff) {
  // Looks for the tag in the keys of the buff's sources. A buff without sources is not a first
  // rental.
  return buff.sources && std::ranges::any_of(*buff.sources, [](const auto& source) {
           return engine::ContainsText(source.first, "army_slot_rental_A");
         });
}

// Returns the buff of the rented slot; null if it is not rented.
static std::shared_ptr<Buff> GetRental(std::string_view slotId) {
  const Hux::Zentro::BuffList rentals = ClientCommanderUtils::GetArmySlotRentals();
  // Compares two yes-or-no answers: "rental1" finds a buff that is a first rental, and any other
  // id finds one that is not. For "rental2", false == false is the match.
  return engine::FindIf(rentals, [&](const auto& buff) { return IsFirstRental(*buff) == (slotId == "rental1"); });
}

void ArmySlotRentalISDP::InitUI(engine::SceneObject& parent) {
  // One faction uses the plain text keys, the other the same keys with this suffix.
  const std::string faction = BySide("", "_Kovant");
  const char* title = slotId_ == "rental1" ? "ID_UI_ARMY_RENTAL_TITLE_1" : "ID_UI_ARMY_RENTAL_TITLE_2";
  ItemSelectorUtils::AddHeader<ItemSelectorRemainingTime>(parent)->InitUI(
      title + faction, "ID_UI_ARMY_RENTAL_INFO_TITLE" + faction, "ID_UI_ARMY_RENTAL_INFO" + faction,
      [slotId = slotId_](ItemSelectorRemainingTime::RemainingTime& time) {
        // Looked up on every call, so the header follows a rental that starts or runs out while
        // the selector is open.
        const auto rental = GetRental(slotId);
        if (!rental) return false;
        time.MainTime = TimeUtils::GameFormatSeconds(rental->GetExpiryCountdown());
        time.MainTimeDesc = "ID_TIMEREMAINING";
        return true;
      });
  if (NUEUtils::IsSecondMarchRentalComplete()) OffersManager::MaybeShowOfferForTrigger("army_rental");
}

// Each slot accepts only its own kind of rental item. An unknown slot id throws here, although
// GetRental would treat it as the second slot.
bool ArmySlotRentalISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  if (slotId_ == "rental1") return config.Contains("consumable_army_slot_rental_A");
  if (slotId_ == "rental2") return config.Contains("consumable_army_slot_rental_B");
  throw std::invalid_argument("Error: Unknown unlock id= " + slotId_);
}

void ArmySlotRentalISDP::OnSelected(const Item& item, bool needsBuy) {
  // Only a purchase needs the check, as an owned item costs nothing more. Returning here leaves
  // m_close unset, so the player can still pick another item.
  if (needsBuy && !LocalPlayerUtils::CanAffordHardCurrency(LocalGameExchange::HCCostForItem(item.id, 1))) {
    return FloatingTextManager::SpawnTextUI("ID_CANNOT_AFFORD");
  }
  ZindleManager::QueueCommand(std::make_shared<Zindle::Player::UseConsumableBuff>(item.id, needsBuy));
  if (onSelected) onSelected(item, slotId_, needsBuy);
  constexpr std::int32_t kFirstRentedRoost = 3;
  // The first slot celebrates roost 3 and the second roost 4. This happens as soon as the command
  // is queued, without waiting for its result.
  SkyreaverUnlockCelebrationController::Celebrate(slotId_ == "rental1" ? kFirstRentedRoost : kFirstRentedRoost + 1);
  m_close = true;
}

void Hux::UIUtils::ShowArmyRentalItemSelector(const std::string& slotId,
                                              const ArmySlotRentalISDP::OnRented& onSelected) {
  // Both conditions must hold to block the selector: the tutorial is on and its island is not
  // finished yet.
  if (NUEDataManager::Tutorial() && !NUEUtils::IsNUEIslandComplete())
    return FloatingTextManager::SpawnTextUI("ID_UI_AVAILABLE_SOON");
  ItemSelectorPopup::Open(std::make_shared<ArmySlotRentalISDP>(slotId, onSelected));
}
