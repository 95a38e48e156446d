/*
 * Turns a list of costs into a modal with cards for what the player lacks and up to three buttons
 * that help. The Open overloads pack their arguments into one InitInfo, which SetupWindow reads
 * back, sorts and turns into cards and buttons. Later changes in resources or inventory run
 * Refresh, which recomputes `spends`, `m_gemCost` and the price on the buy button from the same
 * cards. The static `instance` marks the open popup, and whether it is still set when CloseWindow
 * runs decides if closeButtonCallback is called.
 */
#include "client/ui/items/CraftDeficitPopup.h"

#include <algorithm>
#include <array>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/BugsnagNox.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/fx/AudioClick.h"
#include "client/fx/CurveManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/views/RequestItemPopup.h"
#include "client/store/StoreWindow.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/ItemPackUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/finder/FinderControllerView.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Saturate.h"
#include "engine/scene/World.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(CraftDeficitPopup, NoxModal);

using Hux::Localizer;
using Hux::WindowInfoPtr;
using Hux::Zentro::ResourcesManager;
using ReactiveViewLayer::ViewStateTracker;

// ---- Opening and closing

CraftDeficitPopup::DeficitBuildingRequirements::DeficitBuildingRequirements(const RequirementsConfig& config)
    : RequiredBuildingType(config.RequiredBuildingType), RequiredBuildingLevel(config.RequiredBuildingLevel) {
  // Types win over classes, so InitBuildingRequirements has a single list to pair with the levels.
  if (RequiredBuildingType.empty()) RequiredBuildingClass = config.RequiredBuildingClass;
}

// Here a class wins over a type, the reverse of the constructor above. The braces around `level`
// matter: level 7 makes a list with the one element 7, while parentheses would make seven zeros.
CraftDeficitPopup::DeficitBuildingRequirements::DeficitBuildingRequirements(const std::string& buildingClass,
                                                                            const std::string& buildingType,
                                                                            std::int32_t level)
    : RequiredBuildingLevel{level} {
  if (buildingClass.empty()) {
    RequiredBuildingType.push_back(buildingType);
  } else {
    RequiredBuildingClass.push_back(buildingClass);
  }
}

WindowInfoPtr CraftDeficitPopup::Open(InitInfo info) {
  Close();
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  init->sourceName = "CraftDeficitPopup.Open";
  // Must stay an InitInfo by type, since SetupWindow asks for exactly that type and gives up
  // otherwise.
  init->data = std::move(info);
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "CraftRecipeWindow2", init);
}

WindowInfoPtr CraftDeficitPopup::Open(const Spends& spends, const CostButtonDelegate& findCallback,
                                      const CraftDeficitGemRushDelegate& purchaseCallback,
                                      const CraftDeficitGemRushDelegate& closeButtonCallback) {
  return Open(Buffs(), spends, findCallback, purchaseCallback, closeButtonCallback);
}

WindowInfoPtr CraftDeficitPopup::Open(const Buffs& buffs, const Spends& spends, const CostButtonDelegate& findCallback,
                                      const CraftDeficitGemRushDelegate& purchaseCallback,
                                      const CraftDeficitGemRushDelegate& closeButtonCallback) {
  return Open({.buffs = buffs,
               .spends = spends,
               .findCallback = findCallback,
               .purchaseCallback = purchaseCallback,
               .closeButtonCallback = closeButtonCallback});
}

WindowInfoPtr CraftDeficitPopup::OpenWithBuildingReqs(const Spends& spends, const CostButtonDelegate& findCallback,
                                                      const RequirementsConfig& requirementsConfig) {
  return OpenWithBuildingReqs({}, spends, findCallback, requirementsConfig, {});
}

WindowInfoPtr CraftDeficitPopup::OpenWithBuildingReqs(const Buffs& buffs, const Spends& spends,
                                                      const CostButtonDelegate& findCallback,
                                                      const RequirementsConfig& requirementsConfig,
                                                      const std::string& modalBody) {
  // Leaves `purchaseCallback` unset, which keeps `canBuy` false in SetupWindow. Without a buy
  // button, SetTexts goes on to add the building cards; with one, it would return before them.
  return Open({.buffs = buffs,
               .spends = spends,
               .findCallback = findCallback,
               .requirements = DeficitBuildingRequirements(requirementsConfig),
               .modalBody = modalBody});
}

WindowInfoPtr CraftDeficitPopup::OpenWithBuildingReqs(const Spends& spends, const CostButtonDelegate& findCallback,
                                                      const std::string& buildingClass, const std::string& buildingType,
                                                      std::int32_t buildingLevel) {
  return Open({.spends = spends,
               .findCallback = findCallback,
               .requirements = DeficitBuildingRequirements(buildingClass, buildingType, buildingLevel)});
}

void CraftDeficitPopup::Close() {
  // Emptying `instance` before the call keeps closeButtonCallback quiet, because CloseWindow then
  // no longer finds itself there. It also makes a second Close do nothing.
  CraftDeficitPopup* open = std::exchange(instance, {}).Get();
  if (open) open->CloseWindow();
}

void CraftDeficitPopup::CloseWindow() {
  // Also true when the purchase, find or pack handler closes the popup, so closeButtonCallback
  // runs for those too.
  const bool isClosedByPlayer = instance.Get() == this;
  if (isClosedByPlayer) instance = {};
  NoxModal::CloseWindow();
  // Comes last, with `instance` already empty, so the callback sees IsOpen() as false and may open
  // another popup.
  if (isClosedByPlayer) engine::NotifyAll("CraftDeficitPopup.closeButtonCallback", m_initInfo.closeButtonCallback);
}

void CraftDeficitPopup::TeardownWindow() {
  // A new popup may already have taken over `instance`, and a late teardown of the old one must
  // not clear it.
  if (instance.Get() == this) instance = {};
  if (auto* tracker = ViewStateTracker::Instance()) tracker->Pop(m_viewState);
  NoxModal::TeardownWindow();
}

// ---- Content

void CraftDeficitPopup::SetupWindow() {
  NoxModal::SetupWindow();
  instance = this;
  const auto initInfo = Window::InitInfo();
  if (!initInfo) return engine::log::Error("CraftDeficitPopup.SetupWindow() missing initData");
  const auto* info = initInfo->data.GetIf<InitInfo>();
  if (!info) return engine::log::Error("CraftDeficitPopup.SetupWindow() missing initInfo");
  m_initInfo = *info;
  Hux::Coroutines::Run(this, PlayIntro());  // continues if another dialog hides this one

  // The order counts from here on: the cards follow the sorted spends, and InitSpends fills
  // `spends`, which the pack lookup and CanAtLeastOneBeFound read.
  for (const Hux::Zentro::Buff* buff : m_initInfo.buffs) AddBuff(*buff);
  SortSpends();
  MakeSpendCards();
  const bool isBuyable = InitSpends();
  const bool hasPack = GetApplicableResourcePack().item != nullptr;
  // The price covers goods only, so a missing buff rules out buying.
  const bool canBuy = isBuyable && m_initInfo.buffs.empty() && m_initInfo.purchaseCallback;
  AddButtons(canBuy, CanAtLeastOneBeFound(), hasPack);
  if (canBuy && m_gemCost < 1) {
    engine::Json missingGoods = engine::Json::List();
    for (const RedeemerObject& spend : spends) missingGoods.Append(spend.Serialize());
    engine::log::Error("CraftDeficitPopup.SetupWindow() called with hc cost of 0 spends={}", missingGoods.ToText());
  }
  // Needs the buttons, because `ctaBuy` selects the texts. It can also add a late find button, so
  // the effects are switched on afterwards.
  SetTexts();

  for (CTAButton* button : {ctaBuy.Get(), ctaFind.Get(), ctaPacks.Get()}) {
    if (button) button->TurnOnVfx();
  }
  updateState();
  Listen<ResourcesManager>(&ResourcesManager::OnResourceChange, &CraftDeficitPopup::OnResourceChange);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &CraftDeficitPopup::OnInventoryChange);
  if (auto* tracker = ViewStateTracker::Instance()) {
    m_viewState = tracker->Push(ViewStateTracker::ViewMode::DeficitUI);
  }
}

engine::Routine CraftDeficitPopup::PlayIntro() {
  engine::SceneObject& frame = m_contentFrame->Owner();
  m_contentFrame->SetAlpha(0);
  toolkit::AlphaTween::Begin(frame, introDuration, 1);
  frame.SetLocalPosition({0, 40, 0});
  toolkit::PositionTween::Begin(frame, introDuration, engine::Vector3(0))->curve =
      CurveManager::Instance().CardIntroCurve;
  // Stays on as long as both tweens run, 0.33 s. Nothing else here switches the blocker off, so
  // the routine has to reach its end.
  m_introInputBlocker->Owner().SetActive(true);
  co_await engine::RealSeconds(introDuration);
  m_introInputBlocker->Owner().SetActive(false);
}

void CraftDeficitPopup::SetTexts() {
  if (ctaBuy) {
    m_titleLabel->SetText("ID_NOT_ENOUGH_RESOURCES");
    m_contentLabel->SetText("ID_CRAFTDEFICIT_HCPROMPT");
    return;
  }
  m_titleLabel->SetText("ID_MISSING_REQUIREMENTS");
  m_contentLabel->SetText(m_initInfo.modalBody.empty() ? "ID_MISSING_REQUIREMENTS_BODY" : m_initInfo.modalBody);
  // The order of this chain matters. InitBuildingRequirements adds cards as a side effect; placed
  // after the button checks, it would be skipped whenever a find or pack button exists.
  if (m_initInfo.requirements && InitBuildingRequirements() && !ctaBuy && !ctaFind && !ctaPacks)
    AddButtons(/*canBuy=*/false, /*canFind=*/true, /*hasPack=*/false);
}

CostButton& CraftDeficitPopup::AddGood(CostButton::InitData good) {
  CostButton* button = CostItemFactory::AddCostItem(m_grid->Owner(), std::move(good), /*useGoTo=*/true);
  button->OnGotoButton += m_initInfo.findCallback;
  return *button;
}

void CraftDeficitPopup::AddBuff(const Hux::Zentro::Buff& buff) {
  CostButton::InitData good;
  good.buff = std::make_shared<Hux::Zentro::Buff>(buff);
  good.labelStyle = CostButton::LabelStyle::Custom;
  good.customLabelOverride = "1";
  good.customColorOverride = StyleGuide::red();
  // The last buff becomes the target of the find button. InitSpends replaces a target only when it
  // is gone or hidden, so a buff takes precedence over missing goods.
  findTarget = &AddGood(good);
  findTarget->DisableFinderButton();
}

static bool CanBeBought(const RedeemerObject& spend) {
  const Item* item = RulesFacade::Instance().GetItemConfig(spend.data);
  return item && item->isBuyable;
}

static bool CanAskAllies() {
  return AllianceUtils::IsInAlliance() && FeatureBlockerManager::Instance().IsElementEnabled(GameElement::REQUEST);
}

void CraftDeficitPopup::SortSpends() {
  // The partition keeps the order inside both groups, and the reverse then flips only the
  // unbuyable goods. With A and D buyable, A B C D becomes B C A D and then C B A D.
  const auto firstBuyable =
      std::stable_partition(m_initInfo.spends.begin(), m_initInfo.spends.end(), std::not_fn(CanBeBought));
  std::reverse(m_initInfo.spends.begin(), firstBuyable);
}

static void AddAskButton(CostButton& card) {
  constexpr float kButtonY = -84;
  engine::SceneObject* button =
      Hux::Util::AddChild(&card.Owner(), BundleManager::Load("UI/SharedComponents/AskAllies"));
  button->SetLocalPosition({0, kButtonY, 0});
  toolkit::Listener::Get(*button).onClick += AudioClick::Add({&card, &CostButton::OnAllianceHelpClick});
}

void CraftDeficitPopup::MakeSpendCards() {
  for (const RedeemerObject& spend : m_initInfo.spends) {
    CostButton::InitData good(spend, CostButton::LabelStyle::Missing);
    good.denominator = engine::Saturate<std::int32_t>(spend.quantity);
    // Even a spend that the player can pay gets a card, because InitSpends only shows or hides
    // cards and never creates them.
    CostButton& card = *spendCostItems.emplace_back(&AddGood(good));
    const Item* item = RulesFacade::Instance().GetItemConfig(spend.data);
    if (item && CanAskAllies() && RequestItemPopup::CanRequest(*item)) AddAskButton(card);
  }
}

// Hides the cards of goods that are no longer missing, but does not destroy them: a window that explains such a good
// may still be open, and uses the card to lead the player to a source of the good.
bool CraftDeficitPopup::InitSpends() {
  spends.clear();
  for (const auto& card : spendCostItems) {
    const RedeemerObject& spend = *card->RedeemData();
    const bool isMissing = !LocalPlayerUtils::CanApplySpend(spend);
    card->Owner().SetActive(isMissing);
    if (!isMissing) continue;
    // Only the owned count changes; the denominator was set in MakeSpendCards. For a cost of 500
    // with 120 owned, the label gets 120 against 500.
    card->SetLabel(LocalItemUtils::GetItemCount(spend.data), CostButton::LabelStyle::Missing);
    spends.push_back(spend);
  }
  // Keeps a target that is still visible, so the find button does not switch goods on each update.
  // Otherwise the first visible spend card takes over, which after SortSpends is an unbuyable good
  // if one is missing.
  if (!findTarget || !findTarget->Owner().IsActive()) {
    findTarget = engine::FindIf(spendCostItems, [](const auto& card) { return card->Owner().IsActive(); });
  }
  m_grid->Reposition();
  // All or nothing: one unbuyable good, or one without an item config, gives kNoPrice for the
  // whole list. If nothing is missing, the price is asked for an empty list.
  m_gemCost = std::ranges::all_of(spends, CanBeBought) ? LocalGameExchange::HCCostForDeficit(spends)
                                                       : LocalGameExchange::kNoPrice;
  return m_gemCost != LocalGameExchange::kNoPrice;
}

bool CraftDeficitPopup::InitBuildingRequirements() {
  const RulesFacade& rules = RulesFacade::Instance();
  const auto& [types, classes, levels] = *m_initInfo.requirements;
  // The shorter list sets the limit: with three types and two levels, only the first two types are
  // checked.
  for (std::size_t i = 0; i < std::min(types.size(), levels.size()); ++i) {
    const BuildingConfig* requiredBuilding = rules.GetBuildingConfigForType(types[i], levels[i], /*allowFail=*/true);
    if (requiredBuilding) AddBuildingReq(LocalBuildingUtils::GetLevelOfType(types[i]), *requiredBuilding);
  }
  // Classes count only if no types are given. A class of which the player has no building counts
  // as level 0.
  for (std::size_t i = 0; types.empty() && i < std::min(classes.size(), levels.size()); ++i) {
    const BuildingConfig* required =
        rules.GetBuildingConfigForClass(classes[i], LocalPlayerUtils::Faction(), levels[i]);
    const auto highest = LocalBuildingUtils::GetHighestLevelBuildingOfClass(classes[i]);
    if (required) AddBuildingReq(highest ? highest->level : 0, *required);
  }
  m_grid->Reposition();
  return !types.empty() || !classes.empty();
}

void CraftDeficitPopup::AddBuildingReq(std::int32_t currentLevel, const BuildingConfig& required) {
  // Reaching the required level is enough: 5 of 5 adds no card, 4 of 5 does. The newest card
  // becomes the find target, ahead of goods and buffs. It is not in `spendCostItems`, so
  // InitSpends never hides it.
  if (currentLevel >= required.Level) return;
  findTarget = CostItemFactory::AddRequirement(m_grid->Owner(), required, currentLevel);
  findTarget->OnGotoButton += m_initInfo.findCallback;
}

void CraftDeficitPopup::Refresh() {
  // Must run first, because updateState shows the price computed here. The choice of buttons is
  // not made again.
  InitSpends();
  updateState();
}

// ---- Buttons

CraftDeficitPopup::ResourcePack CraftDeficitPopup::GetApplicableResourcePack() const {
  // The first spend with a fitting pack wins. The search uses the missing part, but the result
  // carries the full cost: with 500 needed and 120 owned, it looks for a pack for 380 and returns
  // 500.
  for (const RedeemerObject& spend : spends) {
    const std::int64_t missingCount = spend.quantity - LocalItemUtils::GetItemCount(spend.data);
    if (missingCount <= 0) continue;
    if (const Item* pack = LocalItemUtils::GetFirstItemPackFor(spend.data, missingCount)) {
      return {pack, engine::Saturate<std::int32_t>(spend.quantity)};
    }
  }
  return {};
}

bool CraftDeficitPopup::CanAtLeastOneBeFound() const {
  // The first spend that meets either check settles the answer, so the sorted order matters. Buffs
  // are asked only when no spend has decided.
  for (const RedeemerObject& spend : spends) {
    if (NUEUtils::IsUnfindableNUEItem(spend.data)) return false;
    if (HomeMapController::HasValidGoTo(spend.data, /*amount=*/1, /*level=*/1)) return true;
  }
  return std::ranges::any_of(m_initInfo.buffs, [](const Hux::Zentro::Buff* buff) {
    return HomeMapController::HasValidGoTo(buff->id, /*amount=*/1, /*level=*/1, "OpenUI");
  });
}

void CraftDeficitPopup::AddButtons(bool canBuy, bool canFind, bool hasPack) {
  static constexpr std::array<std::string_view, 6> kContainers = {"CTA1ButtonContainer",   "CTA2ButtonContainer_L",
                                                                  "CTA2ButtonContainer_R", "CTA3ButtonContainer_L",
                                                                  "CTA3ButtonContainer_M", "CTA3ButtonContainer_R"};
  const int count = canBuy + canFind + hasPack;
  constexpr int kWidthForThreeButtons = 950;
  if (count == 3) m_contentFrame->SetWidth(kWidthForThreeButtons);
  // The names are grouped by layout, with one, two and three entries, so the groups start at 0, 1
  // and 3: for two buttons, 2 * 1 / 2 = 1. Each button then takes the next name, in the order buy,
  // find, packs.
  auto container = kContainers.begin() + count * (count - 1) / 2;  // the first in the layout for `count` buttons

  if (hasPack) ReactiveViewLayer::Dispatcher::Dispatch(DeficitPackOffering());
  if (hasPack && !canBuy && !canFind) engine::log::Error("Error initializing CTAButtons");
  if (canBuy) {
    // Gets no text, so AddButton returns before setting a state; updateState puts the price on it
    // later.
    ctaBuy = AddButton(*container++, {}, {this, &CraftDeficitPopup::OnPurchaseButton});
    ctaBuy->SetMode(CTAButton::Mode::OneLineWithIcon);
    ctaBuy->SetDisableAudio(true);
  }
  if (canFind) ctaFind = AddButton(*container++, "ID_FIND", {this, &CraftDeficitPopup::OnFindButton});
  if (hasPack) {
    ctaPacks = AddButton(*container++, "ID_USE_PACKS", {this, &CraftDeficitPopup::OnPacksButton});
    ctaPacks->Owner().SetName("PacksButton");
  }
}

CTAButton* CraftDeficitPopup::AddButton(std::string_view container, std::string_view text,
                                        const Hux::Action<>& onClick) {
  CTAButton* button = StyleGuide::AddCtaButton(*Hux::Util::FindComponent<toolkit::Widget>(&Owner(), container));
  button->SetOnClickCallback(onClick);
  if (text.empty()) return button;
  button->SetMode(CTAButton::Mode::OneLine);
  button->SetState(Localizer::ToUpper(Localizer::GetString(text)), {}, {}, CTAButton::Style::Active,
                   CTAButton::StyleColor::Secondary);
  return button;
}

void CraftDeficitPopup::updateState() {
  if (!ctaBuy) return;
  // Hidden rather than removed, because a later Refresh may bring a price back.
  ctaBuy->Owner().SetActive(m_gemCost != LocalGameExchange::kNoPrice);
  ctaBuy->SetStateForPurchase(Localizer::FormatInteger(m_gemCost), {}, StyleGuide::HC_ICON_PATH(),
                              /*canBuyThrough=*/true, LocalPlayerUtils::hc() >= m_gemCost);
}

void CraftDeficitPopup::OnPurchaseButton() {
  if (Instance() != this) return;  // a previous tap has closed it
  BugsnagNox::LeaveBreadcrumb("CraftDeficitPopup::OnPurchaseButton");
  if (!m_initInfo.purchaseCallback) return;
  // Closing the popup is left to the callback. Use no members after this call, since the callback
  // can close the popup.
  if (LocalPlayerUtils::hc() >= m_gemCost) return m_initInfo.purchaseCallback();
  CloseWindow();
  CloseAll();
  StoreWindow::Open(/*debugMode=*/false, StoreTab::Currency);
}

// If the opener has set no `findCallback`, just closes the popup. Otherwise opens the finder for goods that are found
// on the map, and calls `findCallback` for others.
void CraftDeficitPopup::OnFindButton() {
  if (Instance() != this) return;
  if (!findTarget || !m_initInfo.findCallback) return CloseWindow();
  // A copy, because the id is still needed after CloseWindow, when the card can be gone.
  const std::string item = findTarget->m_gotoItem;
  if (!LocalItemUtils::ShouldUseFinder(item)) return m_initInfo.findCallback(findTarget.Get());
  CloseWindow();
  Finder::FinderControllerView::Open(item);
}

void CraftDeficitPopup::OnPacksButton() {
  // Looked up again instead of kept from SetupWindow, since the inventory may have changed;
  // without a fitting pack the tap does nothing. Both values are locals and so outlast
  // CloseWindow.
  const auto [pack, requiredAmount] = GetApplicableResourcePack();
  if (Instance() != this || !pack) return;
  CloseWindow();
  ItemPackUtils::OpenSelector(*pack, requiredAmount);
}
