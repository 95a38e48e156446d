#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/region/data/BuildingRequirementData.h"
#include "client/region/RegionManager.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/CTAButton.h"

// A building in the build menu: what it looks like, what it needs, and the button that builds it.
class BuildingCard : public engine::Component {
 public:
  // CARD_WIDTH: width of a requirement.
  static constexpr int CARD_MINIMUM_WIDTH = 300, CARD_WIDTH = 88, CARD_MARGIN = 16;
  static constexpr float PRESS_EFFECT_DURATION = 0.2f, UNLOCKED_GLOW_ALPHA = 0.5f;
  static constexpr int stencilRange = 5;

  bool ResizeToFitContent = false;
  engine::Vector3 ScrollerPosition{0};  // position in the menu, without animations

  // Without a delay, the content is loaded immediately. Otherwise the card stays empty until `deferredDelay` seconds
  // after `Activate`.
  void Initialize(const BuildingConfig& config, int index, float deferredDelay);
  void Activate();
  void Refresh();

  const BuildingConfig& Config() const { return *buildingConfig; }
  bool IsUnlocked() const { return unlocked; }  // all requirements except the costs are met
  toolkit::Widget& Widget() const { return *widget; }
  engine::SceneObject& BuildingContainer() const { return *buildingContainer; }
  const engine::Vector3& BuildingContainerTargetScale() const { return buildingContainerTargetScale; }
  engine::SceneObject& ArrowTarget() const { return *arrowReference; }

  Hux::Action<BuildingCard*> OnClickBuildingCard;  // called when the build button is tapped
  Hux::Action<> OnResize;

  void AddTapVFX(engine::Vector2 touchPos);  // `touchPos` is in screen coordinates
  void FadeOutGlow(float delay);
  // Adapts the look of any building's model to a card.
  static void PrepareForBuildCard(engine::SceneObject& model, bool isDesaturated);
  // Fits the model of a building that covers `cells` cells into the container.
  static void PlaceModel(engine::SceneObject& model, engine::SceneObject& container, int cells);

  static void describe(auto& type) {
    using Card = BuildingCard;
    Fields<&Card::ResizeToFitContent>(type);
    type.field("bg", &Card::bg).ref("BG");
    type.field("infoContainerWidget", &Card::infoContainerWidget).ref("InfoContainer");
    Fields<&Card::nameLabel, &Card::moreInfoContainer, &Card::subtextLabelLong, &Card::bottomContainer,
           &Card::subtextLabel, &Card::neededLabel, &Card::buildTimeContainer, &Card::buildTimeValueLabel,
           &Card::buildTimeIcon>(type);
    type.field("requirementsContainer", &Card::requirementsContainer).ref("RequirementsGrid");
    Fields<&Card::requirementsLabel, &Card::jewelContainer>(type);
    type.field("infoSprite", &Card::infoSprite).ref("InfoToggle");
    Fields<&Card::buildingContainer, &Card::newBuildingVfx, &Card::glowBorderVfx, &Card::TapVfx, &Card::StencilMask,
           &Card::landscape, &Card::border, &Card::spinner, &Card::arrowReference>(type);
  }

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;
  void OnDestroy() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  using Requirement = BuildingRequirementData;
  enum class CardLockState { Unset, Locked, Unlocked };
  enum class InfoText { Gameplay, Lore };
  struct Row {
    Requirement data;
    Ref<CostButton> button;
  };

  engine::Routine InitializeLater();
  void InitializeNow();
  void ShowContent(bool isShown);
  void FillTexts();
  void AddBuildButton();

  // ---- Requirements (BuildingCardRequirements.cpp)
  void MakeRequirementCards();
  void MakeCostItemCard(const Requirement& data, const BuildingConfig* required = nullptr);
  void RefreshRequirementsState();
  void RefreshLockedState();
  void RefreshRequirementsVisibility();
  void RefreshRowIcons();
  void OnGoTo(CostButton* button);

  void UpdateCardWidth();
  void MakeBuildingGeo();
  void OnModel(const RegionManager::Model& model);
  void PrepModelForBuildCard(bool isDesaturated);

  void RefreshViewState();
  void RefreshBuildButton();
  void RefreshNewMark();
  void TransitionInfoVisibility(InfoText mode);
  void FadeGlow(const engine::Color& color, float duration, float delay = 0);
  int GetStencilRef() const { return cardIndex % stencilRange + 1; }

  void OnInventoryChange(std::string_view, std::int32_t) { pendingRefresh = true; }
  void OnInfoClicked(engine::SceneObject*);
  void OnCtaClick();
  void OnCtaPress(bool isPressed);

  const BuildingConfig* buildingConfig = nullptr;
  int cardIndex = 0;
  float deferredDelay = 0;
  bool m_activated = false;  // the content is loaded or being loaded

  std::vector<Row> requirements;              // shown in the grid
  std::optional<Requirement> sc_requirement;  // shown on the build button
  std::string requirementsString;             // lists the missing buildings
  int requirementVisCount = 0;
  float nameLabelWidth = 0;
  bool unlocked = false;
  bool pendingRefresh = false;
  CardLockState m_cardLockState = CardLockState::Unset;  // state in which the rows were last drawn
  InfoText m_infoTextMode = InfoText::Gameplay, m_infoTextModeTarget = InfoText::Gameplay;

  Ref<engine::SceneObject> buildingModel;
  std::optional<bool> desaturate;  // whether the model is gray; absent: not set yet
  int modelQueue = -1;             // the model's render queue; -1: not set yet
  Ref<CTAButton> ctaButton;
  Ref<engine::SceneObject> tapVfxInstance;
  engine::Vector3 buildingContainerTargetScale{1};

  // ---- Widgets of the template
  Ref<toolkit::Widget> widget, infoContainerWidget, moreInfoContainer, bottomContainer, buildTimeContainer,
      jewelContainer, glowBorderVfx;
  Ref<toolkit::Label> nameLabel, subtextLabelLong, subtextLabel, neededLabel, buildTimeValueLabel, requirementsLabel;
  Ref<toolkit::Sprite> bg, landscape, buildTimeIcon, infoSprite, border;
  Ref<toolkit::TextureWidget> StencilMask;
  Ref<engine::SceneObject> requirementsContainer, buildingContainer, newBuildingVfx, TapVfx, spinner, arrowReference;
};
