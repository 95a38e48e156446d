/*
 * Implements small components that work independently of each other, plus a function that
 * localizes a whole tree of labels. Most of them compare a condition with the last applied state
 * in every frame and touch the scene only when it has changed.
 */
#include "client/ui/kit/Behaviours.h"

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/ui/window/Window.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

using engine::SceneObject;
using engine::Vector3;
using Hux::Localizer;

REGISTER_CLASS(UIReactiveBackgroundElement, engine::Component);
REGISTER_CLASS(ShowOnEnter, engine::Component);
REGISTER_CLASS(LocalizeDialogue, engine::Component);
REGISTER_CLASS(SetActiveBasedOnParentPanelAlpha, engine::Component);
REGISTER_CLASS(SetLayerToGUI3D, engine::Component);
REGISTER_CLASS(EnableOnTouch, engine::Component);
REGISTER_CLASS(HideInEditor, engine::Component);
REGISTER_CLASS(DisableOnSave, engine::Component);
REGISTER_CLASS(DragTargetController, engine::Component);

void UIReactiveBackgroundElement::OnUpdate() {
  constexpr float kMinDistance = 0.1f;
  const Vector3 position = Owner().LocalPosition();
  // Each frame covers a tenth of the remaining distance, which alone would never end. From 10
  // units away, movement stops after 44 frames, about 0.097 short of the target.
  if (glm::distance(position, targetPosition) < kMinDistance) return;
  Owner().SetLocalPosition(engine::Lerp(position, targetPosition, 0.1f));
}

void ShowOnEnter::OnCreate() {
  const MainGameCamera* camera = MainGameCamera::Instance();
  // Without a camera the renderers stay as they are.
  if (camera) cameraTransform = &camera->Owner();
  // The plane is computed once, so it doesn't follow the object if that moves later.
  clipPlane = engine::Plane::Through(Owner().Position(), Owner().Up());
  OnUpdate();
}

void ShowOnEnter::OnUpdate() {
  if (!cameraTransform) return;
  const bool isAbove = glm::dot(clipPlane.normal, cameraTransform->Position()) + clipPlane.distance > 0;
  // The two flags should be opposites; only when they are equal is `show` outdated. A camera
  // exactly on the plane doesn't count as above.
  if (isAbove != show) return;
  show = !isAbove;
  for (const auto& renderer : childRenderers) {
    if (renderer) renderer->SetEnabled(show);
  }
}

void LocalizeDialogue::OnStart() {
  for (const auto& label : {label1, label2, label3, label4}) {
    if (label) label->SetText(Localizer::GetString(label->Text()));
  }
}

void LocalizationUtil::LocalizeUI(const SceneObject& object, bool trim) {
  std::vector<toolkit::Label*> labels;
  // Inactive labels are included, so parts that are shown later are localized too.
  object.GetAllInChildren(labels, engine::Inactive::Included);
  for (toolkit::Label* label : labels) {
    if (!label->Text().starts_with("ID_")) continue;
    const std::string text = Localizer::GetString(label->Text());
    label->SetText(trim ? std::string(engine::Trim(text)) : text);
  }
}

void SetActiveBasedOnParentPanelAlpha::OnCreate() {
  // Matches the initial objectIsActive, so that the first update sees a change only if the panel
  // is visible.
  if (Object) Object->SetActive(false);
}

void SetActiveBasedOnParentPanelAlpha::OnUpdate() {
  if (!Object) return;
  // Repeated until a panel is found, so the object may be attached to one later. Until then it
  // stays hidden.
  if (!panel) panel = Owner().GetInParents<toolkit::Panel>();
  const bool isSeen = panel ? panel->alpha > 0.5f : objectIsActive;
  if (isSeen == objectIsActive) return;
  objectIsActive = isSeen;
  Object->SetActive(isSeen);
}

void SetLayerToGUI3D::OnUpdate() {
  const int layer = Hux::Window::Config.GUI3DLayer;
  // Comparing the own layer first avoids walking through all children in every frame.
  if (Owner().Layer() != layer) Hux::Util::SetLayerRecursive(&Owner(), layer);
}

void EnableOnTouch::OnPress(bool isDown) {
  // Releasing is ignored, so the target stays visible after the touch.
  if (!isDown) return;
  engine::log::Info("DOING THE CLICKKKKKKK");
  if (TargetGameObject) TargetGameObject->SetActive(true);
}
