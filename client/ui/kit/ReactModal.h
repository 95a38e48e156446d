#pragma once

#include <memory>
#include <string>
#include <utility>

#include "client/ui/kit/ReactHost.h"
#include "client/ui/kit/TapPause.h"

// A dialog with a title, and a frame that fits the size of its view:
//
//   ReactModal::Open<RecipeList>("ID_RECIPES", "", "UI/SharedComponents/RecipeList", {.building = id});
class ReactModal : public Hux::Window {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    std::string title, subtitle;  // take no room if empty
    ReactiveViewLayer::ElementPtr view;
    Hux::Action<> onCancel;  // called after a tap beside the dialog has closed it
    float pauseSeconds = 0;  // how long taps beside the dialog are ignored at first
  };

  template <class T>
  static Hux::WindowInfoPtr Open(const std::string& title, const std::string& subtitle, const std::string& modalPrefab,
                                 typename T::Properties props = {}, const Hux::Action<>& onCancel = {},
                                 float pauseSeconds = 0) {
    const auto info = std::make_shared<InitInfo>();
    info->sourceName = ReactHost::SourceName<T>();
    info->title = title;
    info->subtitle = subtitle;
    info->view = ReactHost::Element<T>(engine::TypeName<T>(), modalPrefab, std::move(props));
    info->onCancel = onCancel;
    info->pauseSeconds = pauseSeconds;
    return Open(info);
  }
  // Closes the dialog with this view, even if others are above it.
  template <class T>
  static void Close() {
    Close(ReactHost::SourceName<T>());
  }

  void SetupWindow() override;
  virtual void OnClickBackground(engine::SceneObject* clickedObject);

 private:
  static Hux::WindowInfoPtr Open(const std::shared_ptr<InitInfo>& info);
  static void Close(const std::string& sourceName);
  void CalculateSize();

  std::shared_ptr<InitInfo> info_;
  TapPause pause_;
};
