/*
 * Supplies the item selector with attack shields: which items belong there, the header with the
 * remaining time, the state of the use button, and the activation. InitUI must come first, because
 * it fetches the continent that the other methods read. GetShieldUnavailableReason is the common
 * source for the header and the button, so both follow the same order of reasons. A selected item
 * goes through OnSelected, which may ask the player about a running shield, and then Activate,
 * which dispatches the action.
 */
#include "client/ui/items/AttackShieldISDP.h"

#include "client/core/text/Localizer.h"
#include "client/economy/AttackShieldActions.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"

using Hux::Localizer;
using WorldShared::CombatUtils;
using ShieldReason = AttackShieldISDP::ShieldUnavailableReason;

static constexpr std::string_view kAttackShield = CombatUtils::METHOD_ATTACK_SHIELD;
static constexpr std::string_view kTutorialShield = CombatUtils::METHOD_ATTACK_SHIELD_NUE;
static constexpr std::string_view kShieldCooldown = CombatUtils::SHIELD_COOLDOWN_ATTRIBUTE_ID;

static const GlobalValues::Info& ShieldNumbers() { return BalanceDataFacade::Instance().global_values(); }

void AttackShieldISDP::InitUI(engine::SceneObject& parent) {
  constexpr float kHighestPowerRatio = 99999;
  m_continent = WorldManager::PrimaryContinentContext();
  const std::string breakCooldown = TimeUtils::GameFormatSeconds(ShieldNumbers().CeaseFireBreakCooldownSeconds);
  // A very high power ratio stands for the worst case, to get the longest cooldown for the info
  // text.
  const std::string maxCooldown = TimeUtils::GameFormatSeconds(CombatUtils::GetShieldCooldown(kHighestPowerRatio));
  const std::string info = Localizer::Substitute(
      "ID_SHIELD_INFO", Localizer::Substitutions{{"time", breakCooldown}, {"duration", maxCooldown}});
  ItemSelectorUtils::AddHeader<ItemSelectorRemainingShieldTime>(parent)->InitUI(
      {}, "ID_SHIELD_INFO_TITLE", info, {this, &AttackShieldISDP::OnRemainingTime});
}

bool AttackShieldISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Contains(kAttackShield);
}

// ---- Availability

std::int64_t AttackShieldISDP::GetRemainingTime(std::string_view attribute) const {
  const auto base = m_continent ? m_continent->GetHomeBaseEntity() : nullptr;
  std::int64_t timeLeft = 0;
  // The check of base comes first and also covers a missing continent, since base is null then.
  // Without an active attribute the result is 0, in milliseconds otherwise.
  const bool isActive =
      base && WorldShared::EntityAttributeUtils::GetRemainingTime(*m_continent, *base, attribute, timeLeft);
  return isActive ? timeLeft : 0;
}

std::int64_t AttackShieldISDP::GetRemainingShieldTime() const {
  const std::int64_t timeLeft = GetRemainingTime(kAttackShield);
  // The tutorial shield counts only when no normal one is running.
  return timeLeft ? timeLeft : GetRemainingTime(kTutorialShield);
}

ShieldReason AttackShieldISDP::GetShieldUnavailableReason() const {
  const auto base = m_continent ? m_continent->GetHomeBaseEntity() : nullptr;
  // The order decides which reason is reported when several hold: a base below the minimum level
  // comes first, then combat, cooldown and a running shield. A missing base counts as too low, so
  // the later checks can dereference it.
  if (!base || WorldShared::EntityUtils::GetCommonsLevel(*m_continent, *base) < ShieldNumbers().MinLvToBeAtkd) {
    return ShieldReason::DefenderTooLow;
  }
  if (CombatUtils::AnyArmyWillBeOrIsInAnyKindOfAttackPvPCombat(*m_continent, *base))
    return ShieldReason::AttackingPlayer;
  if (GetRemainingTime(kShieldCooldown) > 0) return ShieldReason::ReuseCooldown;
  return GetRemainingTime(kAttackShield) > 0 ? ShieldReason::ShieldStillActive : ShieldReason::None;
}

bool AttackShieldISDP::CanActivateShieldItem() const {
  const int reason = static_cast<int>(GetShieldUnavailableReason());
  // The reasons are bit values, and ShieldUnavailable is the mask of those that forbid the use. A
  // reason outside the mask, though not None, still allows it.
  return (reason & static_cast<int>(ShieldReason::ShieldUnavailable)) == 0;
}

void AttackShieldISDP::UpdateDataProvider() {
  const bool canUse = CanActivateShieldItem();
  // True only for the update in which the answer changed; WantsButtonState reads it.
  m_refresh = canUse != m_canUse;
  m_canUse = canUse;
}

bool AttackShieldISDP::WantsButtonState(std::string& label, bool& active) {
  active = m_canUse;
  if (m_canUse) {
    label = Localizer::GetString("ID_USE");
    // A usable button reports true just after a change, a disabled one on each call, because its
    // label can contain a running time.
    return m_refresh;
  }
  label = m_unavailableTime.empty() ? Localizer::GetString("ID_DISABLED")
                                    : Localizer::Substitute("ID_SHIELD_USABLE_IN", "time", m_unavailableTime);
  return true;
}

bool AttackShieldISDP::OnRemainingTime(ItemSelectorRemainingShieldTime::RemainingTime& time) {
  // Cleared first, so that the button falls back to ID_DISABLED unless one of the next two cases
  // fills in a time.
  m_unavailableTime.clear();
  time = {};
  switch (GetShieldUnavailableReason()) {
    case ShieldReason::AttackingPlayer:
    // Both cases show the cooldown, and WantsButtonState reuses the same text in its label.
    case ShieldReason::ReuseCooldown: {
      time.MainTime = m_unavailableTime = TimeUtils::GameFormatMS(GetRemainingTime(kShieldCooldown));
      time.MainTimeDesc = "ID_SHIELD_COOLDOWN";
      time.ShieldUnavailable = true;
      break;
    }
    case ShieldReason::ShieldStillActive: {
      time.MainTime = TimeUtils::GameFormatMS(GetRemainingTime(kAttackShield));
      time.MainTimeDesc = "ID_TIMEREMAINING";
      time.ShieldActive = true;
      const BuildingConfig* commons = LocalPlayerUtils::GetCommonsConfig();
      // ShieldStillActive is reported only when a home base was found, so the continent and the
      // base can be used here.
      const auto base = m_continent->GetHomeBaseEntity();
      // While the base also has the tutorial shield, the header adds the level from
      // BreakNUEShieldAtCommonsLevel and the name of the building.
      if (commons && WorldShared::EntityAttributeUtils::ContainsType(*base, kTutorialShield)) {
        time.AltTime =
            Localizer::Substitute("ID_LEVEL_DISP_FULL", "number", ShieldNumbers().BreakNUEShieldAtCommonsLevel);
        time.AltTimeDesc = commons->FlavorName();
      }
      break;
    }
    case ShieldReason::DefenderTooLow: time.ShieldActive = time.ShieldUnavailable = true; break;
    default: break;
  }
  return true;
}

// ---- Activation

void AttackShieldISDP::OnSelected(const Item& item, bool needsBuy) {
  const std::int64_t timeLeft = GetRemainingShieldTime();
  const ConsumableConfigData* config = WorldRulesFacade::Instance().GetConsumableConfigData(item.id);
  const std::int64_t duration = config ? config->SkippedMS() : 0;
  // Both times are in milliseconds. With 7200000 left, an item of 3600000 is refused with a
  // warning, while one of 7200000 or more leads to the question below. An item without a config
  // counts as 0 and is refused while a shield runs.
  m_showReplaceWarning = timeLeft >= 1 && duration < timeLeft;
  if (timeLeft < 1) return Activate(item.id, needsBuy);
  if (m_showReplaceWarning) {
    return GenericModal::Open(
        {.title = "ID_ITEM_SELECTOR_SHIELD_REPLACE", .msg = "ID_ITEM_SELECTOR_SHIELD_REPLACE_LOWER_TIME"});
  }
  // Checked before the question, so that a player who cannot pay is not asked to confirm.
  if (needsBuy && !LocalPlayerUtils::CanAffordHardCurrency(LocalGameExchange::HCCostForItem(item.id, 1))) return;
  // The answer can come after the selector is gone, so the callback holds the provider weakly and
  // has its own copy of the id.
  const auto onAnswer = [weak = weak_from_this(), id = item.id, needsBuy](bool isConfirmed) {
    const auto provider = weak.lock();
    if (provider && isConfirmed) provider->Activate(id, needsBuy);
  };
  GenericModal::Open({.title = "ID_ITEM_SELECTOR_SHIELD_REPLACE",
                      .msg = "ID_ITEM_SELECTOR_SHIELD_REPLACE_QUERY",
                      .leftButtonText = "ID_ITEM_SELECTOR_SHIELD_REPLACE_CONFIRM",
                      .rightButtonText = "ID_CANCEL"},
                     onAnswer);
}

void AttackShieldISDP::Activate(const std::string& itemId, bool needsBuy) {
  // Checked again here, because the situation may have changed while the question was open. A
  // refusal leaves m_close as it was.
  if (!CanActivateShieldItem()) return FloatingTextManager::SpawnTextUI("ID_SHIELD_INVALID_USE");
  ReactiveViewLayer::Dispatcher::Dispatch(
      ActivateAttackShield{m_continent->GetHomeBaseEntity()->eid, itemId, needsBuy});
  m_close = true;
}
