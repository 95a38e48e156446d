#pragma once

#include <optional>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/hud/UpgradeBarViewComponent.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/ViewComponent.h"

struct WindowHeaderProperties : ReactiveViewLayer::GameObjectProperties {
  // What the right button does: it closes all popups, or acts as the back key.
  enum class RightButtonMode { Close, Back };

  std::string title, subtitle;
  float alpha = 1;
  int upgradeLevel = -1;        // -1: none is shown
  engine::Value upgradeObject;  // a std::shared_ptr<BuildingData>, or a WindowHeader::PropertyProvider
  bool wantsNavButtons = false;
  bool wantsTitleNavButtons = false;  // arrows to the previous and the next item
  bool isRendering = true;
  std::optional<CTAButtonView::Properties> leftButtonProps;  // replaces the back button
  RightButtonMode rightButtonMode = RightButtonMode::Close;
};

// Actions: the player has tapped an arrow beside the title.
struct TitleNavLeftButtonTapped {};
struct TitleNavRightButtonTapped {};

// The bar at the top of the screen that all popups share: titles, and the buttons that lead back or close.
class WindowHeader : public ReactiveViewLayer::View<WindowHeaderProperties> {
 public:
  using ElementPtr = ReactiveViewLayer::ElementPtr;

  // What a popup puts into the header.
  struct PopupProperties {
    ElementPtr centerElement;
    engine::Vector3 label1Offset{0};  // offset of the title
  };
  using PropertyProvider = Hux::Function<PopupProperties>;

  static WindowHeader* Instance();                // the latest one, or null
  std::string GetUpgradeBuildingType() const;     // empty if the header shows no building
  engine::Ref<toolkit::Sprite> UpgradeBarButton;  // upgrades the building; null if there is none

  ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  template <class T>
  using Child = ReactiveViewLayer::Child<T>;

  void UpdateFromProps();
  void UpdateStatusLight();
  void Reposition();
  void OnBack();
  void OnClose();

  Child<engine::SceneObject> containerMainGO{this, "ContainerMain"};
  Child<UpgradeBarViewComponent> upgradeBar{this, "UpgradeBar"};
  Child<toolkit::Widget> levelIndicator{this, "LevelIndicator"};
  Child<toolkit::Label> levelIndicatorLabel{this, "LevelIndicatorLabel"};
  Child<toolkit::Widget> levelIndicatorStatus{this, "LevelIndicatorStatus"};
  Child<toolkit::Label> label1{this, "Label1"}, label2{this, "Label2"};
  std::optional<PopupProperties> popupProperties;
};
