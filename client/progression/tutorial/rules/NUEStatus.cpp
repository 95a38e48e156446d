// What modules and quests ask of the player's state, by the keywords of their rows.

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <unordered_map>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderListPopup.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/rallies/RallyStore.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/army/select/TargetInfo.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/data/Dot.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/dailies/StatUtils.h"
#include "client/progression/events/ChallengeManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/progression/unlocks/UnlockPopup.h"
#include "client/region/celebrations/CommanderUnlock.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/LocalGateUtils.h"
#include "client/region/windows/BuildingUpgradePopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "client/sdk/events/StatsManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/logs/LogManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatStore.h"
#include "client/social/chat/Utils.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/RequirementUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/map/SelectionStore.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/core/TypeName.h"

using Hux::Zentro::Hub;

namespace {

// The keyword, and up to two arguments.
class Requirement {
 public:
  Requirement(const NUEData* progress, std::string_view text) : progress(progress), text_(text) {
    for (bool isLast = false; !isLast;) {
      isLast = text.find('|') == std::string_view::npos;
      parts_.push_back(engine::TakeUntil('|', text));
    }
  }

  std::size_t Count() const { return parts_.size() - 1; }  // of arguments
  std::string_view Keyword() const { return parts_.front(); }
  std::string Text(std::size_t i = 1) const {
    if (i < parts_.size()) return std::string(parts_[i]);
    throw std::runtime_error("The tutorial's requirement lacks an argument: " + std::string(text_));
  }
  std::string TextOrNone(std::size_t i) const { return i < parts_.size() ? std::string(parts_[i]) : std::string(); }
  std::int32_t Number(std::size_t i = 1) const {
    if (const auto number = engine::TextToInteger<std::int32_t>(Text(i))) return *number;
    throw std::runtime_error("The tutorial's requirement has no number: " + std::string(text_));
  }

  const NUEData* const progress;

 private:
  std::string_view text_;
  std::vector<std::string_view> parts_;
};

using Test = bool (*)(const Requirement&);

std::shared_ptr<ClientContinentContext> Continent() { return WorldManager::PrimaryContinentContext(); }

std::int32_t Version(const Requirement& asked) { return asked.progress ? NUEUtils::GetNUEVersion(*asked.progress) : 1; }

bool HasAlliance(const Requirement&) { return AllianceUtils::IsInAlliance(); }

bool IsAllianceLeader(const Requirement&) {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto* self = alliance ? AllianceUtils::GetMember(*alliance, LocalPlayerUtils::uid()) : nullptr;
  return self && self->rank == "owner";
}

std::string GateCommander() { return LocalPlayerUtils::HasBase() ? LocalPlayerUtils::GateCommanderId() : ""; }

bool IsGateDefenderAlive(const Requirement&) { return ClientCommanderUtils::GetHealth(GateCommander()) > 0; }

bool HasWoundedCommander(const Requirement&) {
  return std::ranges::any_of(LocalPlayerUtils::GetCommanders(), [](const auto& commander) {
    return ClientCommanderUtils::HasAtleastOneBuildingDestroy(*commander) ||
           ClientCommanderUtils::GetHealth(*commander) <= 0.5f;
  });
}

bool IsFightingAgainst(const Requirement& asked) {
  const auto* combats = Hub::Find<CombatManager>();
  const std::string enemy = asked.Text();
  return combats && std::ranges::any_of(LocalPlayerUtils::GetCommanders(), [&](const auto& commander) {
           if (!combats->IsLocalCommanderInCombat(commander->commanderId)) return false;
           const auto combat = combats->GetCombatByCommanderId(commander->commanderId);
           const auto* opponent = combat ? combat->GetOpponent(LocalPlayerUtils::uid()) : nullptr;
           return opponent && opponent->CommanderId == enemy;
         });
}

bool IsUnlockingClass(const Requirement& asked) {
  const auto* data = WylApp::CinematicManager::Instance().cinematicData.If<CommanderUnlockData>();
  const auto* commander = data ? RulesFacade::Instance().GetCommanderConfig(data->commanderId) : nullptr;
  return commander && commander->classId == asked.Text();
}

bool IsUpgrading(const Requirement& asked) {
  if (asked.Count() == 0) return false;
  const auto buildings = LocalBuildingUtils::GetBuildingsOfType(asked.Text());
  if (buildings.empty() || !buildings.front()->IsUpgrading()) return false;
  return !LocalBuildingUtils::CanFreeRushUpgrade(buildings.front().get()) &&
         buildings.front()->level == asked.Number(2);
}

bool HasAllianceGift(const Requirement&) {
  const auto* log = Hub::Find<LogManager>();
  if (!log) return false;
  const auto& entries = log->Data().logEntries;
  const auto gift = std::ranges::find_if(entries, [](const auto& entry) { return entry->IsRewardEntry(); });
  return gift != entries.end() && (*gift)->CanClaim(Continent().get());
}

// ---- Rallies that gather

enum class Led { ByPlayer, ByOthers };

bool HasRally(Led by) {
  return std::ranges::any_of(RallyStore::Instance().GetState()->PendingRallies, [by](const auto& rally) {
    return rally->leaderEntity && (rally->leaderEntity->uid == LocalPlayerUtils::uid()) == (by == Led::ByPlayer);
  });
}

bool LeadsRally(const Requirement&) { return HasRally(Led::ByPlayer); }

// ---- The map

std::shared_ptr<WorldShared::ObjectData> SelectedObject() {
  const HexPos hex = SelectionStore::Instance().GetState()->SelectedHexPos;
  const auto context = Continent();
  return context && hex != HexPos::Invalid ? context->continent().GetObjectAt(hex) : nullptr;
}

bool IsRallyNode(const WorldShared::ObjectData* object) {
  if (!object || object->type != WorldShared::ObjectType::Harvestable) return false;
  const auto* row = RulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
  return row && row->refreshTime == 0 && row->activity == WorldHarvestableActivity::RallyOnly;
}

bool IsSelected(const Requirement& asked) {
  using WorldShared::EntityFaction;
  using WorldShared::EntityType;
  const HexPos hex = SelectionStore::Instance().GetState()->SelectedHexPos;
  const auto context = Continent();
  if (!context || hex == HexPos::Invalid) return false;
  const std::string kind = asked.Text();
  if (kind == "rallyNode") return IsRallyNode(SelectedObject().get());
  const auto faction = asked.TextOrNone(2) == "Kovant" ? EntityFaction::Kovant : EntityFaction::Tehlani;
  return std::ranges::any_of(context->continent().GetEntitiesAt(hex), [&](const auto& entity) {
    if (kind == "sacredSite") return entity->type == EntityType::SacredSite;
    if (entity->type != EntityType::Base) return false;
    if (kind == "npcBase") return entity->faction == faction && !CombatInstanceData::IsPlayer(entity->uid);
    return kind == "allianceBase" && AllianceUtils::IsInAlliance() && entity->aid == AllianceUtils::LocalAID() &&
           entity->uid != LocalPlayerUtils::uid();
  });
}

// ---- Windows

bool IsOfType(const BuildingData* building, std::string_view type) {
  const BuildingConfig* row = building ? building->Config() : nullptr;
  return row && row->BuildingType == type;
}

// Whether the top popup shows that.
bool Shows(const Hux::WindowInfo& popup, const std::string& what) {
  const auto* init = popup.initData.get();
  if (popup.name == "BuildingUpgradePopup") {
    const auto* data = init ? init->data.If<BuildingUpgradePopup::InitData>() : nullptr;
    return data && IsOfType(data->buildingData.get(), what);
  }
  if (popup.name == "UnlockPopup") return UnlockPopup::Instance() && UnlockPopup::Instance()->unlockId() == what;
  if (what.empty()) return true;
  if (popup.name == "ItemSelectorPopup") {
    const auto* data = init ? init->data.If<ItemSelectorPopup::InitInfo>() : nullptr;
    if (!data || !data->dataProvider) return false;
    const BasicISDP& provider = *data->dataProvider;
    const std::string name = engine::TypeName(typeid(provider));
    return name.substr(name.rfind('.') + 1) == what;
  }
  if (popup.name == "CommanderInfoWindow3") return NUEUtils::ValidateCommanderInfoWindow3(what);
  if (popup.name == "ReactPopup") return popup.IsFrom(what.substr(what.rfind('.') + 1));
  if (popup.name == "ParallelCraftUI2") {
    const auto* building = init ? init->data.If<std::string>() : nullptr;
    const auto base = building && LocalPlayerUtils::HasBase() ? LocalPlayerUtils::HomeBase() : nullptr;
    const auto* bases = base ? Hub::Find<BaseManager>() : nullptr;
    return bases && IsOfType(bases->GetBuildingData(base->baseId, *building).get(), what);
  }
  return true;
}

bool IsWindowOnTop(const Requirement& asked) {
  const auto* windows = Hux::WindowManager::Instance();
  if (!windows) return false;
  if (const auto modal = windows->Peek(QueltWindowLayer::Modal())) return modal->name == asked.Text();
  const auto popup = windows->Peek(QueltWindowLayer::Popup());
  return popup && popup->name == asked.Text() && Shows(*popup, asked.TextOrNone(2));
}

// ---- Others

std::int32_t CompletedNodes() {
  const auto* campaign = Hub::Find<CampaignManager>();
  return campaign ? static_cast<std::int32_t>(campaign->GetCompletedNodes().size()) : 0;
}

bool HasEnoughUnits(const Requirement& asked) {
  if (asked.Count() != 1) throw std::runtime_error("NumUnlockedTroops NUE command needs count");
  const auto least = engine::TextToInteger<std::int32_t>(asked.Text());
  if (!least) throw std::runtime_error("NumUnlockedTroops " + asked.Text() + " not a valid number");
  return std::ssize(LocalPlayerUtils::GetUnitUnlocks()) >= *least;
}

bool IsElsewhere(const Requirement& asked) {
  if (asked.Count() != 1) throw std::runtime_error("NotInGameMode NUE command needs count");
  return NUEStore::Instance().GetState()->gameMode != asked.Text();
}

bool IsDeckFree(const Requirement&) {
  const auto* node = RulesFacade::Instance().rules->CampaignConfig.Find(NUEStore::Instance().GetState()->selectedCID);
  return !node || node->playerLoadout.empty();
}

bool HasAllianceChallenge(const Requirement&) {
  using enum Hux::Zentro::EventsEvent::CompetitionType;
  return std::ranges::any_of(ChallengeManager::GetActiveChallenges(), [](const auto& event) {
    return event->CompType == alliances && event->Type == "challenge";
  });
}

bool HasTarget(const Requirement& asked) {
  const auto target = ArmySelect::ArmySelectStore::Instance().GetState()->targetInfo;
  return target && engine::EnumName(target->type) == asked.Text() && target->obj &&
         target->obj->tier >= asked.Number(2);
}

bool IsShieldDown(const Requirement&) {
  const auto context = Continent();
  const auto home = context ? context->GetHomeBaseEntity() : nullptr;
  return home && !WorldShared::CombatUtils::HasShield(*context, *home);
}

bool CanStartHarvestRally(const Requirement&) {
  return LocalPlayerUtils::GetCommonsLevel() >=
         RulesFacade::Instance().GetUnlockLevelForRallyHarvest(LocalPlayerUtils::Faction());
}

const std::unordered_map<std::string_view, Test>& Tests() {
  using R = const Requirement&;
  static const std::unordered_map<std::string_view, Test> tests{
      {"MaxNUEVersion", [](R r) { return r.Count() > 0 && (r.Number() == 0 || Version(r) <= r.Number()); }},
      {"MinNUEVersion", [](R r) { return r.Count() > 0 && (r.Number() == 0 || Version(r) >= r.Number()); }},
      {"DeadCommander", [](R) { return false; }},
      {"CommanderNotDead", [](R) { return true; }},
      {"GateDefenderDead", [](R r) { return GateCommander().empty() || !IsGateDefenderAlive(r); }},
      {"GateDefenderNotDead", IsGateDefenderAlive},
      {"WoundedCommander", HasWoundedCommander},
      {"CommanderCount", [](R r) { return std::ssize(LocalPlayerUtils::GetCommanders()) <= r.Number(); }},
      {"BuildingLevel",
       [](R r) {
         const auto building = LocalBuildingUtils::GetHighestLevelBuildingOfType(r.Text());
         return building && building->level >= r.Number(2);
       }},
      {"NUEModuleComplete", [](R r) { return r.progress && NUEUtils::IsModuleCompleted(*r.progress, r.Text()); }},
      {"QuestComplete", [](R r) { return QuestUtils::IsQuestCompleted(LocalPlayerUtils::QuestLog(), r.Text()); }},
      {"QuestFulfilled",
       [](R r) {
         const auto& log = LocalPlayerUtils::QuestLog();
         return QuestUtils::IsQuestFulfilled(log, r.Text()) && !QuestUtils::IsQuestCompleted(log, r.Text());
       }},
      {"ActiveQuest", [](R r) { return QuestUtils::IsQuestActive(LocalPlayerUtils::QuestLog(), r.Text()); }},
      {"AchievementComplete",
       [](R r) {
         const auto* stats = Hub::Find<Hux::Zentro::StatsManager>();
         return stats && stats->IsClaimed(r.Text());
       }},
      {"CombatAgainst", IsFightingAgainst},
      {"OpenUI", IsWindowOnTop},
      {"UnlockCommanderType", IsUnlockingClass},
      {"ClaimableDaily", [](R) { return StatUtils::GetNumClaimableDailies(StatUtils::GetDailyObjectives()) > 0; }},
      {"ItemInInventory", [](R r) { return LocalPlayerUtils::GetInventoryCount(r.Text()) > 0; }},
      {"HasResource", [](R r) { return LocalPlayerUtils::GetResourceAmount(r.Text()) > 0; }},
      {"WMSelectionMinObjTier",
       [](R r) {
         const auto object = SelectedObject();
         return object && object->tier >= r.Number();
       }},
      {"WMSelection", IsSelected},
      {"BaseOnFire",
       [](R) {
         return LocalGateUtils::GetTurretState() != LocalGateUtils::TurretState::Pristine ||
                LocalGateUtils::GetVillageState() != LocalGateUtils::VillageState::Pristine;
       }},
      {"BuildingUpgrading", IsUpgrading},
      {"HelpRequest", [](R) { return NUEUtils::HasRequestsOfType("timer_help"); }},
      {"ItemRequest", [](R) { return NUEUtils::HasRequestsOfType("item_help"); }},
      {"AllWindowsClosed", [](R) { return !UIUtils::AreWindowsOpen(); }},
      {"HasAllianceGift", HasAllianceGift},
      {"HelpGuitarPick", [](R) { return NUEUtils::GetBuildingRequestingHelp() != nullptr; }},
      {"OnNUEIsland", [](R) { return !NUEUtils::IsNUEIslandComplete(); }},
      {"NotAllianceLeader", [](R r) { return HasAlliance(r) && !IsAllianceLeader(r); }},
      {"IsAllianceLeader", IsAllianceLeader},
      {"NoAlliance", [](R r) { return !HasAlliance(r); }},
      {"HasAlliance", HasAlliance},
      {"CanJoinAlliance", [](R) { return AllianceUtils::CanJoinAlliance(); }},
      {"CanHarvest", [](R) { return WorldShared::WorldUtils::CanHarvest(LocalPlayerUtils::GetCommonsLevel()); }},
      {"CanStartHarvestRally", CanStartHarvestRally},
      {"RentalSlot1Available", [](R) { return !ClientCommanderUtils::HasActiveRentalSlot1(); }},
      {"ForceRelocated", [](R) { return NUEDataManager::Current() && NUEDataManager::Current()->forceRelocated; }},
      {"Limboed", [](R) { return NUEDataManager::Current() && NUEDataManager::Current()->limboed; }},
      {"MyActiveRally", LeadsRally},
      {"ActiveRally", [](R) { return HasRally(Led::ByOthers); }},
      {"NoActiveRally", [](R) { return RallyStore::Instance().GetState()->PendingRallies.empty(); }},
      {"FreeMarchSlot",
       [](R) {
         const auto context = Continent();
         return context && ClientCommanderUtils::GetNumAvailableArmyEntities(*context) > 0;
       }},
      {"HarvesterAvailable", [](R) { return !NUEUtils::GetPossibleRallyCommanders().empty(); }},
      {"NumUnlockedTroops", HasEnoughUnits},
      {"NotCampaignLockedDeck", IsDeckFree},
      {"NotEnteredCommanderListPopupFromTour",
       [](R) { return !CommanderListPopup::Instance() || !CommanderListPopup::EnteredFromTour; }},
      {"NotInGameMode", IsElsewhere},
      {"OwnPendingRally", LeadsRally},
      {"ChatChannel",
       [](R r) {
         const auto mode = SocialActivity::Store::Instance().GetState()->CurrentMode;
         return mode && mode->CurrentChannelId == r.Text();
       }},
      {"CanRequestItem", [](R) { return SocialActivity::Utils::CanRequestItem(); }},
      {"HasAllianceChallenge", HasAllianceChallenge},
      {"CanUnlock",
       [](R r) {
         const auto* row = RulesFacade::Instance().GetUnlocksConfig(r.Text());
         return row && !LocalPlayerUtils::IsUnlocked(r.Text()) && RequirementUtils::FulfillsRequirementsAndCosts(*row);
       }},
      {"CampaignNodesCompleted", [](R r) { return CompletedNodes() == r.Number(); }},
      {"CampaignCurrencyOver",
       [](R r) { return LocalPlayerUtils::camp() > 0 && LocalPlayerUtils::camp() >= r.Number(); }},
      {"MinCampaignNodesCompleted", [](R r) { return CompletedNodes() >= r.Number(); }},
      {"CommanderUnlocked", [](R r) { return CommanderUtils::IsCommanderUnlocked(r.Text()); }},
      {"NoActiveTours", [](R) { return !TourManager::Instance().HasTour(); }},
      {"ShieldDown", IsShieldDown},
      {"TargetInfoTypeMinLvl", HasTarget},
      {"RecoveryBuildingRequiresAttention",
       [](R) { return ClientCommanderUtils::RecoveryBuildingRequiresAttention(); }},
      {"AvEFeatureEnabled", [](R) { return !FeatureKillManager::IsFeatureDisabled(FeatureKillManager::AVE); }},
  };
  return tests;
}

}  // namespace

bool NUEUtils::HasStatusRequirement(const NUEData* progress, std::string_view requirement) {
  const Requirement asked(progress, requirement);
  const auto test = Tests().find(asked.Keyword());
  return test == Tests().end() || test->second(asked);
}

bool NUEUtils::HasStatusRequirements(const NUEData* progress, const std::vector<std::string>& requirements) {
  return std::ranges::all_of(requirements, [&](const auto& text) { return HasStatusRequirement(progress, text); });
}

bool NUEUtils::HasStatusRequirements(const std::vector<std::string>& requirements) {
  return HasStatusRequirements(NUEDataManager::Current().get(), requirements);
}

std::vector<std::string_view> NUEUtils::StatusKeywords() {
  std::vector<std::string_view> keywords;
  for (const auto& [keyword, test] : Tests()) keywords.push_back(keyword);
  return keywords;
}

bool NUEUtils::HasRequestsOfType(std::string_view category) {
  const auto* invites = Hub::Find<Hux::Zentro::InvitesManager>();
  return invites && std::ranges::any_of(invites->requests(), [&](const auto& request) {
           const Hux::Zentro::Id self = LocalPlayerUtils::uid();
           return request->IsValid() && request->category == category && request->sender != self &&
                  std::ssize(request->acceptedTargets) <
                      Hux::Dot::Integer("data.maxHelps", request->data, request->GetMaxAccepts()) &&
                  std::ranges::count(request->acceptedTargets, self) == 0;
         });
}

std::shared_ptr<BuildingData> NUEUtils::GetBuildingRequestingHelp() {
  if (!LocalPlayerUtils::HasBase()) return nullptr;
  for (const auto& building : LocalPlayerUtils::HomeBase()->buildingData) {
    if (building->IsUpgrading() && LocalBuildingUtils::CanAskForHelp(*building)) return building;
  }
  return nullptr;
}

std::vector<std::shared_ptr<CommanderData>> NUEUtils::GetPossibleRallyCommanders() {
  const auto context = Continent();
  if (!context) return {};
  const bool isKovant = LocalPlayerUtils::IsKovant();
  auto commanders = ClientCommanderUtils::GetAvailableCommandersForAction(*context, isKovant ? "Research" : "Forage");
  if (!commanders.empty()) return commanders;
  return ClientCommanderUtils::GetAvailableCommandersForAction(*context, isKovant ? "Mine" : "Hunt");
}

bool NUEUtils::ValidateCommanderInfoWindow3(std::string_view data) {
  const std::string_view shown = CommanderInfoWindow3::ShownCommander();
  return data == "Unlocked" ? LocalPlayerUtils::GetCommanderById(shown) != nullptr : shown == data;
}
