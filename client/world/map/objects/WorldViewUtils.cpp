/*
 * Answers questions that several map views share: whether something is visible, whose it is, what
 * it is called, which template it uses, how a battle stands and which rewards to list. Nearly all
 * functions compute their result from the passed data, the rule tables and the local player's
 * identity. State that lasts between calls is limited to the visibility flags, a cache of number
 * texts and a reused hex buffer, none of which is locked. The battle functions share one path:
 * FindBattle looks up the battle and its phases, and FindCurrentPhase turns the elapsed time into
 * a text id and a countdown.
 */
#include "client/world/map/objects/WorldViewUtils.h"

#include <algorithm>
#include <bitset>
#include <limits>
#include <stdexcept>
#include <unordered_map>

#include "client/combat/session/CombatManager.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexType.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/LootUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/AllianceUtils.h"
#include "client/social/bookmarks/BookmarkOptionsView.h"
#include "client/ui/kit/UIHelper.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/objects/ColorLookup.h"
#include "engine/core/Find.h"
#include "engine/core/Format.h"
#include "engine/core/RecordReader.h"
#include "toolkit/core/Panel.h"
#include "toolkit/text/Label.h"
#include "toolkit/text/Markup.h"

namespace {

using WorldShared::CombatUtils, WorldShared::EntityUtils, WorldShared::LootUtils, WorldShared::MovementUtils,
    WorldShared::RallyUtils;

// One bit for each entity type, shared by all views. Bits 0 to 30 start as visible and bit 31 as
// hidden.
std::bitset<32> entityVisibilityFlags(0x7FFFFFFF);

bool IsTehlani(WorldShared::EntityFaction faction) { return faction == WorldShared::EntityFaction::Tehlani; }
// NPC factions come as strings with names of their own, so they cannot be compared with
// EntityFaction.
bool IsNPCTehlani(std::string_view npcFaction) { return npcFaction == "RTehlani"; }

// The current phase of a battle, and its remaining time. The text is empty once all phases are over.
struct CurrentCombatPhase {
  // Refers to string literals, so it may be passed on after this struct is gone.
  std::string_view text;
  std::int32_t remainingSeconds = 0;
};
// Each phase includes its first second and excludes its end, so a running phase has at least 1
// second left. With 30 s of preview, 180 s of combat and 60 s of overtime, the limits are 30, 210
// and 270: at 29 the battle starts in 1, at 30 it ends in 180, at 210 overtime has 60 left, and at
// 270 the text is empty.
CurrentCombatPhase FindCurrentPhase(const CombatStateConfig& phases, std::int32_t elapsed) {
  const std::int32_t fightStart = phases.PreviewSeconds;
  const std::int32_t overtimeStart = fightStart + phases.CombatDurationSeconds();
  const std::int32_t end = overtimeStart + phases.OvertimeSeconds;
  if (elapsed < fightStart) return {"ID_UI_BATTLE_DETAILS_STATUS_STARTS_IN", fightStart - elapsed};
  if (elapsed < overtimeStart) return {"ID_UI_BATTLE_DETAILS_STATUS_ENDS_IN", overtimeStart - elapsed};
  if (elapsed < end) return {"ID_UI_BATTLE_DETAILS_STATUS_OVERTIME", end - elapsed};
  return {};
}

// Returns the phases of a battle, and how long it has lasted. Null if the battle is not known yet, or if its row is
// missing.
const CombatStateConfig* FindBattle(std::string_view combatId, std::int32_t& elapsedSeconds) {
  auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  // An empty id is never passed to the manager. For other ids the call requests a fetch, so an
  // unknown battle can be found by a later call.
  const auto combat = combats && !combatId.empty() ? combats->GetCombat(combatId, /*fetch=*/true) : nullptr;
  if (!combat) return nullptr;
  // Written only once the battle is found; before that, the caller's value stays as it was.
  elapsedSeconds = CombatManager::GetElapsedSeconds(*combat);
  return WorldRulesFacade::Instance().worldRules->CombatStateConfig.Find(combat->CombatStateConfigId);
}

}  // namespace

// ---- Visibility

void WorldViewUtils::SetEntityTypeVisible(EntityType type, bool visible) {
  // The remainder keeps the index within the 32 bits, as set and test throw beyond them. Two types
  // whose values differ by 32 would share a flag. IsEntityTypeVisible has to map types in the same
  // way.
  entityVisibilityFlags.set(static_cast<std::size_t>(type) % 32, visible);
}

bool WorldViewUtils::IsEntityTypeVisible(EntityType type) {
  return entityVisibilityFlags.test(static_cast<std::size_t>(type) % 32);
}

bool WorldViewUtils::IsVisible(const ContinentContext& context, const EntityData& entity) {
  // These are shown no matter who owns the hex. The ownership test below decides only for entities
  // that rest and are neither bases nor sites.
  if (entity.type == EntityType::Base || EntityUtils::IsSite(entity) || MovementUtils::IsMoving(entity)) return true;
  return context.continent().IsHexOwner(entity);
}

bool WorldViewUtils::IsTopperVisible(const ClientContinentContext& context, HexPos hex) {
  using WorldShared::eHexType;
  const auto type = static_cast<eHexType>(context.continent().GetHexTypeMap().GetAt(hex.q, hex.r));
  // Relies on the jungle types being consecutive in eHexType, from Jungle_S to Jungle_L. A type
  // placed between them would count as jungle, and its topper would show only where the hex is
  // open.
  const bool isJungle = type >= eHexType::Jungle_S && type <= eHexType::Jungle_L;
  return !isJungle || context.caches().openHexMap.IsOpen(hex);
}

// ---- Ownership and colors

bool WorldViewUtils::IsAlly(std::int64_t allianceId) {
  // An id of 0 means no alliance. Without the first test, players without an alliance would count
  // as allies of a local player who has none either.
  return allianceId != 0 && allianceId == AllianceUtils::LocalAID();
}

engine::Color WorldViewUtils::GetColorForEntity(const EntityData& entity) {
  const ColorLookup& colors = ColorLookup::Instance();
  // Comes before the alliance test, because the player's own entities may carry the player's
  // alliance id and would otherwise get the ally color.
  if (entity.uid == LocalPlayerUtils::uid()) return colors.HPlayerColour;
  return IsAlly(entity.aid) ? colors.HAllyColour : colors.HEnemyColour;
}

engine::Color WorldViewUtils::GetColorForUID(std::int64_t uid) {
  const ColorLookup& colors = ColorLookup::Instance();
  if (uid == LocalPlayerUtils::uid()) return colors.HPlayerColour;
  // With only a user id at hand, membership has to be looked up instead of comparing alliance ids
  // as above.
  return AllianceUtils::IsAlly(uid) ? colors.HAllyColour : colors.HEnemyColour;
}

engine::Color WorldViewUtils::GetEntityColorUI(const ClientContinentContext& context, const EntityData& entity) {
  // Uses the fixed interface colors from the header rather than ColorLookup, and asks the context
  // whether the entity is the player's own.
  if (context.IsLocalEntity(entity)) return kEntityGreen;
  return IsAlly(entity.aid) ? kEntityBlue : kEntityRed;
}

engine::Color WorldViewUtils::GetEntityColorUI(const ClientContinentContext& context, std::string_view eid,
                                               std::int64_t allianceId) {
  if (context.IsLocalEntity(eid)) return kEntityGreen;
  return IsAlly(allianceId) ? kEntityBlue : kEntityRed;
}

WorldViewUtils::EntityColor WorldViewUtils::GetEntityColor(const ClientContinentContext& context, std::string_view eid,
                                                           std::int64_t allianceId) {
  // Makes the same decision in the same order as GetEntityColorUI, so the two should change
  // together. Unknown is never returned here.
  if (context.IsLocalEntity(eid)) return EntityColor::Local;
  return IsAlly(allianceId) ? EntityColor::Ally : EntityColor::Enemy;
}

// ---- Names

std::string WorldViewUtils::GetDisplayName(std::string_view playerName, std::string_view allianceTag) {
  return allianceTag.empty() ? std::string(playerName) : fmt::format("[{}] {}", allianceTag, playerName);
}

std::string WorldViewUtils::GetDisplayName(const EntityData& entity) {
  return GetDisplayName(entity.playerName, entity.allianceTag);
}

// Removes the color tags that players may have put into their names.
static std::string DisplayNameWithoutColors(const WorldShared::EntityData& entity) {
  // Color tags inside the name would compete with the ownership color that the callers apply to
  // the whole text.
  return WorldViewUtils::GetDisplayName(toolkit::StripTags(entity.playerName), entity.allianceTag);
}

std::string WorldViewUtils::GetColoredDisplayName(const EntityData& entity) {
  return UIHelper::FormatWithColor(GetColorForEntity(entity), DisplayNameWithoutColors(entity));
}

std::string WorldViewUtils::GetControlPointName(const ContinentContext& context, EntityData& controlPoint) {
  // The site itself is named by its row, its control points by their direction. A missing row or
  // an empty name gives the text for a closed site.
  if (controlPoint.type == EntityType::SacredSite) {
    const SSConfig* site = WorldRulesFacade::Instance().GetSSConfig(controlPoint.configId);
    return Hux::Localizer::GetString(site && !site->name.empty() ? site->name : "ID_SS_NAME_CLOSED");
  }
  // The index becomes part of the text id: 2 looks up "ID_CP_DIRECTION_2", and the result replaces
  // "dir" in the general name. Each index in use therefore needs its own text.
  const std::int32_t direction = WorldShared::EntityAttributeUtils::GetValueAsInt(
      context, controlPoint, WorldShared::EntityAttribute::SACRED_SITE_CP_INDEX);
  return Hux::Localizer::Substitute("ID_CP_NAME", "dir",
                                    Hux::Localizer::GetString("ID_CP_DIRECTION_" + std::to_string(direction)));
}

void WorldViewUtils::SetupNameAndIcon(ReactiveViewLayer::ViewElement& overlay, const EntityData& entity) {
  using ReactiveViewLayer::ViewContext;
  overlay.Add(ViewContext::Bind("Name", ViewContext::GOP().SetLabelText(GetColoredDisplayName(entity))));
  // Bound even without an alliance, so that the icon in the template is switched off. The badge
  // itself is added only for a real alliance.
  const auto icon = overlay.Add(ViewContext::Bind("AllianceIcon", ViewContext::GOP().SetActive(entity.aid != 0)));
  if (entity.aid != 0) icon->Add(AllianceBadgeView::Element({.badgeId = entity.allianceBadge}));
}

void WorldViewUtils::SetupName(toolkit::Label& label, std::string_view displayName, Color color, bool visible) {
  label.SetEnabled(visible);
  label.SetText(displayName);
  label.SetColor(color);
}

void WorldViewUtils::SetupName(toolkit::Label& label, const EntityData& entity, bool visible) {
  SetupName(label, DisplayNameWithoutColors(entity), GetColorForEntity(entity), visible);
}

void WorldViewUtils::SetupIcon(toolkit::Widget& icon, const EntityData& entity, bool visible) {
  const bool isShown = visible && entity.aid != 0;
  icon.Owner().SetActive(isShown);
  // Removes the badge as well as hiding the icon, so that an icon reused for another entity does
  // not keep the previous badge.
  if (!isShown) return AllianceUtils::RemoveAllianceBadge(icon);
  AllianceUtils::AddOrUpdateAllianceBadge(entity.allianceBadge, icon);
}

void WorldViewUtils::SetupNameAndIcon(const ClientContinentContext& context, const EntityData& entity,
                                      toolkit::Label* label, toolkit::Widget* icon, bool ignoreVisibility) {
  // Label and icon are each optional and share one visibility. With ignoreVisibility, the name
  // also shows for a resting army that does not own its hex.
  const bool isVisible = ignoreVisibility || IsVisible(context, entity);
  if (label) SetupName(*label, entity, isVisible);
  if (icon) SetupIcon(*icon, entity, isVisible);
}

std::string WorldViewUtils::GetHarvestableTitle(std::string_view flavorName, std::int32_t tier, std::int32_t quantity) {
  // Tests -1 first, since it would otherwise count as small. Quantities of 6 or more are large, 3
  // to 5 medium and the rest small, including 0. A quantity of 5 at tier 4 gives the name, then
  // "T4" and the medium text.
  const std::string_view size = quantity == -1  ? "ID_UI_HARVEST_QUANTITY_UNLIMITED"
                                : quantity >= 6 ? "ID_UI_HARVEST_QUANTITY_LARGE"
                                : quantity >= 3 ? "ID_UI_HARVEST_QUANTITY_MEDIUM"
                                                : "ID_UI_HARVEST_QUANTITY_SMALL";
  return engine::Format("{0} - T{1} ({2})", flavorName, tier, Hux::Localizer::GetString(size));
}

const std::string& WorldViewUtils::GetNumberString(std::int32_t number) {
  static std::unordered_map<std::int32_t, std::string> texts;
  // References into an unordered_map survive the insertion of other entries, and nothing is
  // erased, so callers may keep the result. A new entry starts out empty, which no number's text
  // ever is, so emptiness marks it as not yet filled.
  std::string& text = texts[number];
  if (text.empty()) text = std::to_string(number);
  return text;
}

void WorldViewUtils::SetNumber(engine::SceneObject* sign, std::int32_t number) {
  // Finds the label on inactive signs too, so the number can be set before the sign is shown.
  auto* label = sign ? sign->GetInChildren<toolkit::Label>(engine::Inactive::Included) : nullptr;
  if (!label) return;
  label->SetText(GetNumberString(number));
  // Panels of signs redraw only on request.
  if (auto* panel = label->Owner().GetInParents<toolkit::Panel>()) panel->updateOnce = true;
}

// ---- Model templates

std::string WorldViewUtils::GetBasePrefabPath(const ContinentContext& context, EntityData& base) {
  // NPC bases have one fixed template per faction, whereas the template of a player's base depends
  // on its commons level.
  return CombatUtils::IsNPCBase(base) ? GetNPCBasePrefabPath(base) : GetPlayerBasePrefabPath(context, base);
}

std::string WorldViewUtils::GetPlayerBasePrefabPath(const ContinentContext& context, EntityData& base) {
  // Each faction other than Kovant gets the Tehlani template. The same holds for NPC bases below.
  return base.faction == EntityFaction::Kovant ? GetKovantPlayerBasePrefabPath(context, base)
                                               : GetTehlaniPlayerBasePrefabPath(context, base);
}

std::string WorldViewUtils::GetTehlaniPlayerBasePrefabPath(const ContinentContext& context, EntityData& base) {
  return RulesFacade::Instance().GetWMBasePrefabTehlani(EntityUtils::GetCommonsLevel(context, base));
}

std::string WorldViewUtils::GetKovantPlayerBasePrefabPath(const ContinentContext& context, EntityData& base) {
  return RulesFacade::Instance().GetWMBasePrefabKovant(EntityUtils::GetCommonsLevel(context, base));
}

std::string WorldViewUtils::GetNPCBasePrefabPath(const EntityData& base) {
  return std::string(base.faction == EntityFaction::Kovant ? kNPCKovantBasePrefab : kNPCTehlaniBasePrefab);
}

std::string WorldViewUtils::GetHarvestablePrefabPath(const WorldHarvestableConfig& config) {
  // Chosen by the local player's faction, so two players can see different models for the same
  // harvestable.
  const auto* model = config.factionData.Find(LocalPlayerUtils::Faction());
  return model ? model->prefab : "";
}

std::string WorldViewUtils::GetHarvestablePrefabPath(std::string_view harvestableId) {
  const auto* config = WorldRulesFacade::Instance().GetWorldHarvestableConfig(harvestableId);
  std::string path = config ? GetHarvestablePrefabPath(*config) : "";
  // Covers both an unknown id and a known one without a template for the player's faction. Callers
  // that can do without a model use the overload that takes the config, which returns an empty
  // path instead.
  if (path.empty()) {
    throw engine::RecordError("No WM prefab found for harvestable id= " + std::string(harvestableId));
  }
  return path;
}

std::string WorldViewUtils::GetHarvestBuildingPrefab(EntityFaction faction) {
  // Here Kovant is the fallback, unlike for bases: each faction other than Tehlani gets the Kovant
  // tent. The rally tent and the NPC crate are chosen in the same way.
  return IsTehlani(faction) ? "pce_tl_cmdTent_01_pre" : "pce_kovant_cmdTent_01_pre";
}

std::string WorldViewUtils::GetHarvestRallyPrefab(EntityFaction faction) {
  return IsTehlani(faction) ? "pce_tl_cmdTent_Rally_01_pre" : "pce_kovant_cmdTent_Rally_01_pre";
}

std::string WorldViewUtils::GetNPCLootCratePrefab(std::string_view npcFaction) {
  return IsNPCTehlani(npcFaction) ? "pce_tehlani_npc_crate_01_pre" : "crt_kovant_walker_crate_01_pre";
}

engine::Vector3 WorldViewUtils::GetNPCModelOffset(std::string_view npcFaction) {
  return IsNPCTehlani(npcFaction) ? Vector3(5.5f, 0, 0.12f) : Vector3(3.8f, 0, 0.3f);
}

// ---- Objects on hexes

void WorldViewUtils::ShareBookmark(HexPos hex, const std::string& name) { BookmarkOptionsView::Open(name, hex); }

bool WorldViewUtils::IsObjectAdjacent(const ContinentContext& context, HexPos hex) {
  // Kept between calls to reuse its memory, and cleared so that hexes from the previous call
  // cannot count. This needs calls from a single thread.
  static std::vector<HexPos> ring;
  ring.clear();
  WorldShared::HexUtils::GetRing(hex, 1, ring);
  return std::ranges::any_of(ring, [&](HexPos each) { return context.continent().GetObjectAt(each) != nullptr; });
}

std::int32_t WorldViewUtils::GetObjectSizeAt(const ContinentContext& context, HexPos hex) {
  // An object on the hex takes precedence over an owner. Without an object, an army gives 0,
  // another owner 1, and a free hex -1.
  if (const auto object = context.continent().GetObjectAt(hex)) return object->radius;
  const auto owner = context.continent().GetOwnerAt(hex);
  if (!owner) return -1;
  return owner->type == EntityType::Army ? 0 : 1;
}

// ---- Battles

std::string_view WorldViewUtils::GetCombatStatus(std::string_view combatId) {
  std::int32_t elapsed = 0;
  const CombatStateConfig* phases = FindBattle(combatId, elapsed);
  // "ID_PENDING" stands for a battle that is not known or has no row. A battle whose phases are
  // all over gives an empty text instead, so callers can tell the two apart.
  return phases ? GetCombatStatus(*phases, elapsed) : "ID_PENDING";
}

std::string_view WorldViewUtils::GetCombatStatus(const CombatStateConfig& phases, std::int32_t elapsedSeconds) {
  return FindCurrentPhase(phases, elapsedSeconds).text;
}

std::string WorldViewUtils::GetCombatTimerText(std::string_view combatId) {
  std::int32_t elapsed = 0;
  const CombatStateConfig* phases = FindBattle(combatId, elapsed);
  // Unlike the status, the timer is empty in both cases: for an unknown battle and for one that is
  // over.
  return phases ? GetCombatTimerText(*phases, elapsed) : "";
}

std::string WorldViewUtils::GetCombatTimerText(const CombatStateConfig& phases, std::int32_t elapsedSeconds) {
  const CurrentCombatPhase phase = FindCurrentPhase(phases, elapsedSeconds);
  return phase.text.empty() ? "" : TimeUtils::CombatFormatSeconds(phase.remainingSeconds);
}

std::shared_ptr<WorldShared::EntityData> WorldViewUtils::GetOpponentForDisplay(const ClientContinentContext& context,
                                                                               EntityData& entity) {
  if (!context.IsInCombat(entity)) return nullptr;
  // An entity without a group is matched directly. For a group, the search yields the opposing
  // group, which is then looked up by its eid to get a shared pointer; that may be null as well.
  if (!RallyUtils::HasGroup(entity)) return CombatUtils::FindOpponent(context, entity);
  const EntityData* group = RallyUtils::FindOpponentGroup(context, entity);
  return group ? context.continent().TryGetEntity(group->eid) : nullptr;
}

// ---- Rewards

WorldViewUtils::Rewards WorldViewUtils::CalcOutpostRewards(const EntityData* entity) {
  if (!entity) return {};
  const auto& shownByFaction = BalanceDataFacade::Instance().Section(&BalanceData::client_config).NPCBaseDisplayRewards;
  const std::string* shownText = shownByFaction.Find(LocalPlayerUtils::Faction());
  // This list only filters which kinds of reward appear. A faction without an entry gets an empty
  // filter, and thus no rewards at all.
  const Rewards shownRewards = shownText ? RedeemerObject::FromRedeemerString(*shownText) : Rewards();
  const std::int32_t stepsDone = RallyUtils::CountDone(*entity);
  Rewards rewards;
  for (const WorldShared::RewardData& step : entity->rewardData) {
    // Skips steps that are already reached. With 2 done and steps that require 1, 2 and 3, only
    // the rewards of the third remain.
    if (stepsDone >= step.requirement) continue;
    std::ranges::copy_if(step.lootRewards, std::back_inserter(rewards), [&](const RedeemerObject& reward) {
      // Compares the data field alone, so the quantities in the display list have no effect; the
      // quantities shown are those of the step.
      return engine::Contains(shownRewards, reward.data, &RedeemerObject::data);
    });
  }
  return RedeemerObject::Flatten(rewards);
}

WorldViewUtils::Rewards WorldViewUtils::GetStealableResourcesForDisplay(const Rewards* stealable) {
  if (!stealable) return {};
  Rewards loot = LootUtils::CalcStolenLootRedeemsForBase(*stealable, std::numeric_limits<std::int64_t>::max(),
                                                         /*isPlayer=*/true);
  // Stable, so goods of equal rank keep the order in which they were calculated. The ranks depend
  // on the data ids, so the sort comes before the swap to the player's faction.
  std::ranges::stable_sort(loot, [](const auto& a, const auto& b) { return CompareStealableGoods(a, b) < 0; });
  return RedeemerUtil::FactionSwapRedeemerObjects(loot, "");
}

int WorldViewUtils::CompareStealableGoods(const RedeemerObject& a, const RedeemerObject& b) {
  // Subtracts in reverse so that higher ranks come first: "sc" against "base_wood" gives 2 - 3 =
  // -1, which puts "sc" in front. The ranks run from 0 to 3, so the difference cannot overflow.
  return GetStealableGoodSortIndex(b) - GetStealableGoodSortIndex(a);
}

int WorldViewUtils::GetStealableGoodSortIndex(const RedeemerObject& good) {
  if (good.data == "sc") return 3;
  // The two ids share a rank, so neither is preferred over the other.
  if (good.data == "base_wood" || good.data == "base_kovant_a") return 2;
  return good.data == "pvp" || good.data == "cpvp" ? 1 : 0;
}

int WorldViewUtils::GetBonusLootDisplayCount(const EntityData& army,
                                             const std::vector<const RedeemerObject*>& bonusLoot) {
  // The first tier unlocks no bonus, and each further tier unlocks one more entry from the front
  // of the list.
  const int unlockedCount = WorldShared::HarvestUtils::MaxHarvestTierForCommander(army) - 1;
  const auto end = bonusLoot.begin() + std::min<std::ptrdiff_t>(unlockedCount, std::ssize(bonusLoot));
  // Null entries take up a tier but are not displayed. At tier 4 with five entries, the first
  // three are unlocked; if one of them is null, the result is 2.
  return static_cast<int>(end - bonusLoot.begin() - std::count(bonusLoot.begin(), end, nullptr));
}
