#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/ViewComponent.h"

// One side of a card: two lines, and whatever is placed below them.
struct DetailsContent {
  std::string title;     // what the entity is doing
  std::string subtitle;  // the entity's name

  ReactiveViewLayer::ElementPtr contentTop, contentCenter, contentFull, contentBottom;  // any may be null
  std::optional<CTAButtonView::Properties> buttonData;  // only shown on cards with two sides
  Hux::Action<> onHeaderClicked;
};

// Texts between the two sides of a card, which are updated every second.
struct DetailsLabels {
  std::string label1, label2;              // at the top
  std::string labelBottom1, labelBottom2;  // at the bottom
};

struct DetailsViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<DetailsContent> panels;  // one, or the two sides of a battle
  std::optional<CTAButtonView::Properties> centerButtonData;
  Hux::Function<DetailsLabels> getLabelProperties;  // called once a second
};

// A card of the details window, for a single entity or both sides of a battle.
class DetailsView : public ReactiveViewLayer::View<DetailsViewProperties> {
 public:
  using ContentProperties = DetailsContent;
  using LabelProperties = DetailsLabels;
  static constexpr const char* kDetailWidgetPrefab = "UI/SharedComponents/WorldDetails/DetailsWidget";
  static constexpr const char* kCenterContentPrefab = "UI/SharedComponents/DetailsDoublePaneContent";
  static constexpr int kSinglePanelWidget = 400;  // width of one side

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void AddPanel(ReactiveViewLayer::ViewElement& card, const std::string& slot, const ContentProperties& content,
                toolkit::Label::Alignment alignment);
  static void AddButton(ReactiveViewLayer::ViewElement& card, const std::string& slot,
                        const std::optional<CTAButtonView::Properties>& button);
  void UpdateFromProps();
  void OncePerSecond();

  ReactiveViewLayer::Child<toolkit::Widget> parent{this, "Background"};
  ReactiveViewLayer::Child<toolkit::Label> label1{this, "Label1"}, label2{this, "Label2"},
      bottomLabel1{this, "BottomLabel1"}, bottomLabel2{this, "BottomLabel2"};
};

struct DetailsContentViewProperties : ReactiveViewLayer::GameObjectProperties {
  toolkit::Label::Alignment alignment{};
  DetailsContent contentProps;
};

// One side of a card.
struct DetailsContentView : ReactiveViewLayer::View<DetailsContentViewProperties> {
  static constexpr const char* kDetailContentWidgetPrefab = "UI/SharedComponents/WorldDetails/DetailsContentWidget";

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnHeaderClicked();
};

// A small card with a number and its description.
struct StatCardView {
  struct Properties {
    std::string description, value;
  };
  static constexpr const char* kPrefab = "UI/SharedComponents/WorldDetails/StatCard";
  static constexpr int kWidth = 180, kHeight = 64;

  static ReactiveViewLayer::ElementPtr CreateElement(std::string id, const Properties& props);
};
