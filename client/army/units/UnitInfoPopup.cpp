/*
 * Runs the unit window and fills in the unit's current and next values. SetupWindow stores the
 * unit's id and the sort settings, then RefreshPage takes a snapshot of the player's progress in
 * m_shown, from which the level labels and cards are drawn. OnUpdate compares this snapshot with
 * the current record and redraws when they differ. Stepping to another unit only swaps m_unitItem
 * and goes through the same refresh.
 */
#include "client/army/units/UnitInfoPopup.h"

#include <algorithm>

#include "client/army/units/AttributeCard.h"
#include "client/army/units/UnitInfoCards.h"
#include "client/army/units/UnitSorter.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitRows.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Format.h"
#include "engine/core/Saturate.h"

REGISTER_CLASS(UnitInfoPopup, NoxPopup);

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using WYL::NoxInventoryListener;

// ---- Opening and closing

Hux::WindowInfoPtr UnitInfoPopup::Open(std::string_view unitId, std::int32_t sortMode, std::int32_t sortOrder) {
  if (UnitInfoPopup* openPopup = Instance()) openPopup->CloseWindow();
  return Show<UnitInfoPopup>(InitInfo{std::string(unitId), sortMode, sortOrder});
}

static CTAButton* AddLevelButton(toolkit::Widget& guide, const char* name) {
  CTAButton* button = StyleGuide::AddCtaButton(guide);
  button->Owner().SetName(name);
  button->SetDisableAudio(true);
  button->SetMode(CTAButton::Mode::OneLine);
  button->TurnOnVfx();
  return button;
}

void UnitInfoPopup::SetupWindow() {
  m_instance = this;
  const Hux::WindowInitInfoPtr info = Info()->initData;
  const auto* initInfo = info ? info->data.GetIf<InitInfo>() : nullptr;
  // Without init data the unit's id stays empty, which makes OnUpdate return at once.
  if (initInfo) {
    m_initInfo = *initInfo;
    m_unitItem = initInfo->selectUnitID;
    m_trainingButton = AddLevelButton(*TrainingCTAButtonGuide, "UpgradeTrainingButton");
    m_trainingButton->SetOnClickCallback({this, &UnitInfoPopup::OnTrainingClick});
    m_upgradeButton = AddLevelButton(*UpgradeCTAButtonGuide, "UpgradeRankButton");
    RefreshPage();
    Listen(NoxInventoryListener::OnInventoryChange, &UnitInfoPopup::OnInventoryChange);
    Dispatcher::RegisterHandler(this, &UnitInfoPopup::OnPreviousUnit);
    Dispatcher::RegisterHandler(this, &UnitInfoPopup::OnNextUnit);
  } else {
    WylCommon::WylLogger::GetLogger<UnitInfoPopup>().Error(
        info ? "UnitInfoPopup > SetupWindow > initInfo data structure missing."
             : "UnitInfoPopup > SetupWindow > initData is missing.");
  }
  // Must follow the assignments above, since the title and the navigation depend on m_unitItem and
  // m_initInfo.
  ShowHeader();
  NoxPopup::SetupWindow();
}

void UnitInfoPopup::TeardownWindow() {
  Dispatcher::UnregisterHandler(this, &UnitInfoPopup::OnPreviousUnit);
  Dispatcher::UnregisterHandler(this, &UnitInfoPopup::OnNextUnit);
  NoxPopup::TeardownWindow();
}

void UnitInfoPopup::ShowHeader() {
  // A sort mode of -1 means that there is no list to step through, so the title gets no
  // navigation.
  const bool isFromList = m_initInfo.sortMode != -1;
  SetHudState(
      isFromList ? HUDVisibilityFlags::Minimal | HUDVisibilityFlags::TitleNavigation : HUDVisibilityFlags::Minimal,
      HUDCurrencyFlags::Minimal, ColoredName(), {}, WindowHeaderMode::Title, -1, 1, {}, {},
      NUEUtils::WantsCloseButtonAsBack() ? RightButtonMode::Back : RightButtonMode::Close);
}

// Checks for changes in each frame, because pushes can change the player's units without an event.
void UnitInfoPopup::OnUpdate() {
  if (m_unitItem.empty()) return;
  // A full refresh covers the costs as well, so the flag matters only while progress is unchanged.
  // OnInventoryChange just sets that flag, so several changes between two frames lead to one
  // refresh.
  if (m_shown != FindProgress()) {
    RefreshPage();
  } else if (areCostsOutdated) {
    RefreshAllRequirements();
  }
}

void UnitInfoPopup::RefreshPage() {
  // The snapshot comes first, because LoadUnitInfo reads the level and ownership from it. If it
  // weren't updated, OnUpdate would find a difference and refresh in each frame.
  m_shown = FindProgress();
  LoadUnitInfo();
  RefreshAllRequirements();
}

// ---- The unit

UnitInfoPopup::Progress UnitInfoPopup::FindProgress() const {
  return {LocalUnitUtils::GetUnitRank(m_unitItem), LocalUnitUtils::GetUnitTrainingLevel(m_unitItem)};
}

std::string UnitInfoPopup::ColoredName() const {
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(m_unitItem);
  return unit ? StyleGuide::FormatStringWithRarityColor(unit->FlavorName(), unit->rating) : "";
}

void UnitInfoPopup::LoadUnitInfo() {
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(m_unitItem);
  const EntityConfig* entity = RulesFacade::Instance().rules->EntityConfigs.Find(m_unitItem);
  // Both rows are needed to fill the window; if either is missing, it closes with an error.
  if (unit && entity) {
    ShowUnit(*unit, *entity);
  } else {
    ShowMissingRowsError(unit, entity);
  }
}

void UnitInfoPopup::ShowMissingRowsError(const UnitConfig* unit, const EntityConfig* entity) {
  // Takes a void pointer so that it accepts rows of different types. The rank row is only
  // reported: its absence alone doesn't lead here.
  const auto describe = [](const void* row) { return row ? "fine" : "NULL!"; };
  CloseWindow();
  GenericModal::Open({.title = "ID_ERROR",
                      .msg = engine::Format("For Unit {0}: \nunitConfig is {1}, \nentityConfig is {2}, \n"
                                            "unitRankConfig is {3}",
                                            m_unitItem, describe(unit), describe(entity),
                                            describe(LocalUnitUtils::GetUnitRankConfigForUnitId(m_unitItem))),
                      .leftButtonText = "ID_UI_OKAY"});
}

void UnitInfoPopup::ShowUnit(const UnitConfig& unit, const EntityConfig& entity) {
  // An owned unit with rank 2 and training 3 is at level 5, so index 4 is used. A unit not yet
  // owned has level 0 and shows its starting level instead: if that is 3, index 2.
  const std::int32_t level = std::max(unit.StartsAtLevel(), m_shown.Level()) - 1;  // stats count levels from 0
  // Either kind of upgrade is enough for a next level, as each raises the level by one. A unit
  // that isn't owned shows no next values, even if its first rank is on offer.
  const bool hasNext = IsOwned() && (NextRank() || NextTraining());
  const UnitStatsViewData stats = CombatViewUtils::GetUnitStatsViewData(m_unitItem, level);

  TroopIcon->SetBaseTexturePath(unit.IconPath(LocalPlayerUtils::Faction()));
  TroopBorder->SetSpriteName(StyleGuide::GetRarityBorderSpriteByInt(unit.rating));
  TypeSprite->SetSpriteName(StyleGuide::GetUnitTypeIcon(stats.unitType));
  TypeLabel->SetText(stats.unitTypeString);
  DescLabel->SetText(unit.FlavorInfo());
  RarityLabel->SetText(StyleGuide::FormatStringWithRarityColor(
      Localizer::ToUpper(StyleGuide::GetRarityString(unit.rating)), unit.rating));
  TroopEnergyLabel->SetText(StyleGuide::FormatInt(engine::Saturate<std::int32_t>(double{entity.DeployCost})));
  TroopLevelContainer->Owner().SetActive(IsOwned());
  TroopLevelLabel->SetText(std::to_string(level + 1));
  NextLevelContainer->Owner().SetActive(hasNext);
  NextLevelLabel->SetText(std::to_string(m_shown.Level() + 1));
  LoadUnitAttributes(stats, hasNext);
}

// Shows a card for each attribute. Blank cards fill the rest of the grid.
void UnitInfoPopup::LoadUnitAttributes(const UnitStatsViewData& now, bool hasNext) {
  constexpr std::size_t kMinCards = 9;
  std::optional<UnitStatsViewData> next;
  // Stats count from 0, so the current level, used as an index, already means the next one: at
  // level 5, index 5 holds the stats of level 6.
  if (hasNext) next = CombatViewUtils::GetUnitStatsViewData(m_unitItem, m_shown.Level());
  const std::vector<UnitInfoCard> cards = ListUnitInfoCards(now, next ? &*next : nullptr);
  // Seven cards are filled up with two blanks to nine; eleven cards need no blanks.
  const std::size_t count = std::max(cards.size(), kMinCards);
  AttrCardPrefab->SetActive(true);
  // Card objects are kept and reused: the list grows when a unit needs more but never shrinks. The
  // prefab is active only while it is being copied.
  while (m_attributeItems.size() < count) {
    m_attributeItems.emplace_back(Hux::Util::AddChild(&InfoAttrGrid->Owner(), AttrCardPrefab)->Get<AttributeCard>());
  }
  AttrCardPrefab->SetActive(false);
  for (std::size_t i = 0; i < m_attributeItems.size(); ++i) {
    AttributeCard& item = *m_attributeItems[i];
    // Hides objects left over from a unit with more cards. They are also blanked below, so no old
    // text stays in them.
    item.Owner().SetActive(i < count);
    if (i >= cards.size()) {
      item.SetupAsBlank();
      continue;
    }
    const UnitInfoCard& card = cards[i];
    // An empty next value switches off that part of the card.
    item.SetupWithSprite(StyleGuide::GetStatIconForUnit(card.attribute), card.title, card.value,
                         !card.nextValue.empty(), card.nextValue);
  }
  // Done last, once it is settled which cards are active.
  InfoAttrGrid->Reposition();
}

// Steps through the list from which the window was opened.
void UnitInfoPopup::CycleUnitInfo(int step) {
  std::vector<UnitSlotInfo> units = LocalUnitUtils::GetValidUnits();
  // Sorting with the settings the window was opened with gives the order of the player's list. The
  // units are fetched anew for each step, so units gained meanwhile are included.
  UnitSorter(m_initInfo.sortMode, m_initInfo.sortOrder).Sort(units);
  const auto current = std::ranges::find(units, m_unitItem, &UnitSlotInfo::unitId);
  // A unit that isn't among the valid units has no neighbours, so the window stays as it is.
  if (current == units.end()) return;
  const std::ptrdiff_t count = std::ssize(units);
  // Adding count keeps the remainder from going negative: with 3 units, a step of -1 from index 0
  // gives (0 - 1 + 3) % 3 = 2, the last unit, and a step of 1 from index 2 gives 6 % 3 = 0.
  m_unitItem = units[(current - units.begin() + step + count) % count].unitId;
  RefreshPage();
  // RefreshPage doesn't touch the header, so the name there must be changed separately.
  UpdateTitle(ColoredName());
}
