/*
 * Draws the icon for the current `isToggled` and reports a click with the opposite value, so the
 * picture changes when the owner renders again with new properties.
 */
#include "client/ui/kit/ToggleButtonView.h"

#include "client/fx/AudioClick.h"

ReactiveViewLayer::ElementPtr ToggleButtonView::Render() {
  auto root = GetComponentRoot();
  auto button = root->Add(Prefab("ToggleButton", kPrefab));
  button->Add(Bind("Collider", GOP().SetOnClick(this, &ToggleButtonView::OnToggleClicked)));
  button->Add(Bind("Icon", GOP().SetSpriteName(props->isToggled ? props->toggleOnSprite : props->toggleOffSprite)));
  return root;
}

void ToggleButtonView::OnToggleClicked() {
  // Without a listener, the click does not even make a sound.
  if (!props->onToggled) return;
  AudioClick::Play();
  props->onToggled(!props->isToggled);
}
