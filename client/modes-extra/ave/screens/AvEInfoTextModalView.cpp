/*
 * Shows a modal with a title and an explanation that scrolls. Open starts the modal, whose Render
 * nests a scroll view in the prefab's container and puts the entry view inside it, so that the
 * text moves while the title stays in place.
 */
#include "client/modes-extra/ave/screens/AvEInfoTextModalView.h"

#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/ReactModalLite.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"

using ReactiveViewLayer::ElementPtr;

Hux::WindowInfoPtr AvEInfoTextModalView::Open() {
  return ReactModalLite::Open<AvEInfoTextModalView>({}, /*showBG=*/true);
}

ElementPtr AvEInfoTextModalView::Render() {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  SimpleScrollViewComponentProps scroller;
  // One config value sets both the visible size and the collider, so the two stay equal when the
  // config changes.
  scroller.width = scroller.colliderWidth = static_cast<float>(config.AvETextInfoScrollerViewWidth);
  scroller.height = scroller.colliderHeight = static_cast<float>(config.AvETextInfoScrollViewHeight);
  auto root = GetComponentRoot();
  auto modal = root->Add(Prefab("TextInfoView", "UI/SharedComponents/AvE/AvEInfoTextWidget"));
  modal->Add(Bind("Title", GOP().SetLabelText("ID_AVE_INFO_TITLE")));
  modal->Add(Bind("ScrollContainer"))
      ->Add(Element<SimpleScrollViewComponent>("Scroller", std::move(scroller)))
      ->Add(Element<AvEInfoTextEntryView>("InfoTextEntry"));
  return root;
}

ElementPtr AvEInfoTextEntryView::Render() {
  auto root = GetComponentRoot();
  // BySide takes the Tehlani text first and the Kovant text second.
  root->Add(Prefab("AvEInfoTextEntry", "UI/SharedComponents/AvE/AvEInfoTextEntryWidget", GOP(), Flags::PooledUI))
      ->Add(Bind("Body", GOP().SetLabelText(BySide("ID_AVE_INFO_BODY_TEHLANI", "ID_AVE_INFO_BODY_Kovant"))));
  return root;
}
