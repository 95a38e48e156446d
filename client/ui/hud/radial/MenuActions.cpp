/*
 * Carries out what the player taps on the map and in the town: entries of the radial menu,
 * details, sharing a hex, battles, quest givers and locked objects. MenuStore::ListenToMap
 * connects the handlers to the dispatcher and to changes of the selection. Handlers that concern a
 * position on the map build a MenuTap, which captures the continent's context, the selection and
 * the position at that moment, and they stop if there is no context. A tapped entry is either
 * explained, if it is disabled, or passed to the MenuAction found by its name.
 */
#include "client/combat/hud/CombatUIWindow.h"
#include "client/combat/reports/details/BattleActions.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/modes/ave/AvEMode.h"
#include "client/progression/campaign/CampaignActions.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/events/EventCenterPopup.h"
#include "client/progression/quests/region/QuestGiverActions.h"
#include "client/progression/quests/screens/QuestingUI.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/progression/unlocks/UnlockPopup.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/RegionActions.h"
#include "client/region/relocation/BaseMoveStore.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/TutorialRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/WorldUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/commands/CampaignCommands.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/bookmarks/BookmarkUtils.h"
#include "client/social/chat/ChatStore.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/data/WorldManager.h"
#include "client/world/details/WorldDetailsPopup.h"
#include "client/world/map/MenuAction.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/SelectionStore.h"

using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityType;
using WorldShared::ObjectType;

// The position is read from the selection, so the class must keep declaring `selection` before
// `pos`: members are initialised in the order of their declaration. The context may be null, and
// callers have to check it.
MenuTap::MenuTap(MenuItemData item)
    : item(std::move(item)),
      context(WorldManager::PrimaryContinentContext()),
      selection(SelectionStore::Instance().GetState()),
      pos(selection->SelectedHexPos) {}

void MenuTap::ClearSelection() { Dispatcher::Dispatch(ClearSelectionAction()); }

namespace {

void ShowNotice(const std::string& text) { FloatingTextManager::SpawnTextUI(text); }
bool IsBlocked(GameElement element) { return FeatureBlockerManager::Instance().IsElementDisabled(element); }

// ---- Disabled entries

void ShowRequiredLevel(const char* text, int level) { ShowNotice(Hux::Localizer::Substitute(text, "lvl", level)); }

// The level limits are read at the time of the tap and put into the text, so a message names the
// limit that applies now. Reasons without a case of their own, such as FeatureKilled, end in the
// default.
void ShowDisabledReason(MenuItemData::DisableType reason) {
  using Reason = MenuItemData::DisableType;
  const GlobalValues::Info& limits = BalanceDataFacade::Instance().global_values();
  switch (reason) {
    case Reason::SoftMaintenace:
      return GenericModal::OpenSingle({}, "ID_MAINTENANCE_ATTACKS_DISABLED", "ID_OK", {},
                                      GenericModal::StyleColor::Primary);
    case Reason::AdvancedRelocate:
      return ShowRequiredLevel("ID_RADIAL_BUTTON_LOCKED", limits.AdvancedRelocateMinCommonsLv);
    case Reason::RandomRelocate: return ShowRequiredLevel("ID_RADIAL_BUTTON_LOCKED", limits.RelocateRandomMinCommonsLv);
    case Reason::Encamp: return ShowRequiredLevel("ID_RADIAL_BUTTON_LOCKED", limits.EncampMinCommonsLv);
    case Reason::DefenderTooLow: return ShowRequiredLevel("ID_RADIAL_BUTTON_LOCKED_DEFENDER_LOW", limits.MinLvToBeAtkd);
    case Reason::AttackerTooLow: return ShowRequiredLevel("ID_RADIAL_BUTTON_LOCKED_ATTACKER_LOW", limits.MinLvToAtk);
    case Reason::Shield: return ShowNotice("ID_RADIAL_BUTTON_LOCKED_SHIELD");
    case Reason::CanAttackFailure: return ShowNotice("ID_RADIAL_BUTTON_LOCKED_CAN_NOT_ATTACK");
    case Reason::DefeatedBase: return ShowNotice("ID_RADIAL_BUTTON_LOCKED_DEFEATED_BASE");
    case Reason::Safe: return ShowNotice("ID_RADIAL_BUTTON_LOCKED_SAFE_RESOURCE");
    default: return FeatureKillManager::DisabledUI();
  }
}

void OnMenuItemTapped(const MenuItemTapped& action) {
  if (IsBlocked(GameElement::RADIAL_TAP) || WylGameplay::AvEMode::Ready) return;
  // This comes before the lookup of the action, so a disabled entry gets its explanation even if
  // no action is known by its name.
  if (!action.data.enabled) return ShowDisabledReason(action.data.disableType);
  const auto* menuAction = MenuAction::Find(action.name);
  // An entry whose name has no action is ignored without a message.
  if (!menuAction) return;
  const MenuTap tap(action.data);
  // Actions run only with a context, so they can rely on tap.context.
  if (tap.context) menuAction->run(tap);
}

// ---- Other taps

void OnShowSelectionDetails(const ShowSelectionDetails&) {
  // There is no tapped entry here. An empty one is passed because only the context, the selection
  // and the position are needed.
  const MenuTap tap{MenuItemData()};
  if (IsBlocked(GameElement::WM_NODE_DETAILS) || !tap.context) return;
  const auto object = tap.selection->IsHexSelected() ? tap.Object() : nullptr;
  // An attackable object goes before the owner of the same hex, and is opened by its object id
  // instead of an entity id.
  if (object && object->type == ObjectType::Attackable) {
    return WorldDetailsPopup::Open(WorldDetailsPopup::Mode::NPC, object->oid);
  }
  // With a hex selected, the popup is about the hex's owner. Otherwise the selected entity is
  // looked up by its id, and nothing opens if the continent doesn't have it.
  const auto entity = tap.selection->IsHexSelected()
                          ? tap.Owner()
                          : tap.context->continent().TryGetEntity(tap.selection->SelectedEntityID);
  if (entity) WorldDetailsPopup::Open(entity->type, entity->eid);
}

// Takes the name from the commander for an attackable object, and from the harvestable's row for
// any other type. A row that the rules don't have gives an empty name, not an error.
std::string NameOf(const WorldShared::ObjectData& object) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  if (object.type == ObjectType::Attackable) {
    const auto* commander = rules.GetCommanderConfig(object.commanderId);
    return commander ? commander->FlavorName() : "";
  }
  const auto* harvest = rules.worldRules->WorldHarvestables.Find(object.configId);
  return harvest ? harvest->FlavorName() : "";
}

// Returns the alliance's tag and the owner's name. The name of a computer-controlled owner is a text id.
std::string LabelOf(const WorldShared::EntityData& entity) {
  // The brackets appear only with a tag: tag "ABC" and name "Owl" give "[ABC]Owl", and without a
  // tag the result is "Owl".
  const std::string tag = entity.allianceTag.empty() ? "" : "[" + entity.allianceTag + "]";
  const bool belongsToPlayer = CombatInstanceData::IsPlayer(entity.uid);
  return tag + (belongsToPlayer ? entity.playerName : CombatViewUtils::GetPlayerName(entity.playerName));
}

// Posts a position, and the name of what is there, in the alliance chat.
void OnShareHex(const ShareHex& action) {
  const MenuTap tap{MenuItemData()};
  if (IsBlocked(GameElement::SHARE_HEX) || !tap.context) return;
  // A name that comes with the action is sent as it is, and the type then stays empty. Otherwise
  // both are taken from the map, where an entity goes before an object. On an empty hex both stay
  // empty, and the position is still shared.
  std::string type, name = action.name;
  if (name.empty()) {
    const auto entity = WorldShared::WorldUtils::GetPrioritizedEntityAtHex(*tap.context, action.hexPos);
    const auto object = entity ? nullptr : tap.context->continent().GetObjectAt(action.hexPos);
    if (entity) {
      type = engine::EnumName(entity->type);
      name = LabelOf(*entity);
    } else if (object) {
      type = engine::EnumName(object->type);
      name = NameOf(*object);
    }
  }
  // Without a current mode there is nothing to select, but the hex is shared all the same.
  if (const auto mode = SocialActivity::Store::Instance().GetState()->CurrentMode) {
    Dispatcher::Dispatch(SocialActivity::SelectMiniChatModeAction{mode->ID});
  }
  Hux::Zentro::Hub::Find<WorldManager>()->AllianceShareHex(LocalPlayerUtils::cid(), action.hexPos, type, name, [] {
    BookmarkUtils::ShowMessageLater("ID_CHAT_SHARED_COORDS");
  });
}

// Joining and watching differ only in `isObserver`. The id is captured by value, because the
// reference would dangle if the lambda ran after the action is gone.
void EnterBattle(const std::string& combatId, bool isObserver) {
  // The list of rallies can also be opened during a battle of the campaign.
  CombatUIWindow::ConfirmLeaving([combatId, isObserver] {
    auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
    // The manager is looked up when the lambda runs, not when it is made. If there is none by
    // then, nothing happens.
    if (combats) combats->JoinCombat(combatId, isObserver, WorldViewUtils::GetLookAtPositionHash());
  });
}
void OnJoinCombat(const JoinCombat& action) { EnterBattle(action.combatId, /*isObserver=*/false); }
void OnWatchCombat(const WatchCombat& action) { EnterBattle(action.combatId, /*isObserver=*/true); }

// Opens the event center, or the window that unlocks it. `giverId` is the giver that the player has tapped, if any.
void OpenChallenges(std::string_view giverId) {
  if (IsBlocked(GameElement::CHALLENGES)) return;
  const std::string_view unlockId = BySide("challenges", "challengesKovant");
  const bool isUnlocked = LocalPlayerUtils::IsUnlocked(unlockId);
  // OnChallengeGiverClicked passes an empty giver, so this sound is played only for taps that come
  // through OnQuestGiverTapped.
  if (!giverId.empty()) WylGameplay::AudioManager::Play(isUnlocked ? "ui_generic_click" : "ui_generic_locked");
  if (isUnlocked) {
    EventCenterPopup::Open();
  } else {
    UnlockPopup::Open(unlockId, {}, nullptr, giverId);
  }
}
void OnChallengeGiverClicked(const ChallengeGiverClicked&) { OpenChallenges({}); }

// As in EnterBattle, the step that leaves the current screen goes through ConfirmLeaving, here
// with the home as the destination.
void OnShowCampaignCombatMenu(const ShowCampaignCombatMenu&) {
  CombatUIWindow::ConfirmLeaving([] { CampaignManager::OpenCampaign(); }, CombatUIWindow::Destination::Home);
}

// Whether the tutorial wants the player to tap another quest giver first.
bool IsLookingForAnother(const std::string& giverId) {
  const NUEStore& tutorial = NUEStore::Instance();
  // The current step is read only while the tutorial's state is valid. Without a step no giver is
  // preferred, and all taps go through.
  const NUEStepsConfig* step = tutorial.GetState()->NUEIsValid() ? tutorial.CurrentStep() : nullptr;
  // Only a step that waits for a window and is anchored to a giver counts. If its anchorObj is
  // "A", a tap on "B" gives true and is dropped by the caller, while a tap on "A" gives false.
  return step && step->continueType == "WindowOpened" && step->anchorObjType == "giver" && step->anchorObj != giverId;
}

// Whether a tap in the town collects the rewards of the campaign. New players have to open the campaign instead, so
// that they see where the rewards come from.
bool IsCollectedInTown(CampaignManager& campaign) {
  const auto& chapters = BalanceDataFacade::Instance().global_values().CampaignChapterCompleteForPickCollect;
  const std::string* firstChapter = chapters.Find(LocalPlayerUtils::Faction());
  // If no chapter is configured for the player's faction, CanCollect alone decides. Otherwise that
  // chapter must be finished too.
  return campaign.CanCollect() && (!firstChapter || campaign.IsChapterFinished(*firstChapter));
}

// Collects the daily tokens of the campaign. They fly like a harvest, because the town's HUD has no counter for them.
bool CollectInTown(const CampaignManager& campaign) {
  // The amount is read before the command, because a later read could already reflect that
  // everything has been collected.
  const std::int32_t amount = campaign.GetAvailableCollectAmount();
  // If the command isn't accepted, nothing flies and no action is sent. The caller then opens the
  // campaign instead, so the tap still has an effect.
  if (!ZindleManager::TryCommand(std::make_shared<Zindle::Campaign::CollectAll>())) return false;
  RegionViewUtils::SpawnDoobers("camp", amount, DooberManager::LastTappedWorldUiPos, /*scaleMultiplier=*/1);
  Dispatcher::Dispatch(CampaignCollectAll{});
  return true;
}

// Also called for taps on bubbles above other objects in the town, which have no quest.
void OnQuestGiverTapped(const QuestGiverTapped& action) {
  // During such a tutorial step the tap is dropped before anything else, whether it is for a
  // quest, the campaign or the challenges.
  if (IsLookingForAnother(action.giverId)) return;
  // The quest id decides first, then the start of the giver's id. With an empty quest id,
  // "Campaign1" leads to the campaign, and "Tent" to the challenges.
  if (!action.questId.empty()) {
    // This block covers only taps that carry a quest. OpenChallenges checks an element of its own.
    if (IsBlocked(GameElement::QUESTS)) return;
    QuestingUI::HandleQuestSelection(action.questId, action.giverId);
  } else if (action.giverId.starts_with("Campaign")) {
    auto* campaign = CampaignManager::Instance();
    // The order matters: the command is sent only if there is a campaign and collecting in the
    // town is allowed. A successful collection ends the tap, so the campaign opens only if nothing
    // was collected.
    if (campaign && IsCollectedInTown(*campaign) && CollectInTown(*campaign)) return;
    Dispatcher::Dispatch(CampaignClicked{{.RegionObject = {}, .fromMode = "Region"}});
  } else {
    OpenChallenges(action.giverId);
  }
}

// On the map, leads the player to the locked object in the town. In the town, the object itself opens its window.
void OnUnlockObjectTapped(const UnlockObjectTapped& action) {
  const auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance();
  if (IsBlocked(GameElement::UNLOCKABLE) || !tracker || !tracker->AtWorld()) return;
  // Without an id there is no building to look for, and an object that is unlocked by now needs no
  // guidance.
  if (action.unlockId.empty() || LocalPlayerUtils::IsUnlocked(action.unlockId)) return;
  HomeMapController::RegionFindRegionBuilding(action.unlockId);
}

// If the player selects the home of an alliance, tells them what is still missing to claim it.
void OnSelectionChanged() {
  const MenuTap tap{MenuItemData()};
  // This runs on each change of the selection, including one that clears it. While the base is
  // being moved, the notices would only get in the way of choosing a position.
  if (!tap.context || !tap.selection->IsHexSelected() || BaseMoveStore::Instance().GetState()->IsMovingBase()) return;
  const auto owner = tap.Owner();
  if (!owner || owner->type != EntityType::AllianceHome) return;
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!alliance) return ShowNotice("ID_ALLIANCE_HOME_JOIN_FIRST");
  const AllianceConfig* config = AllianceUtils::GetAllianceConfig(*alliance);
  // An alliance whose config allows 0 homes must level up first. Without a config the limit is
  // unknown, so nothing is shown.
  if (config && config->numElderspires == 0) ShowNotice("ID_ALLIANCE_HOME_LEVEL_FIRST");
}

}  // namespace

// The handlers above are local to this file, so a new one has no effect until it is registered
// here.
void MenuStore::ListenToMap() {
  Dispatcher::RegisterHandler<MenuItemTapped>(this, &OnMenuItemTapped);
  Dispatcher::RegisterHandler<ShowSelectionDetails>(this, &OnShowSelectionDetails);
  Dispatcher::RegisterHandler<ShareHex>(this, &OnShareHex);
  Dispatcher::RegisterHandler<ChallengeGiverClicked>(this, &OnChallengeGiverClicked);
  Dispatcher::RegisterHandler<ShowCampaignCombatMenu>(this, &OnShowCampaignCombatMenu);
  Dispatcher::RegisterHandler<QuestGiverTapped>(this, &OnQuestGiverTapped);
  Dispatcher::RegisterHandler<UnlockObjectTapped>(this, &OnUnlockObjectTapped);
  Dispatcher::RegisterHandler<JoinCombat>(this, &OnJoinCombat);
  Dispatcher::RegisterHandler<WatchCombat>(this, &OnWatchCombat);
  // The selection is a store and not an action, so it is followed through onChanged. The handler
  // gets no arguments and reads the new state itself.
  SelectionStore::Instance().onChanged += &OnSelectionChanged;
}
