/*
 * Runs the build menu from its HUD button to the handover of a chosen building for placement.
 * SetupWindow creates and lays out the cards, and the intro transition then moves in the first
 * ones and starts a coroutine that reports their arrival. A tap on a card is checked first and
 * leads to the outro, a dialog or a floating text. The outro only animates and closes the window;
 * TeardownWindow starts the placement from the building, touch position and purchase choice that
 * were stored in members beforehand.
 */
#include "client/region/windows/BuildPopup.h"

#include <algorithm>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/CurveManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tours/TourManager.h"
#include "client/region/BaseManager.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/windows/BuildQueueModal.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/BackgroundManager.h"
#include "client/world/render/SceneHelper.h"
#include "client/world/render/ShaderLODController.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/input/Input.h"
#include "toolkit/motion/Tweens.h"

static const HUDScreen buildMenu({.name = "BuildButton",
                                  .icon = "pic_build",
                                  .text = "ID_BUILD",
                                  .order = 10,
                                  .flag = HUDVisibilityFlags::BuildUI,
                                  .feature = FeatureKillManager::BUILD_MENU,
                                  .element = GameElement::BUILD_UI,
                                  .place = HUDButton::Place::Base,
                                  .badge = NotificationJewel::DisplayValue::BuildOptions,
                                  .open = [] { BuildPopup::Open(); }});
// Uses the same DisplayValue as the badge of the HUD button above, which ties this count to that
// button.
static const JewelCount buildOptions(NotificationJewel::DisplayValue::BuildOptions,
                                     &LocalBuildingUtils::BuildingsToBuild, [](NotificationJewel& jewel) {
                                       jewel.Watch(&BaseManager::onNewBuilding);
                                       jewel.Watch(&BaseManager::onSeenBuilding);
                                       jewel.Watch(&BaseManager::onAddBuilding);
                                     });
REGISTER_CLASS(BuildPopup, NoxPopup);

using toolkit::AlphaTween;
using toolkit::PositionTween;
using toolkit::ScaleTween;

// Carries the callbacks of Open through the window manager to NotifyCardsArrived, which reads them
// back from the window's init info.
struct BuildPopup::InitInfo : Hux::WindowInitInfo {
  Hux::Action<> OnFirstCardRestingCb, OnFirstPageRestingCb;
};

// Set by SetupWindow and cleared by TeardownWindow, so Instance() finds the menu only between
// these two.
static engine::Ref<BuildPopup> openBuildMenu;

BuildPopup* BuildPopup::Instance() { return openBuildMenu.Get(); }

Hux::WindowInfoPtr BuildPopup::Open(const Hux::Action<>& onFirstCardRestingCb,
                                    const Hux::Action<>& onFirstPageRestingCb) {
  // Without a region manager there can be no active placement to respect, so the menu opens.
  if (const RegionManager* region = RegionManager::Instance(); region && region->IsBuildingPlacementModeActive()) {
    WylCommon::WylLogger::GetLogger<BuildPopup>().Warn("Can't open BuildPopup while build mode is active.");
    return nullptr;
  }
  const auto info = std::make_shared<InitInfo>();
  info->sourceName = "BuildPopup.Open";
  info->OnFirstCardRestingCb = onFirstCardRestingCb;
  info->OnFirstPageRestingCb = onFirstPageRestingCb;
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "BuildPopup", info);
}

// ---- Opening and closing

void BuildPopup::SetupWindow() {
  openBuildMenu = this;
  ShaderLODController::Initialize();
  ScrollView->onDragStarted += {this, &BuildPopup::OnDragStarted};
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, Hux::Localizer::GetString("ID_BUILD"));
  // Must come before Reposition, which chooses the scroll panel's position by whether these
  // buttons are active.
  FilterButtons->SetActive(false);
  Reposition();
  // The cards must exist before the first filter runs, because it copies BuildOptions and gives
  // each card its resting position, which the intro needs later.
  InitCards();
  OnClickFilter1();
  TourManager::Instance().HidePreviousPointer();
  if (auto* views = ReactiveViewLayer::ViewStateTracker::Instance()) {
    m_viewState = views->Push(ReactiveViewLayer::ViewState::ViewMode::BuildingUI);
  }
  NoxPopup::SetupWindow();
  Owner().Get<toolkit::Panel>()->SetAlpha(0);
  AlphaTween::Begin(Owner(), StyleGuide::QUICK_FADE_DURATION, 1);
  // The cards start invisible, so that they do not show at their resting places before IntroCards
  // begins their entrance.
  for (const auto& card : BuildOptions) card->Widget().SetAlpha(0);
}

void BuildPopup::InitCards() {
  for (const BuildingConfig* config : GetBuildOptions()) {
    const int index = static_cast<int>(BuildOptions.size());
    const int indexOutsideView = index - maxCards;
    auto* card = Hux::Util::AddChild(CardContainer, BuildCardPrefab)->Get<BuildingCard>();
    card->OnClickBuildingCard += {this, &BuildPopup::HandleClickBuildOption};
    // The last argument is 0 for the first six cards and then grows by 0.1 per card: index 5 gives
    // 0, index 6 gives 0.01 and index 8 gives 0.21.
    card->Initialize(*config, index, indexOutsideView < 0 ? 0 : static_cast<float>(indexOutsideView) * 0.1f + 0.01f);
    // A card that changes its width shifts those after it, so the whole row is laid out again.
    card->OnResize += {this, &BuildPopup::PlaceCards};
    BuildOptions.emplace_back(card);
  }
}

void BuildPopup::TeardownWindow() {
  ShaderLODController::ProcessDisable();
  NoxPopup::TeardownWindow();
  CalloutUI::HidePointer(m_pointerKey);
  // The exchange empties the member, so the state pushed in SetupWindow is popped once and not
  // kept afterwards.
  if (auto* views = ReactiveViewLayer::ViewStateTracker::Instance()) views->Pop(std::exchange(m_viewState, nullptr));
  openBuildMenu = nullptr;
  RegionManager* region = RegionManager::Instance();
  // Placement starts only if a building was chosen. Closing the menu in any other way leaves
  // m_doingOutro false and ends here. The region is checked again because it may have gone or
  // become unready while the outro ran.
  if (m_doingOutro && region && region->StateReady) {
    region->BeginBuildingPlacement(*m_selectedBuilding, m_touchPos, m_buyMissing);
  }
}

// ---- Card list

BuildingCard* BuildPopup::FindCard(std::string_view buildingConfigId) const {
  // Searches all cards rather than the filtered ones, so a card that the current tab hides is
  // found too.
  return engine::Find(BuildOptions, buildingConfigId,
                      [](const auto& card) -> std::string_view { return card->Config().id; });
}

// Cards outside the view are only loaded when the player begins to scroll.
void BuildPopup::OnDragStarted() {
  // Runs once per window, whether a drag or CalloutOption comes first. With six cards or fewer the
  // loop has nothing to do.
  if (std::exchange(m_dragStarted, true)) return;
  for (std::size_t i = maxCards; i < BuildOptions.size(); ++i) BuildOptions[i]->Activate();
}

void BuildPopup::Filter(int tab) {
  FilteredBuildOptions = BuildOptions;
  if (tab > 0) {
    // Tab 1 removes the cards that are not unlocked, and tab 2 those that are. Tab 0 skips this
    // and keeps the full copy.
    std::erase_if(FilteredBuildOptions, [tab](const auto& card) { return card->IsUnlocked() != (tab == 1); });
  }
  for (int i = 0; i < 3; ++i) {
    const engine::SceneObject* button = FilterButtons->Find(fmt::format("Button{}", i + 1));
    // The tabs count from 0 but the button names from 1, so tab 0 belongs to Button1. The two
    // outer buttons use other sprites than the middle one.
    const bool isEdge = i != 1, isSelected = i == tab;
    const char* selectedName = isEdge ? StyleGuide::snTabEdgeSelected : StyleGuide::snTabSelected;
    const char* unselectedName = isEdge ? StyleGuide::snTabEdgeUnselected : StyleGuide::snTabUnselected;
    button->Get<toolkit::Sprite>()->SetSpriteName(isSelected ? selectedName : unselectedName);
    button->Find("Label")->Get<toolkit::Label>()->SetColor(isSelected ? StyleGuide::textLight()
                                                                      : StyleGuide::textDark());
  }
  ApplyFilter();
}

void BuildPopup::ApplyFilter() {
  for (const auto& card : BuildOptions) {
    card->Owner().SetActive(engine::Contains(FilteredBuildOptions, card));
  }
  // Comes after the cards are switched on or off and before the scroll position is reset, so that
  // the reset applies to the new row.
  PlaceCards();
  noneLabel->Owner().SetActive(FilteredBuildOptions.empty());
  HandleOnReposition();
}

void BuildPopup::ExitTimeOfDayOverride() {
  if (!std::exchange(m_hasExitedTimeOfDay, true)) SceneHelper::ExitTodOverride(0);
}

// Lays out the filtered cards from left to right and fills what is left of the row with the blank
// card. x is the left edge of the next widget, while positions are centers. With a gap of 10 and
// widths of 100 and 60, the centers are at 60 and 150, and x ends at 190.
void BuildPopup::PlaceCards() {
  constexpr float kGap = StyleGuide::STANDARD_MARGIN, kDepth = 500;  // models need depth in front of other widgets
  float x = kGap;
  const auto placeNext = [&](toolkit::Widget& widget) {
    const float width = static_cast<float>(widget.Width());
    const engine::Vector3 center(x + width / 2, 0, kDepth);
    widget.Owner().SetLocalPosition(center);
    x += width + kGap;
    return center;
  };
  // The position is also stored in the card, because the intro and outro animations move to and
  // from it. Cards that are filtered out keep their earlier value.
  for (const auto& card : FilteredBuildOptions) card->ScrollerPosition = placeNext(card->Widget());
  const float room = StyleGuide::STANDARD_CONTENT_WIDTH - x + kGap;
  const bool hasRoom = room > 0;
  blankCard->Owner().SetActive(hasRoom);
  // A full row needs no filler, so the blank card stays inactive and is not placed.
  if (!hasRoom) return;
  blankCard->SetWidth(static_cast<int>(room));
  for (const char* part : {"Icon", "Why"}) {
    blankCard->Owner().Find(part)->SetActive(room >= BuildingCard::CARD_MINIMUM_WIDTH);  // so that the text fits
  }
  placeNext(*blankCard);
}

void BuildPopup::Reposition() {
  ScrollViewPanel->SetLocalPosition(FilterButtons->IsActive() ? FilterOpenPos : FilterClosedPos);
}

// ---- Card animations

template <class Kind>
static void Animate(engine::SceneObject& object, const auto& to, float duration, const engine::Curve& curve,
                    float delay) {
  Kind* tween = Kind::Begin(object, duration, to);
  tween->curve = curve;
  tween->delay = delay;
}

void BuildPopup::OnIntroTransitionBegin() {
  NoxPopup::OnIntroTransitionBegin();
  IntroCards(CurveManager::Instance().CardIntroDelayStart);
  StartRoutine(NotifyCardsArrived());
}

void BuildPopup::WindowReEntry() {
  NoxPopup::WindowReEntry();
  // Returning to the window replays the entrance without the initial delay. NotifyCardsArrived is
  // not started again, so the callbacks of Open are not repeated.
  IntroCards(0);
}

void BuildPopup::IntroCards(float delay) {
  const CurveManager& curves = CurveManager::Instance();
  // Only the first six cards move in. Card i starts i times CardIntroDelay after the first, and
  // its building begins to grow CardBuildingScaleDelay later still.
  for (std::size_t i = 0; i < std::min<std::size_t>(BuildOptions.size(), maxCards); ++i) {
    const BuildingCard& card = *BuildOptions[i];
    engine::SceneObject& object = card.Owner();
    engine::SceneObject& building = card.BuildingContainer();
    card.Widget().SetAlpha(0);
    Animate<AlphaTween>(object, 1.f, curves.CardIntroDuration, curves.CardIntroAlphaCurve, delay);
    // The card is moved away from its resting place first, so that the tween that follows brings
    // it back there.
    object.SetLocalPosition(card.ScrollerPosition + curves.CardIntroOffset);
    Animate<PositionTween>(object, card.ScrollerPosition, curves.CardIntroDuration, curves.CardIntroCurve, delay);
    building.SetLocalScale(engine::Vector3(0));
    Animate<ScaleTween>(building, card.BuildingContainerTargetScale(), curves.CardIntroDuration,
                        curves.BuildingIntroCurve, delay + curves.CardBuildingScaleDelay);
    delay += curves.CardIntroDelay;
  }
}

engine::Routine BuildPopup::NotifyCardsArrived() {
  constexpr float kCardsPerPage = 5;
  const auto info = Window::InitInfo<struct InitInfo>();
  const CurveManager& curves = CurveManager::Instance();
  const float nextCard = curves.CardIntroDelay;
  // The first card comes to rest after the start delay and one duration. The extra card delay
  // leaves a small margin before the callback.
  co_await engine::Seconds(curves.CardIntroDelayStart + curves.CardIntroDuration + nextCard);
  if (info && info->OnFirstCardRestingCb) info->OnFirstCardRestingCb();
  // Four more card delays make five in all since the first card came to rest. The sixth card
  // starts five delays after the first, so it has arrived by now as well.
  co_await engine::Seconds((kCardsPerPage - 1) * nextCard);
  if (info && info->OnFirstPageRestingCb) info->OnFirstPageRestingCb();
  // Set after the callbacks. A callout requested inside one of them is therefore still stored, and
  // the lines below pick it up at once.
  m_IntroComplete = true;
  if (const BuildingCard* card = FindCard(std::exchange(m_BuildingToPointTo, {})))
    m_pointerKey = PointAt(*card, /*duration=*/5);
}

// ---- Pointing at a card

std::string BuildPopup::CalloutOption(std::string_view buildingConfigId, float duration, std::string_view iconPath) {
  const BuildingCard* card = FindCard(buildingConfigId);
  if (!card) return {};
  // The target may lie beyond the first six cards, which are otherwise not loaded until the player
  // drags.
  OnDragStarted();
  UIUtils::MoveScrollToTarget(card->Owner(), *ScrollView);
  if (m_IntroComplete) {
    m_pointerKey = PointAt(*card, duration, iconPath);
    return m_pointerKey;
  }
  // Only one request is kept, so a later call during the intro replaces an earlier one.
  m_BuildingToPointTo = buildingConfigId;
  return {};
}

std::string BuildPopup::PointAt(const BuildingCard& card, float duration, std::string_view iconPath) {
  // Half the height shifts the arrow from the target's origin: a target 80 high gives an offset of
  // 40.
  const float height = static_cast<float>(card.ArrowTarget().Get<toolkit::Widget>()->Height());
  return CalloutUI::PointToUI(card.ArrowTarget(), {0, height / 2, -300}, CalloutUI::POINT_DOWN, duration, iconPath);
}

// ---- Choosing a building

void BuildPopup::HandleClickBuildOption(BuildingCard* card) {
  // Comes before the build check, so a disabled building stops here even if the player could
  // afford it.
  if (FeatureKillManager::IsFeatureDisabled(card->Config())) return FeatureKillManager::DisabledUI();
  using enum LocalPlayerUtils::BuildCheck;
  // The check is made at the moment of the tap, because goods, builders and prerequisites may have
  // changed since the card was created.
  const auto check = LocalPlayerUtils::CanBuildBuilding(LocalPlayerUtils::HomeBase()->baseId, card->Config().id);
  switch (check) {
    case Success: return DoOutro(*card);
    case CannotAffordCost: return OpenDeficit(*card);
    case BuildQueuesFull: BuildQueueModal::Open(BuildQueueModal::Style::QueuesFull); return;
    case InsufficientPrereq:
      return FloatingTextManager::SpawnTextUICenter(card->Widget(), ObstacleText(card->Config(), check));
    default:
      FloatingTextManager::SpawnTextUICenter(
          card->Widget(), fmt::format("Error: Unhandled building check: {}", engine::EnumName(check)));
  }
}

void BuildPopup::OpenDeficit(BuildingCard& card) {
  const auto buyMissing = [this, chosen = Ref<BuildingCard>(&card)] {
    // Must be set before the window closes, since TeardownWindow passes it on to the placement. A
    // direct tap on an affordable building leaves it false.
    m_buyMissing = true;
    DoOutro(*chosen);
    CraftDeficitPopup::Close();
  };
  CraftDeficitPopup::Open(card.Config().spends, {this, &BuildPopup::OnFindDeficit},
                          Hux::SafeAction::Wrap(this, buyMissing));
}

void BuildPopup::OnFindDeficit(CostButton* button) {
  // Copies, because the button is destroyed with its window.
  const std::string item = button->m_gotoItem, type = button->m_gotoType;
  CraftDeficitPopup::Close();
  // No outro has been started on this path, so the teardown does not begin a placement and the map
  // is free to look for the item.
  CloseWindow();
  HomeMapController::RegionFindItem(item, type);
}

// Returns the text about the first missing building.
static std::string MissingBuildingText(const BuildingConfig& config) {
  std::vector<std::string> types;
  std::vector<std::int32_t> levels;
  LocalPlayerUtils::GetMissingBuildingReqs(LocalPlayerUtils::HomeBase()->baseId, config, types, levels);
  // Types and levels are parallel lists, and entry 0 of each describes the same building. at()
  // throws on an empty list, so this may be called only when a prerequisite is really missing.
  const BuildingConfig* missing = RulesFacade::Instance().GetBuildingConfigForType(types.at(0), 0, /*allowFail=*/false);
  return Hux::Localizer::Substitute("ID_BUILDING_PLACEMENT_ERR_PREQREQ")
      .Param("buildingName", missing->FlavorName())
      .Param("number", std::to_string(levels.at(0)))
      .Build();
}

std::string BuildPopup::ObstacleText(const BuildingConfig& config, LocalPlayerUtils::BuildCheck check) {
  using Hux::Localizer;
  using enum LocalPlayerUtils::BuildCheck;
  switch (check) {
    case InsufficientLevel:
      return Localizer::Substitute("ID_CRAFTDEMO_PLACEMENT_ERR_LEVELREQ", "number", config.RequiredPlayerLevel);
    case NoConfig: return Localizer::Substitute("ID_CRAFTDEMO_PLACEMENT_ERR_NOSUCHBLDG", "buildingName", config.id);
    case InsufficientPrereq: return MissingBuildingText(config);
    default: return {};
  }
}

// ---- Transition to the placement

void BuildPopup::DoOutro(BuildingCard& card) {
  // A second tap during the outro is ignored, and the first building stays chosen.
  if (std::exchange(m_doingOutro, true)) return;
  m_selectedButton = &card;
  m_selectedBuilding = &card.Config();
  // Taken now because the pointer may have moved by the time the outro ends and TeardownWindow
  // hands the position to the placement.
  m_touchPos = engine::input::PointerPosition();
  Hux::Coroutines::Run(this, OutroCor());  // runs on even if another window covers this one
}

engine::Routine BuildPopup::OutroCor() {
  const CurveManager& curves = CurveManager::Instance();
  m_selectedButton->AddTapVFX(m_touchPos);
  // Blocks input for the rest of the outro, so that nothing else in the menu can be tapped while
  // the cards leave.
  OutroInputBlocker->SetActive(true);
  co_await engine::Seconds(curves.Phase1);
  OutroCards();
  co_await engine::Seconds(curves.Phase2);
  UpdateHeaderAlpha(0);
  co_await engine::NextFrame();
  if (auto* background = BackgroundManager::Instance()) background->FadeOutBackground(curves.Phase3);
  co_await engine::Seconds(curves.Phase3);
  // Closing comes last, because it leads to TeardownWindow and so to the placement. By then
  // Phase1, Phase2, one frame and Phase3 have passed.
  CloseWindow();
}

void BuildPopup::OutroCards() {
  constexpr std::size_t kMaxOnScreen = 9;
  const CurveManager& curves = CurveManager::Instance();
  float delay = 0;
  for (std::size_t i = 0; i < std::min(BuildOptions.size(), kMaxOnScreen); ++i) {
    BuildingCard& card = *BuildOptions[i];
    // Reverses the order of the intro: the building shrinks first, and its card fades and moves
    // away CardBuildingScaleDelay later.
    const float duration = curves.CardOutroDuration, cardDelay = delay + curves.CardBuildingScaleDelay;
    Animate<AlphaTween>(card.Owner(), 0.f, duration, curves.CardIntroAlphaCurve, cardDelay);
    Animate<PositionTween>(card.Owner(), card.ScrollerPosition + curves.CardOutroOffset, duration,
                           curves.CardIntroCurve, cardDelay);
    Animate<ScaleTween>(card.BuildingContainer(), engine::Vector3(0), duration, curves.BuildingOutroCurve, delay);
    card.FadeOutGlow(cardDelay);
    delay += curves.CardOutroDelay;
  }
}
