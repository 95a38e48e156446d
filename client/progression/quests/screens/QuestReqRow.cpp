/*
 * Renders one quest requirement and links it to its goal. Initialize stores the requirement,
 * attaches a hint to the icon and calls Refresh, which picks a handler by quest type. The handler
 * compares the needed number with the quest's counter or with what the player owns now, writes the
 * texts through InitDetails and chooses a picture. Many handlers finish with
 * UpdateCheckMarkAndFind, which decides whether a swipe on the hint still leads to the goal. A
 * later Refresh repeats the rendering but doesn't attach the hint again.
 */
#include "client/progression/quests/screens/QuestReqRow.h"

#include <algorithm>
#include <map>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/core/runtime/BugsnagNox.h"
#include "client/core/text/Localizer.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/progression/CampaignRules.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/ItemHintOverlay.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Find.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"

REGISTER_CLASS(QuestReqRow, engine::Component);

using engine::ToLower;

// ---- Setup

// Returns null for ids that have nothing to display.
static const DisplayableGood* FindGood(std::string_view id) {
  // The index is asked first because callers also pass quest types and words such as "ANY", for
  // which a missing good is normal.
  const RulesFacade& rules = RulesFacade::Instance();
  return rules.rulesIndexer->displayableGoods.contains(id) ? rules.GetDisplayableGoodById(id, {}) : nullptr;
}

// Removes the first occurrence of `part`, wherever it stands, or returns the text unchanged if
// there is none. Case matters.
static std::string Without(std::string text, std::string_view part) {
  const std::size_t position = text.find(part);
  return position == std::string::npos ? text : text.erase(position, part.size());
}

static bool IsStealing(std::string_view type) {
  return type == QuestUtils::TYPE_PVP_HARVEST || type == QuestUtils::TYPE_NPC_RESOURCE_FIGHT;
}

// Returns the good in an item such as "pvp_wood" or "kovant_pve_sc".
static std::string StolenGood(std::string item) {
  // "kovant_pve_sc" loses "kovant_" and then "pve_", which leaves "sc", and "pvp_wood" becomes
  // "wood". The markers are cut before ToLower runs, so they must already be in lower case in the
  // item.
  item = Without(std::move(item), "pvp_");
  const char* side = engine::ContainsText(item, "tehlani_") ? "tehlani_" : "kovant_";
  return ToLower(Without(Without(std::move(item), side), "pve_"));
}

// Accepts a building type or a class, and tries the type first. The player's own buildings come
// before the config rows, because ShowBuilding takes the Level of the result as the level reached.
// If nothing matches, a fixed row stands in, but callers still check for null.
const BuildingConfig* QuestReqRow::getBuildingConfig(std::string_view id) const {
  if (const auto building = LocalBuildingUtils::GetHighestLevelBuildingOfType(id)) return building->Config();
  if (const auto building = LocalBuildingUtils::GetHighestLevelBuildingOfClass(id)) return building->Config();
  const auto& rows = RulesFacade::Instance().GetBuildingConfigForFactions(LocalPlayerUtils::Faction());
  const auto isOfType = [id](const BuildingConfig* row) { return row->BuildingType == id; };
  const auto isOfClass = [id](const BuildingConfig* row) { return row->BuildingClass == id; };
  const BuildingConfig* config = engine::FindIf(rows, isOfType);
  if (!config) config = engine::FindIf(rows, isOfClass);
  return config ? config : RulesFacade::Instance().GetBuildingConfig("tl_harvesterWood_00", /*allowInvalid=*/true);
}

std::string QuestReqRow::GetCampaignIcon() { return BySide("icn_tl_buildCampaign_01", "icn_kovant_buildCampaign_01"); }

void QuestReqRow::Initialize(const std::string& newItemId, std::int32_t newItemCount, const std::string& newType,
                             int newReqIndex, std::int32_t newCountHave, const ::QuestData& qData,
                             const std::string& newOverrideItemIcon) {
  itemId = newItemId;
  itemCount = newItemCount;
  type = newType;
  reqIndex = newReqIndex;
  countHave = newCountHave;
  overrideItemIcon = newOverrideItemIcon;
  AttachHint();
  if (itemHintOverlay) itemHintOverlay->SetHandleFind(false);
  QuestData = qData;
  // Blanks the row before it is rendered. ShowAchievement writes no text if it finds no progress,
  // and the texts of an earlier requirement would otherwise remain.
  InitDetails({}, 0, 0, {});
  Refresh();
}

// ---- Hints on the icon

void QuestReqRow::AddHint(const DisplayableGood* good) {
  // A null good leaves itemHintOverlay untouched, and AttachHint tests that field to see whether
  // it needs the fallback.
  if (good)
    itemHintOverlay = &ItemHintOverlay::Add(*icon, *good, /*requiredAmount=*/0, /*useTooltip=*/false, overrideItemIcon);
}
void QuestReqRow::AddHint(const BuildingConfig* building) {
  if (building) itemHintOverlay = &ItemHintOverlay::Add(*icon, *building);
}

void QuestReqRow::AttachHint() {
  const RulesFacade& rules = RulesFacade::Instance();
  if (type == QuestUtils::TYPE_BUILDING_LEVEL || type == QuestUtils::TYPE_BUILDING_COUNT) {
    AddHint(getBuildingConfig(itemId));
  } else if (type == QuestUtils::TYPE_BUILDING_TYPE_UPGRADE) {
    AddHint(LocalBuildingUtils::GetBuildingConfigByClass(itemId));
  } else if (type == QuestUtils::TYPE_TRADE) {
    AddHint(getBuildingConfig("order"));
  } else if (IsStealing(type)) {
    AddHint(FindGood(StolenGood(itemId)));
  } else if (type == QuestUtils::TYPE_UNIT_LEVEL) {
    AddHint(FindGood(itemId));
  } else {
    // A type that is itself a displayable resource goes before the item. For a "Collect" row on
    // "Wood", "collect" is tried first, and "wood" is used if there is no such resource.
    const std::string byType = ToLower(type);
    AddHint(FindGood(rules.rules->DisplayableResources.Find(byType) ? byType : ToLower(itemId)));
  }
  const bool isCampaign = type == QuestUtils::TYPE_CAMPAIGN_NODE;
  if (!itemHintOverlay) {  // nothing to explain, as for "ANY": a tap leads to the goal immediately
    itemHintOverlay = &ItemHintOverlay::Add(*icon, std::string_view(), /*useTooltip=*/false);
    itemHintOverlay->OnClickOverride = {this, &QuestReqRow::OnTapUnknown};
  }
  // These overrides come last so that they replace OnTapUnknown if the block above has set it.
  // That block also ensures that there is an overlay to set them on.
  if (isCampaign) itemHintOverlay->OnClickOverride = {this, &QuestReqRow::onClickCampaign};
  if (type == QuestUtils::TYPE_REQUEST_ITEM)
    itemHintOverlay->OnClickOverride = {this, &QuestReqRow::OnClickRequestItem};
}

void QuestReqRow::onClickCampaign() {
  const CampaignConfig* node = RulesFacade::Instance().rules->CampaignConfig.Find(itemId);
  if (!node) return;
  ItemModal::Open({.data = node,
                   .cb = {this, &QuestReqRow::OnHintSwipe},
                   .iconOverride = GetCampaignIcon(),
                   .requiredAmount = -1,
                   .handleFind = true});
}

// ---- Appearance

void QuestReqRow::SetIconImage(const std::string& path) { icon->SetBaseTexturePath(path); }

void QuestReqRow::ShowIconOf(const DisplayableGood* good) {
  if (good) SetIconImage(good->IconPath(LocalPlayerUtils::Faction()));
}
void QuestReqRow::ShowIconOf(const BuildingConfig* building) {
  if (building) SetIconImage(PlayerFaction::IconTexturePathForCurrentFaction(std::string_view(building->spriteName)));
}
// The override is the id of a good, not a texture path, so it goes through the same lookup. If no
// good is found, the icon keeps its current picture.
void QuestReqRow::ShowIconOrOverride(std::string_view goodId) {
  ShowIconOf(FindGood(overrideItemIcon.empty() ? goodId : std::string_view(overrideItemIcon)));
}

void QuestReqRow::SetIconSize(IconSize size) {
  constexpr int kNormal = 96, kLarge = 128;
  // m_iconSize starts as Normal, so the icon keeps its template's dimensions until another size is
  // asked for.
  if (!engine::SetIfChanged(m_iconSize, size)) return;
  const int side = size == IconSize::Large ? kLarge : kNormal;
  icon->SetDimensions(side, side);
}

void QuestReqRow::ShowCheckMark(bool isShown) {
  if (checkMark) checkMark->Owner().SetActive(isShown);
}

void QuestReqRow::EnableFind(bool canFind) {
  if (!itemHintOverlay) return;
  itemHintOverlay->OnSwipe = canFind ? Hux::Action<const engine::Value&>(this, &QuestReqRow::OnHintSwipe) : nullptr;
}

// A caption that reads "Kills" and the text "5" give "Kills: 5". An empty id gives the text alone,
// without a colon.
static std::string WithCaption(std::string_view captionId, std::string_view text = {}) {
  const std::string caption = captionId.empty() ? "" : Hux::Localizer::GetString(captionId) + ": ";
  return caption + std::string(text);
}

// Lays out the row in one of three ways. A label is shown at the bottom after the type's caption,
// and the counts are hidden. Without a label, the counts appear if either number is above zero: 50
// of 60 gives a red "50" before "/60", and 60 of 60 turns both green. With neither, `typeStr`
// stands alone at the bottom, and if it is empty too, the icon becomes large.
void QuestReqRow::InitDetails(std::string_view typeStr, std::int32_t have, std::int32_t need, std::string_view lbl) {
  const std::string_view caption = QuestUtils::QuestFindLocDict(type);
  const bool hasCounts = lbl.empty() && (need > 0 || have > 0);
  countAligner->Owner().SetActive(hasCounts);
  questFindLabel->SetText(hasCounts ? WithCaption(caption) : "");
  if (lbl.empty()) questTypeLabel->SetText({});
  SetIconSize(lbl.empty() && !hasCounts && typeStr.empty() ? IconSize::Large : IconSize::Normal);
  if (!hasCounts) return bottomLabel->SetText(lbl.empty() ? std::string(typeStr) : WithCaption(caption, lbl));
  const bool isEnough = have >= need;
  questFindAmount->SetText(std::to_string(have));
  questFindAmount->SetColor(isEnough ? StyleGuide::green() : StyleGuide::red());
  questFindTotal->SetText(fmt::format("/{}", need));
  questFindTotal->SetColor(isEnough ? StyleGuide::green() : engine::Color(1));
  bottomLabel->SetText({});
}

// Records the result, which OnTapUnknown and IsFulfilled read, and allows the swipe while the
// requirement is open. The check mark is hidden either way, so a handler that wants it must show
// it after this call, as ShowCraft does.
void QuestReqRow::UpdateCheckMarkAndFind(bool isMet) {
  isFulfilled = isMet;
  ShowCheckMark(false);
  EnableFind(!isMet);
}

// ---- Rendering by quest type

void QuestReqRow::Refresh() {
  using Row = QuestReqRow;
  // Built once and shared by all rows. The keys are views, so they must refer to text that
  // outlives the map, such as literals. A type that isn't listed gets ShowNothing.
  static const std::map<std::string_view, void (QuestReqRow::*)()> handlers = {
      {"Harvest", &Row::ShowGoods},
      {"RegionHarvest", &Row::ShowGoods},
      {QuestUtils::TYPE_COLLECT, &Row::ShowGoods},
      {QuestUtils::TYPE_FIND, &Row::ShowGoods},
      {QuestUtils::TYPE_START_CRAFT, &Row::ShowCraft},
      {QuestUtils::TYPE_KILL, &Row::ShowKills},
      {QuestUtils::TYPE_BUILDING_LEVEL, &Row::ShowBuilding},
      {QuestUtils::TYPE_BUILDING_COUNT, &Row::ShowBuildingCount},
      {QuestUtils::TYPE_BUILDING_TYPE_UPGRADE, &Row::ShowBuildingLevels},
      {QuestUtils::TYPE_UNIT_LEVEL, &Row::ShowUnit},
      {QuestUtils::TYPE_TRADE, &Row::ShowTrades},
      {QuestUtils::TYPE_PURCHASE_FROM_STORE, &Row::ShowPurchase},
      {QuestUtils::TYPE_UNLOCK_MARCH_SLOT, &Row::ShowMarches},
      {QuestUtils::TYPE_WM_HARVEST, &Row::ShowActivity},
      {QuestUtils::TYPE_NPC_RESOURCE_FIGHT, &Row::ShowActivity},
      {QuestUtils::TYPE_PVP_HARVEST, &Row::ShowActivity},
      {QuestUtils::TYPE_START_RALLY, &Row::ShowActivity},
      {QuestUtils::TYPE_COMMANDER_CLASS, &Row::ShowActivity},
      {QuestUtils::TYPE_COMMANDER_CLASS_LEVEL, &Row::ShowActivity},
      {QuestUtils::TYPE_COMMANDER_LEVEL, &Row::ShowCommander},
      {QuestUtils::TYPE_COMMANDER_SKILL_LEVEL, &Row::ShowTalent},
      {QuestUtils::TYPE_OTA_PROGRESS, &Row::ShowAchievement},
      {QuestUtils::TYPE_CAMPAIGN_NODE, &Row::ShowCampaign},
      {QuestUtils::TYPE_REQUEST_ITEM, &Row::ShowKills}};
  BugsnagNox::LeaveBreadcrumb("QuestRowRefresh", {{"type", type}, {"itemId", itemId}});
  const auto* handler = engine::FindByKey(handlers, type);
  (this->*(handler ? *handler : &Row::ShowNothing))();
  // Comes after the handler, because new count texts may have other widths.
  countAligner->Reposition();
}

// With both counts at 0, InitDetails shows the type itself, so an unknown type "Whistle" reads
// "Whistle".
void QuestReqRow::ShowNothing() {
  ShowCheckMark(false);
  EnableFind(false);
  ShowCounts(0, 0);
}

// Counts the player's items and ignores countHave: with 50 wood owned and 60 needed, the row reads
// "50/60" and stays open. An unknown good counts as 0.
void QuestReqRow::ShowGoods() {
  const DisplayableGood* good = FindGood(itemId);
  const std::int32_t have = good ? LocalItemUtils::GetItemCount(good->GetId()) : 0;
  ShowCounts(have, itemCount);
  ShowIconOf(good);
  UpdateCheckMarkAndFind(have >= itemCount);
}

void QuestReqRow::ShowCraft() {
  ShowCounts(countHave, itemCount);
  const DisplayableGood* good = FindGood(itemId);
  ShowIconOf(good);
  UpdateCheckMarkAndFind(countHave >= itemCount);
  // Must follow UpdateCheckMarkAndFind, which sets isFulfilled and hides the mark.
  if (!good) ShowCheckMark(isFulfilled);
}

void QuestReqRow::ShowKills() {
  ShowCounts(countHave, itemCount);
  ShowIconOrOverride(ToLower(type));
  UpdateCheckMarkAndFind(countHave >= itemCount);
}

void QuestReqRow::ShowBuilding() {
  const BuildingConfig* building = getBuildingConfig(itemId);
  const std::int32_t have = building ? building->Level : 0;
  ShowCounts(have, itemCount);
  ShowIconOf(building);
  UpdateCheckMarkAndFind(have >= itemCount);
}

void QuestReqRow::ShowBuildingCount() {
  // The numbers on the row come from the quest's counter, but this count of buildings owned now
  // decides whether the requirement is met. ShowBuildingLevels, ShowUnit, ShowCommander and
  // ShowTalent split the two in the same way.
  const auto owned = static_cast<std::int32_t>(LocalBuildingUtils::GetBuildingsOfClass(itemId).size());
  ShowCounts(countHave, itemCount);
  ShowIconOf(getBuildingConfig(itemId));
  UpdateCheckMarkAndFind(owned >= itemCount);
}

void QuestReqRow::ShowBuildingLevels() {
  ShowCounts(countHave, itemCount);
  ShowIconOf(LocalBuildingUtils::GetBuildingConfigByClass(itemId));
  // Set after ShowCounts, because InitDetails clears this label.
  questTypeLabel->SetText("ID_UPGRADE");
  UpdateCheckMarkAndFind(QuestUtils::GetSumLevelsOfBuildingClass(itemId) >= itemCount);
}

void QuestReqRow::ShowUnit() {
  ShowCounts(countHave, itemCount);
  if (itemId == QuestUtils::UNIT_ANY) {
    SetIconImage("ui_01_icn_stat_troop_01");
  } else {
    ShowIconOf(FindGood(itemId));
  }
  // itemCount is the level that a unit must have, not a number of units.
  UpdateCheckMarkAndFind(LocalUnitUtils::HasUnitOfLevel(itemId, itemCount));
}

void QuestReqRow::ShowTrades() {
  ShowCounts(countHave, itemCount);
  ShowCheckMark(countHave >= itemCount);
  EnableFind(true);
  ShowIconOf(getBuildingConfig("order"));
}

void QuestReqRow::ShowPurchase() {
  ShowCheckMark(false);
  ShowCounts(0, 0);
  SetIconImage("Bundles/UITextures/HARDCODED");
}

void QuestReqRow::ShowMarches() {
  ShowCheckMark(false);
  EnableFind(true);
  // Shows a single step: if itemCount is 2, two unlocked marches give "0/1" and three give "1/1".
  ShowCounts(ClientCommanderUtils::GetNumUnlockedMarches() - itemCount, 1);
  ShowIconOrOverride(ToLower(type));
}

// Caps the shown count at the need, so 12 of 10 reads "10/10". The swipe stays enabled and
// isFulfilled isn't updated, so the row still leads to the activity at full count.
void QuestReqRow::ShowActivity() {
  ShowCheckMark(false);
  EnableFind(true);
  ShowCounts(std::min(countHave, itemCount), itemCount);
  const std::string_view label = QuestUtils::QuestFindLocDict(itemId);
  // Replaces the type's caption, which ShowCounts has just written, if the item has a caption of
  // its own.
  if (!label.empty()) questFindLabel->SetText(WithCaption(label));
  const bool isClass = type == QuestUtils::TYPE_COMMANDER_CLASS || type == QuestUtils::TYPE_COMMANDER_CLASS_LEVEL;
  const auto* commanderClass = isClass ? RulesFacade::Instance().GetCommanderClassConfig(itemId) : nullptr;
  if (commanderClass && overrideItemIcon.empty()) return SetIconImage(commanderClass->icon);
  ShowIconOrOverride(IsStealing(type) ? StolenGood(itemId) : ToLower(itemId));
}

void QuestReqRow::ShowCommander() {
  const bool isAny = itemId == QuestUtils::QUEST_ANY;
  // Finding no commander counts as not met. itemCount is the level to reach.
  const auto highest = isAny ? CommanderUtils::GetHighestLevelCommander() : CommanderUtils::GetCommanderData(itemId);
  ShowCounts(countHave, itemCount);
  const CommanderConfig* config = isAny ? nullptr : WorldRulesFacade::Instance().GetCommanderConfig(itemId);
  if (config) SetIconImage(PlayerFaction::IconTexturePathForFaction(config->faction, config->spriteName));
  UpdateCheckMarkAndFind(highest && highest->level >= itemCount);
}

void QuestReqRow::ShowTalent() {
  ShowCounts(countHave, itemCount);
  if (const auto* talent = ClientCommanderUtils::GetTalentConfig(itemId, itemCount)) {
    SetIconImage(talent->iconPath());
  }
  UpdateCheckMarkAndFind(CommanderUtils::HasCommanderSkillAtLevel(itemId, itemCount));
}

void QuestReqRow::ShowAchievement() {
  bool isMet = false;
  // The first requirement with both progress and a config decides, and the rest are ignored. If
  // there is none, the row counts as not met.
  for (const auto& [subAid, unused] : QuestData.requirements) {
    const auto progress = AchievementUtils::GetAchievementProgress(subAid);
    const AchievementConfig* goal = RulesFacade::Instance().GetAchievementConfig(subAid);
    if (!progress || !goal) continue;
    const auto points = static_cast<std::int32_t>(progress->Points);
    InitDetails(type, points, goal->threshold, Hux::Localizer::GetString("ID_CHALLENGE_MILESTONE"));
    isMet = points >= goal->threshold;
    break;
  }
  UpdateCheckMarkAndFind(isMet);
  if (overrideItemIcon.empty()) ShowIconOf(FindGood("otaprogress"));
}

void QuestReqRow::ShowCampaign() {
  ShowCounts(countHave, itemCount);
  SetIconImage(GetCampaignIcon());
  UpdateCheckMarkAndFind(countHave >= itemCount);
}
