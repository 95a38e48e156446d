/*
 * Declares the view that shows a squad's map as a still picture, along with its properties. The
 * fog controller is a child that arrives through a callback, and two flags decide whether a
 * request for a picture is accepted.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/map/AvEFogHelper.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/sprites/TextureWidget.h"

struct AvEStratSnapProperties : ReactiveViewLayer::GameObjectProperties {
  // Must not be null: rendering and capturing dereference it unchecked.
  std::shared_ptr<const AvE::InstanceData> instanceData;
  WorldShared::HexGrid<std::uint8_t> openNodeMap;  // filled by AvEUtils::UpdateOpenNodeMap
};

// A picture of a squad's map from above, updated after each change.
class AvEStratSnapView : public ReactiveViewLayer::View<AvEStratSnapProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }
  void ComponentWillUnmount() override;

 private:
  void OnFogController(AvEFogController* controller);
  void OnFogInitialzed(const AvE::FogInitialized&);
  void UpdateFromProps();
  void StartCapture();
  static engine::Routine CaptureSoon(engine::Ref<AvEStratSnapView> view);
  void Capture();

  ReactiveViewLayer::Child<toolkit::TextureWidget> tex{this, "Texture"};
  ReactiveViewLayer::Child<AvEFogController> fogController{this, "FogController", &AvEStratSnapView::OnFogController};
  // Has a value only while there is a fog controller; OnFogController replaces it.
  std::optional<AvEFogHelper> fogHelper;
  bool initialized = false;  // true once the fog covers the map
  // True from an accepted request until the wait in CaptureSoon is over, which blocks further
  // requests meanwhile.
  bool isCapturing_ = false;
};
