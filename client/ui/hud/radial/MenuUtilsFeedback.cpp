/*
 * Decides whether the player's base may be teleported with a given item, counts owned item types
 * that have an effect, and draws the eye to parts of the HUD. For a teleport, the general rules
 * for base and armies come first, and the chosen hex is looked at only if they allow the move.
 * Refusals by these rules go through one helper that shows a text and clears the selection, while
 * a bad hex only shows a text. Sparkles start from a name, which may stand for a button, the
 * player's icon or currencies.
 */
#include <algorithm>

#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/SparkleHUDCurrencyIcons.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/region/relocation/BaseMoveStore.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/hud/PlayerInfoOverlay.h"
#include "client/ui/hud/radial/MenuUtils.h"
#include "client/ui/hud/SectorHUDButtons.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"

using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityData;
using Teleport = WorldShared::MovementUtils::ValidateTeleportResult;

// ---- Moving the base

static bool CheckBaseDestination(const ClientContinentContext& context, const EntityData& base) {
  const BaseMoveState& move = *BaseMoveStore::Instance().GetState();
  // Without a move in progress there is no chosen hex to check, so the success found by
  // CanTeleport stands.
  if (!move.IsMovingBase()) return true;
  const HexPos pos = move.GetBaseMoveHex();
  // The base's own hex is refused first, without asking CanPlaceBaseAtHex.
  const bool canPlaceBase = pos != base.pos.next && WorldShared::WorldUtils::CanPlaceBaseAtHex(
                                                        context, LocalPlayerUtils::uid(), base.eid, base.aid, pos);
  if (!canPlaceBase) FloatingTextManager::SpawnTextUI("ID_BUILDOPTION_INVALIDLOCATION");
  return canPlaceBase;
}

// The result is false in every case, so that a case of the switch can report and return in one
// statement.
static bool RefuseTeleport(const char* reason) {
  FloatingTextManager::SpawnTextUI(reason);
  Dispatcher::Dispatch(ClearSelectionAction());
  return false;
}

bool MenuUtils::ValidateTeleportBase(std::string_view itemId) {
  // This refusal is silent: the player sees no text and the selection stays.
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::WM_MOVE_BASE)) return false;
  const auto context = WorldManager::PrimaryContinentContext();
  // A missing context also gives a null base, so the one check below covers both.
  const auto base = context ? context->GetHomeBaseEntity() : nullptr;
  if (!base) {
    engine::log::Error("can't find homebase");
    return false;
  }
  using WorldShared::MovementUtils;
  // The item decides the kind of destination, so the answer for one item need not hold for
  // another.
  const Teleport result = MovementUtils::CanTeleport(*context, *base, MovementUtils::GetDestinationType(itemId));
  // Each case returns, so the code after the switch runs only for a result that has no case here.
  // A new result needs its own case, or the move is refused with just a log entry.
  switch (result) {
    case Teleport::Success: return CheckBaseDestination(*context, *base);
    case Teleport::ArmyAway: return RefuseTeleport("ID_TELEPORT_ERROR_ARMY_AWAY");
    case Teleport::Combat: return RefuseTeleport("ID_TELEPORT_ERROR_COMBAT");
    case Teleport::RallyWaiting: return RefuseTeleport("ID_TELEPORT_ERROR_RALLY_WAITING");
  }
  engine::log::Error("Unknown teleport base validateResult={}", static_cast<int>(result));
  return false;
}

// Counts types, not pieces: three of one matching item and none of another give 1.
int MenuUtils::NumConsumableTypesWithMethod(std::string_view method) {
  const std::vector<std::string> items = LocalItemUtils::ItemNames();
  return static_cast<int>(std::ranges::count_if(items, [method](const std::string& id) {
    const ConsumableConfigData* config = WorldRulesFacade::Instance().GetConsumableConfigData(id);
    // Ids without a consumable config are skipped, and the null check must stay in front of
    // Contains.
    return config && config->Contains(method) && LocalPlayerUtils::GetInventoryCount(id) > 0;
  }));
}

// ---- Pointing at the HUD

static std::string_view FindButtonName(std::string_view flag) {
  // This name is translated by hand, before the flag is parsed as one of HUDVisibilityFlags.
  if (flag == "ViewBaseOrWorld") return "ViewBase";
  const auto visibilityFlag = engine::ParseEnum<HUDVisibilityFlags>(flag);
  const HUDScreen* found =
      engine::FindIf(HUDScreen::All(), [&](const HUDScreen* it) { return it->flag == visibilityFlag; });
  // An empty name tells MakeButtonSparkle that there is no button to look up.
  return found ? found->name : std::string_view();
}

static HUDCurrencyFlags CurrenciesOf(std::string_view flag) {
  if (flag == "Currency") return HUDCurrencyFlags::All;
  for (const auto& [name, value] : engine::EnumMembers<HUDCurrencyType>()) {
    // Leaves out Count and anything above it, so the flag "Count" gives None and not a bit that
    // belongs to no currency.
    if (name == flag && value < static_cast<int>(HUDCurrencyType::Count)) {
      return FlagOf(static_cast<HUDCurrencyType>(value));
    }
  }
  return HUDCurrencyFlags::None;
}

void MenuUtils::MakeButtonSparkle(std::string_view flag) {
  const SectorHUDButtons* buttons = SectorHUDButtons::Instance();
  const std::string_view name = FindButtonName(flag);
  engine::SceneObject* button = buttons && !name.empty() ? buttons->Button(name) : nullptr;
  const PlayerInfoOverlay* player = flag == "PlayerInfo" ? PlayerInfoOverlay::Instance() : nullptr;
  // For "PlayerInfo" the player's icon takes the place of any button found by name.
  if (player) button = &player->PlayerIconContainer->Owner();
  const HUDCurrencyFlags currencies = CurrenciesOf(flag);
  // Currencies are handled apart from the button, so one flag can start both effects, and a flag
  // that matches neither starts none.
  if (currencies != HUDCurrencyFlags::None) Dispatcher::Dispatch(SparkleHUDCurrencyIcons{currencies});
  if (button) VFXUI_SparkleBlast::Play(*button, "UI/SharedComponents/VFXUI_SparkleBlast2");
}
