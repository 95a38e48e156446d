#pragma once

#include <memory>
#include <utility>

#include "client/ui/kit/ReactHost.h"

// A dialog for a view that slides in by itself. A tap beside it closes it.
class ReactSlideModal : public Hux::Window {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    ReactiveViewLayer::ElementPtr view;
  };

  template <class T>
  static Hux::WindowInfoPtr Open(typename T::Properties props = {}) {
    const auto info = std::make_shared<InitInfo>();
    info->sourceName = ReactHost::SourceName<T>();
    info->view = ReactHost::Element<T>("ModalContent", {}, std::move(props));
    return Open(info);
  }

  void SetupWindow() override;
  virtual void OnClickBackground(engine::SceneObject* clickedObject);

 private:
  static Hux::WindowInfoPtr Open(const std::shared_ptr<InitInfo>& info);
};
