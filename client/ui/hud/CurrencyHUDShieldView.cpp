/*
 * Shows the state of the home base's shield on a card and opens the selection of shields when it
 * is tapped. FindShieldState turns the base's level, cooldown, combat and remaining time into a
 * text, a status and whether there is a plus, and Render only copies these into the prefab.
 * Nothing is cached: each tick marks the view dirty, which keeps the countdown moving.
 */
#include "client/ui/hud/CurrencyHUDShieldView.h"

#include "client/fx/AudioClick.h"
#include "client/progression/tutorial/store/NUETapBlocker.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/AttackShieldISDP.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"

using WorldShared::CombatUtils;

namespace {

// The defaults describe an active shield with a plus and no text. FindShieldState relies on them
// where it leaves out members.
struct ShieldState {
  std::string text;
  CurrencyHUDShieldView::ShieldStatus status = CurrencyHUDShieldView::ShieldStatus::active;
  bool hasPlus = true;
};

// The bases of beginners can't be attacked.
bool IsTooLowToBeAttacked(const ClientContinentContext& context, WorldShared::EntityData& base) {
  // A base that has exactly the minimum level can be attacked.
  return WorldShared::EntityUtils::GetCommonsLevel(context, base) <
         BalanceDataFacade::Instance().global_values().MinLvToBeAtkd;
}

std::string FormatClock(std::int64_t milliseconds) {
  return TimeUtils::ClockNotationForDuration(milliseconds, /*offsetForCountdown=*/true, /*usingLetters=*/true,
                                             /*ignoreInsignificant=*/true, /*floatingPointSeconds=*/false);
}

// The first case that applies wins, so the order matters: a cooldown or a fight hides the time
// that an existing shield has left.
ShieldState FindShieldState() {
  using Status = CurrencyHUDShieldView::ShieldStatus;
  const auto context = WorldManager::PrimaryContinentContext();
  const auto base = context ? context->GetHomeBaseEntity() : nullptr;
  // Until the base is known, the card has its default icon and no text.
  if (!base) return {};
  if (IsTooLowToBeAttacked(*context, *base)) return {"ID_ACTIVE", Status::active, false};

  // Starts at zero so that a base without this attribute counts as having no cooldown.
  std::int64_t cooldown = 0;
  WorldShared::EntityAttributeUtils::GetRemainingTime(*context, *base, CombatUtils::SHIELD_COOLDOWN_ATTRIBUTE_ID,
                                                      cooldown);
  if (cooldown > 0) return {FormatClock(cooldown), Status::notValid, false};
  // The empty text makes Render hide the plate as well.
  if (CombatUtils::AnyArmyWillBeOrIsInAnyKindOfAttackPvPCombat(*context, *base)) return {"", Status::notValid, false};

  const std::int64_t millisecondsLeft = LocalPlayerUtils::GetShieldRemainingTimeMS();
  // Status and plus keep their defaults here. With 90000 milliseconds left, the card shows the
  // clock for them, the active icon and the plus.
  if (millisecondsLeft > 0) return {FormatClock(millisecondsLeft)};
  return {"ID_SHIELD_CURRENCY_NOT_ACTIVE", Status::inactive};
}

const char* ShieldSprite(CurrencyHUDShieldView::ShieldStatus status) {
  switch (status) {
    case CurrencyHUDShieldView::ShieldStatus::active: return "ui_02_CombatProtectionActive_01";
    case CurrencyHUDShieldView::ShieldStatus::notValid: return "ui_02_CombatProtectionDisabled_01";
    default: return "ui_02_CombatProtectionDown_01";
  }
}

}  // namespace

ReactiveViewLayer::ElementPtr CurrencyHUDShieldView::Render() {
  const ShieldState shield = FindShieldState();
  auto root = GetComponentRoot();
  auto card = root->Add(Prefab("ResourceCard", "UI/SharedComponents/UI01/ShieldCard",
                               GOP().SetOnClick(this, &CurrencyHUDShieldView::OnTap), Flags::PooledUI));
  // Hidden without a text, so that no empty plate remains.
  card->Add(Bind("Plate", GOP().SetIsRendering(!shield.text.empty())));
  card->Add(Bind("Label", GOP().SetLabelText(shield.text)));
  card->Add(Bind("Plus", GOP().SetIsRendering(shield.hasPlus)));
  card->Add(Bind("Icon", GOP().SetSpriteName(ShieldSprite(shield.status))));
  return root;
}

void CurrencyHUDShieldView::ComponentDidMount() {
  // Time passes without any change of data, so the clock needs the tick to be rendered again.
  Listen(NoxTimeManager::Instance().OnHuxTick, &CurrencyHUDShieldView::MarkDirty);
}

void CurrencyHUDShieldView::OnTap() {
  const auto context = WorldManager::PrimaryContinentContext();
  const auto base = context ? context->GetHomeBaseEntity() : nullptr;
  // Looks up the base again, because it may have changed since the last rendering. A cooldown or a
  // fight removes the plus but does not stop the tap here.
  if (!base || IsTooLowToBeAttacked(*context, *base) || NUETapBlocker::IsBlockingTaps()) return;
  AudioClick::Play();
  ItemSelectorPopup::Open(std::make_shared<AttackShieldISDP>(base->eid));
}
