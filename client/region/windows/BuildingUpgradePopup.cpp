/*
 * Fills a popup with the levels, benefits, costs and requirements of one building and starts its
 * upgrade. SetupWindow takes the building from the init data, looks up its current and next config
 * row, builds the display from them and then subscribes to inventory and base updates. Those
 * updates refresh the cost cards and the button, swap in a new building record or close the popup.
 * A tap goes through UpgradeButtonHander, which dispatches StartBuildingUpgrade if the check
 * succeeds and can otherwise open a window about the obstacle. Costs and requirements are read
 * from the current row, not from the next one.
 */
#include "client/region/windows/BuildingUpgradePopup.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/region/BaseManager.h"
#include "client/region/BuildingActions.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/region/windows/BuildQueueModal.h"
#include "client/region/windows/SimpleItemController.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/DurationBuffUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/RequirementUtils.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Enum.h"

REGISTER_CLASS(BuildingUpgradePopup, NoxPopup);

// Lets conditions of the tutorial check whether the popup shows a certain type of building.
static const WindowSubject upgradedBuilding("BuildingUpgradePopup", [](const Hux::WindowInfo& popup,
                                                                       const std::string& type) {
  // A popup without init data, with another data type or without a building simply does not match,
  // where SetupWindow would throw for the first two.
  const auto* data = popup.initData ? popup.initData->data.GetIf<BuildingUpgradePopup::InitData>() : nullptr;
  const BuildingConfig* row = data && data->buildingData ? data->buildingData->Config() : nullptr;
  return row && row->BuildingType == type;
});

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewStateTracker;
using WYL::NoxInventoryListener;

static constexpr const char* kUpgradePictures = "Bundles/UITextures/";

static WylCommon::WylLogger& UpgradeLog() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<BuildingUpgradePopup>();
  return log;
}

// ---- Life cycle

Hux::WindowInfoPtr BuildingUpgradePopup::Open(const std::shared_ptr<BuildingData>& building) {
  if (BuildingUpgradePopup* open = Instance()) open->CloseWindow();
  return Show<BuildingUpgradePopup>(InitData{building});
}

void BuildingUpgradePopup::SetupWindow() {
  m_instance = this;
  const Hux::WindowInitInfoPtr info = Info()->initData;
  if (!info) throw std::invalid_argument("BuildingUpgradePopup > SetupWindow > initData is missing.");
  const auto* initData = info->data.GetIf<InitData>();
  if (!initData) throw std::invalid_argument("BuildingUpgradePopup > SetupWindow > initInfo data structure missing.");
  m_buildingData = initData->buildingData;

  // The button comes first because ShowFullyUpgraded and RefreshUpgradeButton use it without a
  // null check.
  AddUpgradeButton();
  // Must run while m_costs still has its full width, since UpdateCostsWidth narrows it later. With
  // a width of 500 and cells of 120, integer division gives 4 cards per line.
  m_costItemGrid->maxPerLine = m_costs->Width() / static_cast<int>(m_costItemGrid->cellWidth);
  std::string name;
  if (m_buildingData) {
    m_currentConfig = m_buildingData->Config();
    m_targetConfig = RulesFacade::Instance().GetBuildingConfig(m_currentConfig->UpgradesTo, /*allowInvalid=*/false);
    ShowLevels();
    ShowBenefits(m_targetConfig ? BuildingUpgradeBenefits::GetUpgradeBenefits(*m_currentConfig, *m_targetConfig)
                                : BuildingUpgradeBenefits::GetBenefits(*m_currentConfig));
    // Requirement cards go into the grid before the cost cards, and the Reposition at the end of
    // MakeCostCards lays out both.
    ShowRequirements();
    MakeCostCards();
    // Has to precede UpdateCostsWidth, which measures the label text that ShowFullyUpgraded sets.
    if (!m_targetConfig) ShowFullyUpgraded();
    UpdateCostsWidth();
    name = m_currentConfig->FlavorName();
  }
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal,
              Localizer::Substitute("ID_BUILDING_UPGRADE_HEADER", "buildingName", name));
  if (auto* views = ViewStateTracker::Instance()) {
    // The returned state is what TeardownWindow hands to Pop, so that the view mode does not
    // outlast the popup.
    m_viewState = views->Push(ReactiveViewLayer::ViewState::ViewMode::UpgradeBuildingUI);
  }
  NoxPopup::SetupWindow();
  Listen(NoxInventoryListener::OnInventoryChange, &BuildingUpgradePopup::OnPlayerItemsUpdated);
  Listen<BaseManager>(&BaseManager::onBaseUpdated, &BuildingUpgradePopup::OnBaseUpdated);
  RefreshUpgradeButton();
}

void BuildingUpgradePopup::TeardownWindow() {
  NoxPopup::TeardownWindow();
  if (auto* views = ViewStateTracker::Instance()) views->Pop(m_viewState);
}

void BuildingUpgradePopup::OnPlayerItemsUpdated(std::string_view, std::int32_t) {
  RefreshCostGrid();
  RefreshUpgradeButton();
}

// The update may have replaced all records of the base. What the window shows stays valid as long as the building's
// level is the same.
void BuildingUpgradePopup::OnBaseUpdated(const std::shared_ptr<BaseData>& base) {
  if (!m_buildingData || base != LocalPlayerUtils::HomeBase()) return;
  const auto building = base->BuildingDataForEntityId(m_buildingData->entityId);
  // Compares the address of the row, not its contents, so a move from hall_01 to hall_02 is
  // noticed even if the record was changed in place.
  if (!building || building->Config() != m_currentConfig) {
    CraftDeficitPopup::Close();  // it lists the costs of the old level
    return CloseWindow();
  }
  // Keeps the new record, because UpgradeButtonHander asks it whether an upgrade is running.
  m_buildingData = building;
}

// ---- The building and its next level

void BuildingUpgradePopup::AddUpgradeButton() {
  m_ctaButton = StyleGuide::AddCtaButtonToWindow(*Owner().Find("Container/Action"), 4);
  m_ctaButton->Owner().SetName("Skippy");
  m_ctaButton->SetOnClickCallback({this, &BuildingUpgradePopup::UpgradeButtonHander});
  m_ctaButton->SetDisableAudio(true);
  m_ctaButton->TurnOnVfx();
}

// Returns early at the last level, where ShowFullyUpgraded later sets or hides the rest.
void BuildingUpgradePopup::ShowLevels() {
  m_levelLabel->SetText(Localizer::Substitute("ID_LEVEL_LABEL", "number", m_currentConfig->Level));
  m_upgradeInfoLabel->SetText(m_currentConfig->FlavorInfoUpgrade());
  if (!m_targetConfig) return;
  m_levelUpgradeLabel->SetText(Localizer::FormatInteger(m_targetConfig->Level));
  m_levelAlignment->Reposition();
  ShowBuilding(*m_targetConfig);
  m_scoreUpgradeLevel->SetText("+" +
                               Localizer::FormatInteger(m_targetConfig->ChaseScore - m_currentConfig->ChaseScore));
  // The build time comes from the current row's id, because that row describes the way to the next
  // level: in the tests hall_01 carries the duration and hall_02 has none.
  DurationBuffViewUtils::UpdateDurationLabel(
      *m_btnUpgradeTimeLabel, DurationBuffUtils::GetBuildDurationBuffInfoBuildingConfigId(m_currentConfig->id),
      m_btnUpgradeTimeLabel->GetColor(), "ID_BUILDING_UPGRADE_DURATION");
}

void BuildingUpgradePopup::ShowBuilding(const BuildingConfig& config) {
  m_buildingIcon->SetBaseTexturePath(kUpgradePictures + std::string(config.spriteName));
}

void BuildingUpgradePopup::ShowFullyUpgraded() {
  m_ctaButton->Owner().SetActive(false);
  m_btnUpgradeTimeLabel->SetEnabled(false);
  m_costLabel->SetText("ID_UI_FULLY_UPGRADED");
  m_levelUpgradeLabel->SetText("ID_UI_MAX_LEVEL_REACHED");
  m_levelUpgradeArrow->Owner().SetActive(false);
  m_levelAlignment->Reposition();
  ShowBuilding(*m_currentConfig);
  m_scoreUpgradeLevel->Owner().Parent()->SetActive(false);
}

// The list always has the same length: blank rows fill it up, and what does not fit is left out.
void BuildingUpgradePopup::ShowBenefits(const std::vector<BenefitData>& benefits) {
  // Two benefits give two rows and four blank ones; with eight, the last two are dropped.
  constexpr std::size_t kRows = 6;
  engine::SceneObject& grid = m_benefitsGrid->Owner();
  // The prefab is itself the first row of the grid, so without benefits it has to be hidden or it
  // would stand beside six blank rows.
  m_benefitPrefab->SetActive(!benefits.empty());
  for (std::size_t i = 0; i < kRows; ++i) {
    if (i >= benefits.size()) {
      Hux::Util::AddChild(&grid, m_blankRowPrefab)->SetActive(true);
      continue;
    }
    const BenefitData& benefit = benefits[i];
    // From the second row on, a copy is made of the first row, which already has its content, so
    // Setup has to overwrite everything a row shows.
    engine::SceneObject* row = i == 0 ? m_benefitPrefab.Get() : Hux::Util::AddChild(&grid, m_benefitPrefab);
    // Setup takes the new value before the old one, the reverse of the order in BenefitData.
    row->Get<SimpleItemController>()->Setup(benefit.IconPath, benefit.ItemTitle, benefit.ItemValue,
                                            benefit.ItemOldValue);
  }
  m_benefitsGrid->Reposition();
}

// ---- Costs and requirements

void BuildingUpgradePopup::ShowRequirements() {
  const RulesFacade& rules = RulesFacade::Instance();
  const BuildingConfig& config = *m_currentConfig;
  // RequiredBuildingLevel runs parallel to the list of types; at() throws if it is shorter. A card
  // is added even if the building already has the level.
  for (std::size_t i = 0; i < config.RequiredBuildingType.size(); ++i) {
    const std::string& type = config.RequiredBuildingType[i];
    MakeBuildingReqCard(LocalBuildingUtils::GetLevelOfType(type),
                        rules.GetBuildingConfigForType(type, config.RequiredBuildingLevel.at(i), /*allowFail=*/false));
  }
  // Classes count only if no type is named, as both lists would use the same entries of
  // RequiredBuildingLevel.
  const bool countsClasses = config.RequiredBuildingType.empty();
  for (std::size_t i = 0; countsClasses && i < config.RequiredBuildingClass.size(); ++i) {
    const std::string& buildingClass = config.RequiredBuildingClass[i];
    const auto lowest = LocalBuildingUtils::GetLowestLevelBuildingOfClass(buildingClass);
    MakeBuildingReqCard(lowest ? lowest->level : 0,
                        rules.GetBuildingConfigForClass(buildingClass, LocalPlayerUtils::Faction(),
                                                        config.RequiredBuildingLevel.at(i)));
  }
  // Unlike building requirements, a player level gets a card only while it is not reached; 0 means
  // there is no such requirement.
  if (config.RequiredPlayerLevel > 0 && !RequirementUtils::CheckPlayerLevelRequirement(config)) {
    MakeReqCard()->InitializePlayerLevelRequirement(config.RequiredPlayerLevel);
  }
}

void BuildingUpgradePopup::MakeBuildingReqCard(int currentBuildingLevel, const BuildingConfig* requiredBuildingConfig) {
  if (!requiredBuildingConfig) return;
  CostButton* card =
      CostItemFactory::AddRequirement(m_costItemGrid->Owner(), *requiredBuildingConfig, currentBuildingLevel);
  card->OnGotoButton += {this, &BuildingUpgradePopup::OnCostItemGoTo};
}

CostButton* BuildingUpgradePopup::MakeReqCard() {
  CostButton* card = CostItemFactory::AddCostItem(m_costItemGrid->Owner(), {}, /*useGoTo=*/true);
  card->OnGotoButton += {this, &BuildingUpgradePopup::OnCostItemGoTo};
  return card;
}

void BuildingUpgradePopup::MakeCostCards() {
  for (const RedeemerObject& cost : m_currentConfig->spends) {
    CostButton* button = CostItemFactory::AddRequirement(m_costItemGrid->Owner(), cost);
    button->OnGotoButton += {this, &BuildingUpgradePopup::OnCostItemGoTo};
    // Tracks cost cards alone: RefreshCostGrid sets item counts, which would be wrong on cards
    // that show building or player levels.
    m_currentCostButtons.emplace_back(button);
  }
  m_costItemGrid->Reposition();
}

void BuildingUpgradePopup::UpdateCostsWidth() {
  constexpr int kMargin = 16;
  const int cardsWidth =
      static_cast<int>(std::ssize(m_costItemGrid->GetChildList())) * static_cast<int>(m_costItemGrid->cellWidth);
  const int textWidth = static_cast<int>(m_costLabel->PrintedSize().x);
  // The present width is the upper bound, so the panel can shrink but not grow. With 600
  // available, 3 cells of 100 and a text of 180 give 300 + 32 = 332; a text of 590 gives 622 and
  // is cut to 600.
  m_costs->SetDimensions(std::clamp(std::max(cardsWidth, textWidth) + 2 * kMargin, 0, m_costs->Width()),
                         m_costs->Height());
}

// Updates the cards instead of replacing them, because a window that explains a card needs it for the "Go to" button.
void BuildingUpgradePopup::RefreshCostGrid() {
  for (const auto& button : m_currentCostButtons) {
    button->SetLabel(LocalItemUtils::GetItemCount(button->RedeemData()->data), CostButton::LabelStyle::Requirement);
  }
}

void BuildingUpgradePopup::RefreshUpgradeButton() {
  if (!m_buildingData) return;
  // A row below level 1 is a first build. It counts as meeting its requirements here, but a tap
  // still goes through CanUpgradeBuilding.
  const bool isNew = m_currentConfig->Level < 1;
  const bool canPay = LocalPlayerUtils::CanAffordSoftCurrency(RedeemerUtil::GetSCCost(m_currentConfig->spends));
  m_ctaButton->SetMode(CTAButton::Mode::OneLine);
  m_ctaButton->SetStateForPurchase(Localizer::ToUpper(Localizer::GetString(isNew ? "ID_BUILD" : "ID_UPGRADE")), {}, {},
                                   isNew || RequirementUtils::FulfillsRequirements(*m_currentConfig), canPay);
}

// ---- Starting the upgrade

void BuildingUpgradePopup::UpgradeButtonHander() {
  using Check = LocalPlayerUtils::BuildCheck;
  if (!m_buildingData) {
    UpgradeLog().Error("Error: m_upgradeBuilding == null in BuildingUpgradePopup!");
  } else if (m_buildingData->IsUpgrading()) {
    return;  // a second tap before the window has closed
  } else {
    const CraftDeficitPopup::CostButtonDelegate onFind(this, &BuildingUpgradePopup::OnDeficitPopupFindButton);
    Check check =
        LocalPlayerUtils::CanUpgradeBuilding(LocalPlayerUtils::HomeBase()->baseId, m_buildingData->buildingConfigId);
    // A negative player level counts as 0. Otherwise a row that requires level 0 would seem too
    // high for a level of -1.
    const bool isLevelTooLow = m_currentConfig->RequiredPlayerLevel > std::max(LocalPlayerUtils::Level(), 0);
    if (check == Check::CannotAffordCost && isLevelTooLow)
      check = Check::InsufficientLevel;  // more goods would not help
    switch (check) {
      case Check::Success: return StartUpgradeAndClose(false);
      case Check::CannotAffordCost:
        // Buying the missing goods and starting are one action: OnBuyThrough dispatches the same
        // StartBuildingUpgrade with buyMissing set.
        CraftDeficitPopup::Open(m_currentConfig->spends, onFind, {this, &BuildingUpgradePopup::OnBuyThrough});
        return;
      case Check::BuildQueuesFull: BuildQueueModal::Open(BuildQueueModal::Style::QueuesFull); return;
      case Check::InsufficientPrereq:
        // Gets no callback for buying, because goods do not make up for a missing building.
        CraftDeficitPopup::OpenWithBuildingReqs(m_currentConfig->spends, onFind, *m_currentConfig);
        break;
      default: UpgradeLog().Error("Error: Unhandled building check: {0}", engine::EnumName(check));
    }
  }
  CalloutUI::HidePointer(m_upgradeButtonPointerKey);
}

// Needs a building: UpgradeButtonHander has checked for one before it leads here, directly or
// through the deficit window.
void BuildingUpgradePopup::StartUpgradeAndClose(bool buyMissing) {
  // Sent before the popup closes, so a second tap in between finds the building upgrading once the
  // handler has marked it.
  Dispatcher::Dispatch(StartBuildingUpgrade{m_buildingData->entityId, buyMissing});
  WylGameplay::AudioManager::Play("ui_building_levelup");
  CloseAllPopups();
}

// ---- "Go to" buttons

void BuildingUpgradePopup::GotoButtonHandler(const std::string& item, const std::string& type, int amount) {
  auto* windows = Hux::WindowManager::Instance();
  // A copy from before CloseWindow, with this popup still on top. With two entries, size() - 2 is
  // 0, the one below; with one entry the unsigned result would wrap, hence the size check.
  const auto stack = windows->GetStack(QueltWindowLayer::Popup());
  CloseWindow();
  // Also closes the building's own popup, which is below this one.
  if (stack.size() > 1) windows->Close(QueltWindowLayer::Popup(), stack[stack.size() - 2]->name);
  if (auto* bases = Hux::Zentro::Hub::Find<BaseManager>()) bases->OnUpgradeGotoExecuted(item);
  HomeMapController::RegionFindItem(item, type, /*needDelay=*/false, amount);
}

void BuildingUpgradePopup::OnCostItemGoTo(CostButton* costButton) {
  GotoButtonHandler(costButton->m_gotoItem, costButton->m_gotoType, costButton->m_gotoCount);
}

void BuildingUpgradePopup::OnDeficitPopupFindButton(CostButton* costButton) {
  // Copies, because the button is destroyed with its popup.
  const std::string item = costButton->m_gotoItem, type = costButton->m_gotoType;
  const int amount = costButton->m_gotoCount;
  CraftDeficitPopup::Close();
  GotoButtonHandler(item, type, amount);
}

std::string BuildingUpgradePopup::PointToUpgrade() {
  constexpr float kSeconds = 5;
  // Also catches the last level, where ShowFullyUpgraded has hidden the button.
  if (!m_ctaButton || !m_ctaButton->Owner().IsActiveInHierarchy()) return {};
  // Moves the arrow half a width to the left of the button's origin: a button 200 wide gives an
  // offset of -100.
  const float halfWidth = static_cast<float>(m_ctaButton->Owner().Get<toolkit::Widget>()->Width()) / 2;
  // Kept so that a tap can hide the arrow before its time is up.
  m_upgradeButtonPointerKey =
      CalloutUI::PointToUI(m_ctaButton->Owner(), {-halfWidth, 0, 0}, CalloutUI::POINT_RIGHT, kSeconds);
  return m_upgradeButtonPointerKey;
}
