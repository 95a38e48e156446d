/*
 * Builds the parts of the commander choice: the row of slots, the featured troops with the
 * commander's level bonus, and the modal list for changing a commander. The slot view holds no
 * selection of its own; it draws what its properties say and reports clicks through their
 * callbacks. Its change button opens the modal with a copy of the candidates and hands it the
 * owner's callback, so a confirmed commander goes straight to the owner. The troops view is fed by
 * its static TroopsFor, which merges unit ids with buffs before anything is drawn.
 */
#include "client/modes-extra/ave/screens/AvECommanderSelectView.h"

#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/select/CommanderSelectViews.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEFeaturedTroopsModalView.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"

using ArmySelect::CommanderInfo;
using ReactiveViewLayer::ElementPtr;

// ---- Slots

std::string AvECommanderSelectView::NameOf(const std::string& commanderId) {
  // An empty id means an empty slot, so the lookup is skipped and the name stays blank; an unknown
  // id gives a blank name too.
  const auto* commander = commanderId.empty() ? nullptr : WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  return commander ? commander->FlavorName() : "";
}

std::string AvECommanderSelectView::DescriptionOf(const std::string& commanderId, const AvE::InstanceData* instance) {
  const auto commander = CommanderUtils::GetCommanderData(commanderId);
  // Both callers may pass an id without commander data, and the modal may have no instance; the
  // text is then empty.
  if (!commander || !instance) return {};
  return Hux::Localizer::Substitute("ID_AVE_SELECTED_COMMANDERS_DESCRIPTION", "troopCount",
                                    AvEUtils::GetBuffFeatureTroopCount(*commander, instance->aveConfigId));
}

std::string AvECommanderSelectView::IdAt(int slot) const {
  // A negative slot turns into a huge unsigned number here, so the single size test below covers
  // both ends.
  const auto index = static_cast<std::size_t>(slot);
  return index < props->selectedCommanderIds.size() ? props->selectedCommanderIds[index] : "";
}

ElementPtr AvECommanderSelectView::Render() {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const auto* difficulty = AvEUtils::GetDifficultyConfig(props->instanceData->aveConfigId);
  const std::string commanderId = IdAt(props->selectedSlotIndex);
  auto root = GetComponentRoot();
  auto panel = root->Add(Prefab("AvECommanderSelectPanel", "UI/SharedComponents/AvE/AvECommanderSelectPanel"));
  auto grid = panel->Add(Bind("GridContainer"))
                  ->Add(Element<ReactiveViewLayer::GridViewComponent>(
                      "GridViewComponent", {.maxPerLine = config.CommanderSelectSlotCount,
                                            .elementWidth = config.CommanderSelectSlotWidth}));
  // All configured slots are drawn, even those the difficulty does not open. With 5 slots and
  // maxCommanders 3, empty slots 3 and 4 show a lock. Without a difficulty the limit is 0 and
  // every empty slot is locked.
  for (int slot = 0; slot < config.CommanderSelectSlotCount; ++slot) {
    grid->Add(RenderSlot(slot, difficulty ? difficulty->maxCommanders : 0));
  }
  panel->Add(Bind("CommanderName", GOP().SetLabelText(NameOf(commanderId))));
  panel->Add(Bind("CommanderDescription", GOP().SetLabelText(DescriptionOf(commanderId, props->instanceData.get()))));
  panel->Add(Bind("ChangeButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized("ChangeButton",
                                                 {.label1 = "ID_AVE_COMMANDER_SELECT_CHANGE_BUTTON",
                                                  .color = CTAButton::StyleColor::Secondary,
                                                  .onClick = {this, &AvECommanderSelectView::OnChangeClicked}}));
  return root;
}

ElementPtr AvECommanderSelectView::RenderSlot(int slot, int openSlots) const {
  const std::string id = IdAt(slot);
  const CommanderInfo* info = engine::Find(props->commanders, id, &CommanderInfo::commanderId);
  CommanderIconProperties icon;
  icon.style = CommanderIconProperties::Style::Square;
  // A filled slot is tested first, so a commander that is already placed is shown even if the slot
  // lies beyond the limit.
  if (!id.empty() && info) {
    icon.commanderInfo = *info;
    icon.showLevel = true;
    icon.isSelected = slot == props->selectedSlotIndex;
  } else if (slot >= openSlots) {
    icon.isLocked = true;
    icon.onLockPressed = [] { FloatingTextManager::SpawnTextUI("ID_AVE_COMMANDER_SELECT_SLOT_LOCKED"); };
  }
  // The callback and the slot number are captured by value, so the handler does not depend on this
  // view or on the loop variable of Render.
  icon.onPressed = [select = props->onSlotSelected, slot](const std::string&) {
    if (select) select(slot);
  };
  return Element<CommanderIconView>(std::to_string(slot), std::move(icon));
}

// Opens the list of commanders. Commanders in other slots cannot be chosen.
void AvECommanderSelectView::OnChangeClicked() {
  const std::string current = IdAt(props->selectedSlotIndex);
  // Works on a copy, because the availability changed below applies only to this one opening of
  // the list.
  std::vector<CommanderInfo> commanders = props->commanders;
  for (CommanderInfo& info : commanders) {
    // The current commander stays available so that it can be confirmed again. With A, B and C
    // placed and B's slot selected, A and C are blocked and B is not.
    const bool isTaken = engine::Contains(props->selectedCommanderIds, info.commanderId);
    if (isTaken && info.commanderId != current) info.isAvailable = false;
  }
  AvECommanderListModalView::Open(std::move(commanders), current, props->onCommanderSelected);
}

// ---- Featured units

std::vector<FeaturedTroopData> AvECommanderSelectFeaturedTroopsView::TroopsFor(const AvE::InstanceData& instance,
                                                                               const std::string& commanderId) {
  std::vector<FeaturedTroopData> troops;
  const auto* difficulty = AvEUtils::GetDifficultyConfig(instance.aveConfigId);
  // Without a difficulty there are no featured units, and so nothing a buff could apply to.
  if (!difficulty) return troops;
  for (std::string& id : AvEUtils::GetFeaturedUnitsForLocalPlayer(*difficulty)) troops.push_back({std::move(id), 0});
  // The troops start with a bonus of 0, which stays if the commander has no data or does not buff
  // them.
  if (const auto commander = CommanderUtils::GetCommanderData(commanderId)) {
    ArmySelect::TargetInfo target;
    target.type = ArmySelect::TargetType::AvE;
    for (const auto& [filter, levels] : ArmySelectUtils::GetLevelBuffs(*commander, target)) {
      const UnitConfig* unit = ArmySelectUtils::GetSpecificUnitFromFilter(filter);
      // A filter that does not resolve to one specific unit cannot be matched to a card and is
      // skipped.
      if (!unit) continue;
      // Buffs for units that are not featured find no entry here and are dropped.
      FeaturedTroopData* troop = engine::Find(troops, unit->id, &FeaturedTroopData::unitId);
      if (troop) troop->commanderBuffAmount = levels;
    }
  }
  // Highest level first, by the unit's own level without the bonus, so another commander changes
  // the numbers but not the order. Units of equal level keep their order from the featured list:
  // levels 3, 7, 7 become 7, 7, 3.
  std::ranges::stable_sort(troops, std::ranges::greater(),
                           [](const FeaturedTroopData& troop) { return LocalUnitUtils::GetUnitLevel(troop.unitId); });
  return troops;
}

ElementPtr AvECommanderSelectFeaturedTroopsView::Render() {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  auto root = GetComponentRoot();
  auto panel = root->Add(
      Prefab("AvECommanderSelectStatsPanel", "UI/SharedComponents/AvE/AvECommanderSelectFeaturedTroopsPanel"));
  std::vector<UnitIconProperties> units;
  for (const FeaturedTroopData& troop : props->featuredTroops) {
    const std::int32_t level = LocalUnitUtils::GetUnitLevel(troop.unitId);
    UnitIconProperties& unit = units.emplace_back();
    unit.unitId = troop.unitId;
    // The card shows the sum: a unit of level 12 with a bonus of 2 appears as 14.
    unit.level = level + troop.commanderBuffAmount;
    // Tests the level without the bonus. A unit at level 0 with a bonus of 2 is still shown as
    // unavailable and without a number.
    unit.showLevel = unit.isAvailable = level > 0;
    unit.isBuffed = unit.showGlow = troop.commanderBuffAmount > 0;
  }
  AvETroopGrid{config.CommanderSelectFeaturedTroopsCardSize, config.CommanderSelectFeaturedTroopsPerRow,
               config.CommanderSelectFeaturedTroopsMinRows}
      .AddTo(*panel->Add(Bind("GridContainer")), std::move(units));
  return root;
}

// ---- Commander list

void AvECommanderListModalView::Open(std::vector<CommanderInfo> commanders, const std::string& initialSelectionId,
                                     const Hux::Action<const std::string&>& onCommanderConfirmed) {
  Properties props;
  props.commanders = std::move(commanders);
  props.initialSelectionId = initialSelectionId;
  props.onCommanderConfirmed = onCommanderConfirmed;
  ReactModal::Open<AvECommanderListModalView>("ID_AVE_COMMANDER_LIST_MODAL_TITLE", "",
                                              "UI/SharedComponents/AvE/AvECommanderListModalWidget", std::move(props));
}

ElementPtr AvECommanderListModalView::Render() {
  auto root = GetComponentRoot();
  root->Add(Bind("CommanderName", GOP().SetLabelText(AvECommanderSelectView::NameOf(selectCommanderId))));
  root->Add(Bind("CommanderDescription", GOP().SetLabelText(AvECommanderSelectView::DescriptionOf(
                                             selectCommanderId, ave->InstanceData.get()))));
  CommanderSelectGridProperties list;
  list.commanders = props->commanders;
  // Exactly one commander is marked at a time; pressing another one replaces it and renders the
  // list again.
  list.selectedCommanderIds = {selectCommanderId};
  list.showLevels = true;
  list.onCommanderPressed = {this, &AvECommanderListModalView::OnCommanderPressed};
  root->Add(Bind("ListContainer"))->Add(Element<CommanderSelectGridView>("GridView", std::move(list)));
  root->Add(Bind("ConfirmButtonContainer"))
      ->Add(CTAButtonView::OneLineContainerSized(
          "ChangeButton", {.label1 = "ID_AVE_COMMANDER_LIST_CONFIRM_BUTTON",
                           .style = IsConfirmEnabled() ? CTAButton::Style::Active : CTAButton::Style::Disabled,
                           .onClick = {this, &AvECommanderListModalView::OnConfirm}}));
  return root;
}

// Only moves the mark. Unavailable commanders can be marked too, so their name and description can
// be read; the owner hears nothing before OnConfirm.
void AvECommanderListModalView::OnCommanderPressed(const std::string& id) {
  selectCommanderId = id;
  MarkDirty();
}

bool AvECommanderListModalView::IsConfirmEnabled() const {
  // An id that is not among the candidates counts as not confirmable, just like an unavailable
  // one.
  const CommanderInfo* info = engine::Find(props->commanders, selectCommanderId, &CommanderInfo::commanderId);
  return info && info->isAvailable;
}

// Picks the message for a refused confirmation. The first match wins: a commander that the
// difficulty forbids gets that reason even when injured as well.
const char* AvECommanderListModalView::UnavailableReason() const {
  const auto& instance = ave->InstanceData;
  const auto* difficulty = instance ? AvEUtils::GetDifficultyConfig(instance->aveConfigId) : nullptr;
  if (difficulty && !AvEUtils::IsCommanderAllowed(*difficulty, selectCommanderId)) return "ID_AVE_INVALID_COMMANDER";
  if (ClientCommanderUtils::GetHealth(selectCommanderId) < 1) return "ID_COMMANDER_INJURED";
  return ClientCommanderUtils::IsDefendingGate(selectCommanderId) ? "ID_COMMANDER_DEFENDING_GATE" : "ID_COMMANDER_AWAY";
}

void AvECommanderListModalView::OnConfirm() {
  // Reached from the disabled button too, so the state is tested again; a refusal leaves the modal
  // open for another choice.
  if (!IsConfirmEnabled()) return FloatingTextManager::SpawnTextUI(UnavailableReason());
  // The owner is told first, while this view and its selected id still exist; closing the modal
  // comes last.
  if (props->onCommanderConfirmed) props->onCommanderConfirmed(selectCommanderId);
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal());
}
