/*
 * Wraps the CTAButton prefab as a view, so that properties describe the button. Mounting fetches
 * the component, and from then on each update passes all the properties to it again through
 * Refresh.
 */
#include "client/ui/kit/CTAButtonView.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

ElementPtr CTAButtonView::Element(std::string id, Properties props) {
  return ViewContext::Element<CTAButtonView>(std::move(id), "UI/SharedComponents/UI01/CTAButton", std::move(props));
}

ElementPtr CTAButtonView::OneLineContainerSized(std::string id, Properties props) {
  props.mode = CTAButton::Mode::OneLine;
  // Takes effect while width and height are both 0; a size set in the properties wins.
  props.useContainerBounds = true;
  return Element(std::move(id), std::move(props));
}

ElementPtr CTAButtonView::Render() {
  auto root = GetComponentRoot();
  if (props->bannerStyle == BannerStyle::FirstTimeRewards) {
    // The name must match the one bannerWidget is bound to, or FitSize could not place the banner.
    root->Add(Prefab("Banner", "UI/SharedComponents/BannerFirstTimeReward"));
  }
  return root;
}

void CTAButtonView::ComponentDidMount() {
  ctaButton = refGameObject->Get<CTAButton>();
  Refresh();
}

void CTAButtonView::SetLabels(const std::string& label1, const std::string& label2) {
  // The properties stay unchanged, so labels set through SetLabel1 or SetLabel2 last until the
  // next Refresh.
  ctaButton->SetState(label1, label2, props->icon, props->style, props->color);
}

void CTAButtonView::Refresh() {
  // Comes first, because the texts and the content scale go to the layout of the current mode.
  ctaButton->SetMode(props->mode);
  SetLabels(props->label1, props->label2);
  FitSize();
  ctaButton->SetDisableAudio(props->disableAudio);
  ctaButton->EnableNotificationBadge(props->showNotifBadge);
  ctaButton->SetOnClickCallback(props->onClick);
  if (props->contentScale != 0) ctaButton->SetContentScale(props->contentScale);
  if (props->turnOnVfx) {
    ctaButton->TurnOnVfx();
  } else {
    ctaButton->TurnOffVfx();
  }
}

void CTAButtonView::FitSize() {
  int width = props->width, height = props->height;
  const engine::SceneObject* parent = refGameObject->Parent();
  const auto* container =
      parent && !width && !height && props->useContainerBounds ? parent->Get<toolkit::Widget>() : nullptr;
  if (container) {
    width = container->Width();
    height = container->Height();
  }
  if (width && height) {
    ctaButton->SetDimensions(width, height);
  } else if (width) {
    ctaButton->SetWidth(width);
  } else if (height) {
    ctaButton->SetHeight(height);
  }
  // Uses the size worked out above, where 0 still means unchanged: width 300 without a height
  // gives (-158, 10).
  if (bannerWidget) bannerWidget->Owner().SetLocalPosition({-width / 2 - 8, height / 2 + 10, 0});
}
