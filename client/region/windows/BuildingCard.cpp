/*
 * Runs one card of the build menu, from its creation until its model goes back to the pool. A card
 * is filled either at once or, if it has a delay, after Activate, showing a spinner meanwhile.
 * Filling sets the texts, requirements, button and lock state, and then asks the region for the
 * model, whose arrival draws the final look. Later changes only set pendingRefresh, and
 * OnLateUpdate turns them into one refresh for the frame. Taps on the button are handed on through
 * OnClickBuildingCard.
 */
#include "client/region/windows/BuildingCard.h"

#include <algorithm>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/VFXManager.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/commands/RegionCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/DurationBuffUtils.h"
#include "client/ui/kit/UIModels.h"
#include "client/ui/kit/UIUtils.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/render/ShaderLODController.h"
#include "engine/core/SetIfChanged.h"
#include "engine/render/ParticleSystem.h"
#include "toolkit/controls/ButtonScale.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(BuildingCard, engine::Component);

using engine::SceneObject;

// The constant serves as brightness: it fills red, green and blue, while the color's own alpha
// stays 1. No glow is therefore black, not transparent.
static constexpr float kGlow = BuildingCard::UNLOCKED_GLOW_ALPHA;
static const engine::Color kUnlockedGlow{kGlow, kGlow, kGlow, 1}, kNoGlow{0, 0, 0, 1};

// ---- Creation and destruction

void BuildingCard::OnCreate() {
  widget = Owner().Get<toolkit::Widget>();
  // The card stays hidden until Initialize or Activate shows it, so that no unfilled prefab
  // appears.
  widget->SetRendering(false);
  jewelContainer->SetRendering(false);
  StencilMask->SetRendering(false);
  newBuildingVfx->SetActive(false);
  spinner->SetActive(false);
  buildingContainerTargetScale = buildingContainer->LocalScale();
}

// Keeps a pointer to the config, which therefore has to outlive the card. With a delay, this only
// stores the values, and Activate must follow. Without one, the card is filled now, and
// m_activated is set so that a later Activate does nothing.
void BuildingCard::Initialize(const BuildingConfig& config, int index, float delay) {
  buildingConfig = &config;
  cardIndex = index;
  deferredDelay = delay;
  widget->SetRendering(false);
  if (delay > 0) return;
  m_activated = true;
  InitializeNow();
}

// The flag lets only the first call start the routine. A second run would subscribe the listeners
// and add the button twice.
void BuildingCard::Activate() {
  // Runs on even if another window covers the list.
  if (!std::exchange(m_activated, true)) Hux::Coroutines::Run(this, InitializeLater());
}

// Shows the card's frame with a spinner first, and fills it after the delay. Staggered delays
// spread the cost of filling many cards.
engine::Routine BuildingCard::InitializeLater() {
  ShowContent(false);
  widget->SetAlpha(1);
  widget->SetRendering(true);
  co_await engine::Seconds(deferredDelay);
  ShowContent(true);
  InitializeNow();
}

void BuildingCard::ShowContent(bool isShown) {
  for (toolkit::Widget* part : {moreInfoContainer.Get(), buildTimeContainer.Get(), infoContainerWidget.Get()}) {
    part->SetRendering(isShown);
  }
  neededLabel->SetRendering(isShown);
  spinner->SetActive(!isShown);
}

// The order matters. The texts and requirements come before the width, which is measured from
// them. The button and the lock state come before the model, because without a region OnModel runs
// at once and RefreshViewState uses both.
void BuildingCard::InitializeNow() {
  widget->SetRendering(true);
  // Neighboring cards use different stencil values, so that an effect clipped to one does not show on the next.
  auto mask = engine::MakeAsset<engine::Material>(*StencilMask->GetMaterial());
  // The value is set on a copy of the material, since changing the shared one would change the
  // other cards too.
  mask->SetInt("_StencilReference", GetStencilRef());
  StencilMask->SetMaterial(mask);
  FillTexts();
  MakeRequirementCards();
  WYL::NoxInventoryListener::OnInventoryChange += {this, &BuildingCard::OnInventoryChange};
  toolkit::Listener::Get(infoSprite->Owner()).onClick += AudioSelect::Add({this, &BuildingCard::OnInfoClicked});
  AddBuildButton();
  neededLabel->SetRendering(false);
  RefreshLockedState();
  RefreshRequirementsVisibility();
  UpdateCardWidth();
  MakeBuildingGeo();
}

void BuildingCard::FillTexts() {
  nameLabel->SetText(buildingConfig->FlavorName());
  // Measured once here, as UpdateCardWidth needs it again on each refresh and the name does not
  // change.
  nameLabelWidth = nameLabel->PrintedSize().x;
  subtextLabel->SetText("ID_UI_NO_REQUIREMENTS_NEEDED");
  subtextLabel->SetColorLookupName(StyleGuide::textLightAlpha70Id);
  subtextLabelLong->SetText(buildingConfig->FlavorInfo());
  const auto buildTime = DurationBuffUtils::GetBuildDurationBuffInfoBuildingConfigId(buildingConfig->id);
  DurationBuffViewUtils::UpdateDurationLabel(*buildTimeValueLabel, buildTime, StyleGuide::textLight(), {});
}

void BuildingCard::AddBuildButton() {
  ctaButton = StyleGuide::AddCtaButton(bottomContainer->Owner(), -6);
  // The index makes the name distinct within the menu, so that one card's button can be looked up,
  // such as "Button0" for the first.
  ctaButton->Owner().SetName("Button" + std::to_string(cardIndex));
  ctaButton->Owner().SetLocalPosition({0, -60, 0});
  ctaButton->SetOnClickCallback({this, &BuildingCard::OnCtaClick});
  ctaButton->SetOnPressCallback({this, &BuildingCard::OnCtaPress});
  auto& press = ctaButton->GetButton()->Owner().GetOrAdd<toolkit::ButtonScale>();
  // A press scales the whole card and not just the button.
  press.tweenTarget = &Owner();
  press.duration = PRESS_EFFECT_DURATION;
}

void BuildingCard::OnDestroy() {
  // The inventory event does not belong to the card, so the handler must be removed before the
  // card is gone.
  WYL::NoxInventoryListener::OnInventoryChange -= {this, &BuildingCard::OnInventoryChange};
  RegionManager* region = RegionManager::Instance();
  // The model is borrowed from the region's pool. It is returned only if the region still exists
  // and a model ever arrived.
  if (region && buildingModel) region->ReturnToBuildingPoolContainer(*buildingModel);
}

// ---- In each frame

void BuildingCard::OnLateUpdate() {
  // The flag is cleared before the refresh runs, so a request made during it is kept for the next
  // frame. Several requests in one frame cost a single refresh.
  if (std::exchange(pendingRefresh, false)) Refresh();
  if (buildingModel) UIUtils::DrawInFrontOf(*buildingModel, *bg, modelQueue);
  if (!tapVfxInstance) return;
  if (tapVfxInstance->IsActive()) {
    // The effect is not a child of the card, so it is moved along with its anchor in each frame,
    // for instance while the list scrolls.
    tapVfxInstance->SetPosition(TapVfx->Position());
  } else {
    tapVfxInstance = nullptr;
  }
}

// The steps depend on each other: the requirements decide the lock, both decide which requirement
// cards are visible, their number sets the width, and the look is drawn from the result.
void BuildingCard::Refresh() {
  m_cardLockState = CardLockState::Unset;  // so that the requirements are drawn again
  RefreshRequirementsState();
  RefreshLockedState();
  RefreshRequirementsVisibility();
  UpdateCardWidth();
  RefreshViewState();
}

void BuildingCard::UpdateCardWidth() {
  if (!ResizeToFitContent) return;
  // The wider of the requirement row and the name counts. Three visible requirements take 3 *
  // CARD_WIDTH, unless the name is longer; then come the margins and the minimum width.
  const int content = std::max(requirementVisCount * CARD_WIDTH, static_cast<int>(nameLabelWidth));
  const int width = std::max(content + 2 * CARD_MARGIN, CARD_MINIMUM_WIDTH);
  // OnResize is raised only for a real change, which spares the list a new layout on each refresh.
  if (width == widget->Width()) return;
  widget->SetWidth(width);
  if (OnResize) OnResize();
}

// ---- The model

void BuildingCard::MakeBuildingGeo() {
  RegionManager* region = RegionManager::Instance();
  // Without a region there is no model, but the empty result still passes through OnModel so that
  // the card gets its look.
  if (!region) return OnModel({});
  region->GetBuildPopupBuilding(*buildingConfig, {this, &BuildingCard::OnModel});
}

void BuildingCard::OnModel(const RegionManager::Model& model) {
  if (model) {
    // A building without a footprint counts as one cell.
    const RegionPos cells = buildingConfig->BoundingFootprint().value_or(RegionPos(1, 1));
    buildingModel = model;
    PlaceModel(*model, *buildingContainer, std::max(cells.px, cells.py));
  }
  RefreshViewState();
}

void BuildingCard::PlaceModel(SceneObject& model, SceneObject& container, int cells) {
  constexpr float kSize = 5;
  model.SetParent(&container, SceneObject::Keep::Local);
  model.SetLocalPosition(engine::Vector3(0));
  model.SetLocalRotation(engine::kNoRotation);
  // The longer side fills the container: a 2 by 3 building has 3 cells and gets a scale of 5 / 3,
  // about 1.67. The lower bound of 1 prevents a division by zero.
  model.SetLocalScale(engine::Vector3(kSize / static_cast<float>(std::max(cells, 1))));
  model.SetActive(true);
  // The model takes over the container's layer throughout, so that the camera that draws the card
  // draws the model as well.
  Hux::Util::SetLayerRecursive(&model, container.Layer());
}

void BuildingCard::PrepModelForBuildCard(bool isDesaturated) {
  // This runs on each refresh, so the costly walk through the model is skipped when its look is
  // already right.
  if (!buildingModel || desaturate == isDesaturated) return;
  desaturate = isDesaturated;
  // The queue remembered for DrawInFrontOf belongs to the old shaders and is dropped before they
  // are switched.
  modelQueue = -1;
  PrepareForBuildCard(*buildingModel, isDesaturated);
}

// Turns a model made for the map into one for a card. Parts that a model lacks are skipped, and
// the inactive variant stands in for a locked building.
void BuildingCard::PrepareForBuildCard(SceneObject& model, bool isDesaturated) {
  const auto showPart = [&](const char* part, bool isShown) {
    SceneObject* object = Hux::Util::GetObjectExactMatch(&model, part);
    if (object) object->SetActive(isShown);
    return object;
  };
  showPart("RegionOnly", false);
  showPart("NightContainer", false);
  showPart("InactiveContainer", isDesaturated);
  SceneObject* active = showPart("ActiveContainer", !isDesaturated);
  for (const auto* sparks : Hux::Util::FindAllComponents<engine::ParticleSystem>(active)) {
    sparks->Owner().SetActive(false);
  }
  for (auto* renderer : Hux::Util::FindAllComponents<engine::Renderer>(&model)) {
    ShaderLODController::SwitchToDesaturated(*renderer, isDesaturated);
  }
  // This comes after the loop, so that it applies to the shaders chosen there.
  UIUtils::SetChildrenShadersToUIMode(model, true);
}

// ---- Appearance

void BuildingCard::RefreshViewState() {
  using Guide = StyleGuide;
  const char* light = unlocked ? Guide::textLightId : Guide::textLightAlpha30Id;
  buildTimeValueLabel->SetColorLookupName(light);
  buildTimeIcon->SetColorLookupName(light);
  infoSprite->SetColorLookupName(light);
  subtextLabelLong->SetColorLookupName(unlocked ? Guide::textLightAlpha70Id : Guide::textLightAlpha30Id);
  nameLabel->SetGradient(unlocked);
  bg->SetSpriteName(unlocked ? "ui_01_cardNormal_01" : "ui_01_cardDisabled_01");
  landscape->SetShader(unlocked ? nullptr : engine::Shader::Find("HuxG/UI/BlendColoredGreyscale"));
  const bool isLore = m_infoTextModeTarget == InfoText::Lore;
  if (unlocked) {
    infoSprite->SetSpriteName(isLore ? "ui_01_infoPressed_01" : "ui_01_infoNormal_01");
  } else {
    infoSprite->SetSpriteName(isLore ? "ui_01_infoFlatPressed_01" : "ui_01_infoFlatNormal_01");
  }
  // The text about needing nothing is shown only on an unlocked card whose list of requirements is
  // empty.
  subtextLabel->SetRendering(unlocked && requirements.empty());
  requirementsLabel->SetText(requirementsString);
  requirementsLabel->SetRendering(!unlocked && !requirementsString.empty());
  RefreshBuildButton();
  FadeGlow(unlocked ? kUnlockedGlow : kNoGlow, PRESS_EFFECT_DURATION);
  border->SetColor(unlocked ? Guide::secondary() : kUnlockedGlow);
  RefreshNewMark();
  PrepModelForBuildCard(!unlocked);
  TransitionInfoVisibility(m_infoTextModeTarget);
  RefreshRowIcons();
}

void BuildingCard::RefreshBuildButton() {
  ctaButton->Owner().SetActive(unlocked);
  const std::string build = Hux::Localizer::ToUpper(Hux::Localizer::GetString("ID_BUILD"));
  if (!sc_requirement) {
    ctaButton->SetMode(CTAButton::Mode::OneLine);
    // Without a cost in this currency, the button shows the plain word and counts as affordable.
    return ctaButton->SetStateForPurchase(build, {}, {}, /*canBuyThrough=*/true, /*enoughCurrency=*/true);
  }
  const DisplayableGood* currency = RulesFacade::Instance().GetDisplayableGoodById(sc_requirement->spend.data, {});
  ctaButton->SetMode(CTAButton::Mode::TwoLinesWithIcon);
  ctaButton->SetStateForPurchase(build, StyleGuide::FormatInt(sc_requirement->need),
                                 currency->IconPath(LocalPlayerUtils::Faction()), /*canBuyThrough=*/true,
                                 sc_requirement->meetsRequirement());
}

// Marks a building that the player sees unlocked for the first time, and records that it was seen.
void BuildingCard::RefreshNewMark() {
  // The answer is kept in a variable because it must be read before the command is queued and is
  // used for both marks after it.
  const bool isNew = unlocked && !LocalBuildingUtils::HasSeen(buildingConfig->id);
  if (isNew) ZindleManager::QueueCommand(std::make_shared<Zindle::Region::SeenBuilding>(buildingConfig->id));
  jewelContainer->SetRendering(isNew);
  newBuildingVfx->SetActive(isNew);
}

void BuildingCard::TransitionInfoVisibility(InfoText mode) {
  // Without a change of mode nothing is started, so an ordinary refresh does not restart the
  // fades.
  if (!engine::SetIfChanged(m_infoTextMode, mode)) return;
  const bool isLore = mode == InfoText::Lore;
  // The two containers cross-fade, so the description takes the place of the requirements and the
  // button.
  toolkit::AlphaTween::Begin(moreInfoContainer->Owner(), StyleGuide::QUICK_FADE_DURATION, isLore ? 1 : 0);
  toolkit::AlphaTween::Begin(bottomContainer->Owner(), StyleGuide::QUICK_FADE_DURATION, isLore ? 0 : 1);
}

void BuildingCard::FadeGlow(const engine::Color& color, float duration, float delay) {
  toolkit::ColorTween::Begin(glowBorderVfx->Owner(), duration, color)->delay = delay;
}
void BuildingCard::FadeOutGlow(float delay) { FadeGlow(kNoGlow, PRESS_EFFECT_DURATION, delay); }

// ---- Input

void BuildingCard::OnInfoClicked(SceneObject*) {
  // Only the target mode changes here. The sprite and the fades follow in OnLateUpdate, through
  // the same refresh as other changes.
  pendingRefresh = true;
  m_infoTextModeTarget = m_infoTextModeTarget == InfoText::Lore ? InfoText::Gameplay : InfoText::Lore;
}

void BuildingCard::OnCtaClick() { OnClickBuildingCard(this); }

void BuildingCard::OnCtaPress(bool isPressed) {
  // The glow returns to the resting color of the current lock state, not to the one it had when
  // the press began.
  const engine::Color& releasedGlow = unlocked ? kUnlockedGlow : kNoGlow;
  FadeGlow(isPressed ? engine::Color(1) : releasedGlow, PRESS_EFFECT_DURATION);
}

void BuildingCard::AddTapVFX(engine::Vector2 touchPos) {
  // The mask has to be drawn for its stencil value to exist; the shock wave below is clipped
  // against it.
  StencilMask->SetRendering(true);
  if (const engine::Camera* uiCamera = CameraUtils::UICamera())
    TapVfx->SetPosition(uiCamera->ScreenToWorld({touchPos, 0}));
  const engine::Vector3 position = TapVfx->LocalPosition();
  // Converting from the screen yields some depth, which is set to 0 so that the anchor lies in the
  // card's plane.
  TapVfx->SetLocalPosition({position.x, position.y, 0});
  tapVfxInstance = VFXManager::CreateFX("ui_buildMenuCTAVFX", TapVfx->Position(), engine::kNoRotation,
                                        engine::Vector3(1), {}, /*max=*/1000);
  if (auto* wave = Hux::Util::FindComponentUnder<engine::ParticleSystem>(tapVfxInstance, "shockWave")) {
    // The value goes into the effect's own material, so that effects on neighboring cards keep
    // theirs.
    wave->OwnMaterial()->SetInt("_StencilReference", GetStencilRef());
  }
  // The glow jumps to white and then fades to its resting color, taking twice as long as after a
  // press.
  glowBorderVfx->SetColor(engine::Color(1));
  FadeGlow(kUnlockedGlow, 2 * PRESS_EFFECT_DURATION);
}
