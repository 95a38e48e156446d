#pragma once

#include <memory>
#include <utility>

#include "client/ui/kit/ReactHost.h"

// A dialog that shows only a view, without a frame. `showBG` adds a background that closes it when tapped.
class ReactModalLite : public Hux::Window {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    ReactiveViewLayer::ElementPtr view;
    bool showBG = false;
  };

  template <class T>
  static Hux::WindowInfoPtr Open(typename T::Properties props = {}, bool showBG = false) {
    const auto info = std::make_shared<InitInfo>();
    info->sourceName = ReactHost::SourceName<T>();
    info->view = ReactHost::Element<T>(engine::TypeName<T>(), {}, std::move(props));
    info->showBG = showBG;
    return Open(info);
  }

  void SetupWindow() override;
  virtual void OnClickBackground(engine::SceneObject* clickedObject);

  static void describe(auto& type) { Fields<&ReactModalLite::Background>(type); }

 private:
  static Hux::WindowInfoPtr Open(const std::shared_ptr<InitInfo>& info);

  engine::Ref<engine::SceneObject> Background;
};
