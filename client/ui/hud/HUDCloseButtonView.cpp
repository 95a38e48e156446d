/*
 * Builds the close button from its prefab in the upper right corner and, on a tap, switches the
 * game to the region mode.
 */
#include "client/ui/hud/HUDCloseButtonView.h"

#include "client/modes/GameModeCog.h"

using WylGameplay::GameModeCog;

ReactiveViewLayer::ElementPtr HUDCloseButtonView::Render() {
  auto root = GetComponentRoot();
  // renderButton only switches the widget's active state; the element is added either way.
  root->Add(Prefab("HUDCloseButtonWidget", kPrefab,
                   GOP()
                       .SetWidgetSize(width, height)
                       .SetActive(props->renderButton)
                       .SetLocalPosition({screen->RightWithSafeZone() - width, screen->Top() - height, 0})))
      ->Add(Bind("ButtonClose", GOP().SetOnClick(this, &HUDCloseButtonView::OnClicked)));
  return root;
}

void HUDCloseButtonView::OnClicked() { GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_REGION); }
