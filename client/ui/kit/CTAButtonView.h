#pragma once

#include <string>
#include <utility>

#include "client/ui/kit/CTAButton.h"
#include "client/ui/view/ViewComponent.h"

struct CTAButtonProperties : ReactiveViewLayer::GameObjectProperties {
  enum class BannerStyle { None, FirstTimeRewards };  // shown over the top left corner

  std::string label1, label2;
  CTAButton::Mode mode = CTAButton::Mode::OneLine;
  CTAButton::Style style = CTAButton::Style::Active;
  CTAButton::StyleColor color = CTAButton::StyleColor::Primary;
  std::string icon;
  bool useContainerBounds = false;  // fills the parent widget if no size is set
  bool disableAudio = false;
  int width = 0, height = 0;  // 0: unchanged
  float contentScale = 0;     // 0: unchanged
  Hux::Action<> onClick;
  bool showNotifBadge = false;
  bool turnOnVfx = false;
  BannerStyle bannerStyle = BannerStyle::None;
};

// A CTAButton for views:
//
//   root->Add(CTAButtonView::Element("Collect", {.label1 = "ID_UI_COLLECT",
//                                                .onClick = {this, &HarvesterCard::OnCollect}}));
class CTAButtonView : public ReactiveViewLayer::View<CTAButtonProperties> {
 public:
  using BannerStyle = Properties::BannerStyle;

  static ReactiveViewLayer::ElementPtr Element(std::string id, Properties props);
  static ReactiveViewLayer::ElementPtr CreateElement(std::string id, Properties props) {
    return Element(std::move(id), std::move(props));
  }
  // Returns a button with one line of text, as large as the parent widget.
  static ReactiveViewLayer::ElementPtr OneLineContainerSized(std::string id, Properties props);

  void SetLabel1(const std::string& label) { SetLabels(label, props->label2); }
  void SetLabel2(const std::string& label) { SetLabels(props->label1, label); }

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { Refresh(); }

 private:
  void SetLabels(const std::string& label1, const std::string& label2);
  void Refresh();
  void FitSize();

  engine::Ref<CTAButton> ctaButton;
  ReactiveViewLayer::Child<toolkit::Widget> bannerWidget{this, "Banner"};
};
