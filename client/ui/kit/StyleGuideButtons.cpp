/*
 * Creates the shared buttons, places them in standard windows and attaches press effects. The
 * functions for CTA and social buttons go through AddFrom, which makes sure the prefabs are held,
 * adds a child and returns its component; the caller then sets the size. Window buttons share one
 * placement formula that differs only in the sign of the side. Press effects share one helper that
 * reuses an effect already on the object.
 */
#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/session/settings/SocialButton.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/StyleGuide.h"
#include "toolkit/controls/ButtonColor.h"
#include "toolkit/controls/ButtonOffset.h"
#include "toolkit/controls/ButtonScale.h"

// Held for the whole run once loaded, so later buttons need no load.
static engine::Held<engine::SceneObject> CTAButtonPrefab, SocialButtonPrefab;

// Each prefab is tested separately, so repeated calls are cheap and a load that gave nothing is
// tried again.
void StyleGuide::PreloadPrefabs() {
  if (!CTAButtonPrefab) CTAButtonPrefab = BundleManager::Load("UI/SharedComponents/UI01/CTAButton");
  if (!SocialButtonPrefab) SocialButtonPrefab = BundleManager::Load("UI/SharedComponents/UI01/SocialButton");
}

// `prefab` must stay a reference: callers pass the static handle while it may still be empty, and
// PreloadPrefabs fills it before Get() reads it. A copy would remain empty for the first button.
template <class T>
static T* AddFrom(const engine::Held<engine::SceneObject>& prefab, engine::SceneObject& container) {
  StyleGuide::PreloadPrefabs();
  engine::SceneObject* button = Hux::Util::AddChild(&container, prefab.Get());
  return button ? button->Get<T>() : nullptr;
}

CTAButton* StyleGuide::AddCtaButton(SceneObject& container, float bonusWidth) {
  auto* button = AddFrom<CTAButton>(CTAButtonPrefab, container);
  // The cast drops a fraction: a bonus of 10.7 gives 292, not 293.
  button->SetWidth(static_cast<int>(CTA_BUTTON_WIDTH + bonusWidth));
  return button;
}

CTAButton* StyleGuide::AddCtaButton(toolkit::Widget& containerWidget) {
  auto* button = AddFrom<CTAButton>(CTAButtonPrefab, containerWidget.Owner());
  button->SetDimensions(containerWidget.Width(), containerWidget.Height());
  return button;
}

CTAButton* StyleGuide::AddCtaButtonNarrow(SceneObject& container, float bonusWidth) {
  auto* button = AddFrom<CTAButton>(CTAButtonPrefab, container);
  button->SetDimensions(static_cast<int>(CTA_BUTTON_WIDTH + bonusWidth), 64);
  button->SetTwoLineContentScale(0.75f);
  return button;
}

CTAButton* StyleGuide::AddCtaButtonSecondaryNarrow(SceneObject& container, float bonusWidth) {
  CTAButton* button = AddCtaButtonNarrow(container, bonusWidth);
  button->SetState({}, {}, {}, CTAButton::Style::Active, CTAButton::StyleColor::Secondary);
  return button;
}

SocialButton* StyleGuide::AddSocialButton(toolkit::Widget& containerWidget) {
  auto* button = AddFrom<SocialButton>(SocialButtonPrefab, containerWidget.Owner());
  // The size is set on the widget beside the SocialButton component, on the same object.
  button->Owner().Get<toolkit::Widget>()->SetDimensions(containerWidget.Width(), containerWidget.Height());
  return button;
}

CostButton* StyleGuide::AddCostButton(SceneObject& container) {
  return CostItemFactory::AddCostItem(container, {}, /*useGoTo=*/true);
}

// ---- Buttons at the bottom of a standard window

CTAButton* StyleGuide::AddCtaButtonToWindow(SceneObject& container, int columns, float yOffset, float bonusWidth) {
  auto* button = AddFrom<CTAButton>(CTAButtonPrefab, container);
  AlignCtaBottomRight(*button, columns, yOffset, bonusWidth);
  return button;
}

// `side` is 1 for right and -1 for left. The position is local to the button's parent and measured
// from its center; STANDARD_CONTENT_YOFFSET isn't added.
static void PlaceAtBottom(CTAButton& btn, int columns, float yOffset, float bonusWidth, float side) {
  using Guide = StyleGuide;
  const float columnsWidth = static_cast<float>(columns) * (Guide::COLUMN_WIDTH + Guide::COLUMN_BUFFER);
  // There is one gap fewer than columns, so the last is taken off: 3 * 110 - 16 = 314.
  const float width = columnsWidth - Guide::COLUMN_BUFFER + bonusWidth;
  btn.SetWidth(static_cast<int>(width));
  // Half the free space moves the center so that the edges meet: (1304 - 314) / 2 = 495 sideways
  // and -(534 - 88) / 2 = -223 down.
  btn.Owner().SetLocalPosition({side * (Guide::STANDARD_CONTENT_WIDTH - width) / 2,
                                yOffset - (Guide::STANDARD_CONTENT_HEIGHT - Guide::CTA_BUTTON_HEIGHT) / 2, 0});
}
void StyleGuide::AlignCtaBottomRight(CTAButton& btn, int columns, float yOffset, float bonusWidth) {
  PlaceAtBottom(btn, columns, yOffset, bonusWidth, 1);
}
void StyleGuide::AlignCtaBottomLeft(CTAButton& btn, int columns, float yOffset, float bonusWidth) {
  PlaceAtBottom(btn, columns, yOffset, bonusWidth, -1);
}

// ---- Press effects

template <class Kind>
static Kind* AddPressFeedback(engine::SceneObject* pressTarget, engine::SceneObject* tweenTarget) {
  if (!pressTarget) return nullptr;
  Kind& feedback = pressTarget->GetOrAdd<Kind>();
  // Null leaves the target as it is, so a repeated call can't reset it by accident.
  if (tweenTarget) feedback.tweenTarget = tweenTarget;
  return &feedback;
}

void StyleGuide::AddButtonScale(SceneObject* pressTarget, SceneObject* tweenTarget) {
  AddPressFeedback<toolkit::ButtonScale>(pressTarget, tweenTarget);
}
void StyleGuide::AddButtonOffset(SceneObject* pressTarget, SceneObject* tweenTarget) {
  AddPressFeedback<toolkit::ButtonOffset>(pressTarget, tweenTarget);
}
void StyleGuide::UpdateButtonOffset(SceneObject* pressTarget, SceneObject* tweenTarget) {
  AddButtonOffset(pressTarget, tweenTarget);
}

void StyleGuide::AddButtonColorForOverlay(SceneObject* pressTarget, const Color& pressColor, SceneObject* tweenTarget) {
  using enum toolkit::Feedback::State;
  auto* feedback = AddPressFeedback<toolkit::ButtonColor>(pressTarget, tweenTarget);
  if (!feedback) return;
  // Every state but Pressed gets zero alpha, so the overlay shows only during a press.
  for (const auto state : {Normal, Hover, Disabled}) feedback->SetColor(state, Color{0, 0, 0, 0});
  feedback->SetColor(Pressed, pressColor);
}
