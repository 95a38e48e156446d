#pragma once

#include "client/ui/kit/ReactHost.h"

// A dialog with a frame, as large as the view in it needs, and a title:
//
//   ReactModal::Open<RecipeList>("ID_RECIPES", "", "UI/SharedComponents/RecipeList", {.building = id});
class ReactModal : public Hux::Window {
 public:
  struct InitInfo : Hux::WindowInitInfo {
    std::string title, subtitle;  // without one, the frame keeps no room for it
    ReactiveViewLayer::ElementPtr view;
    Hux::Action<> onCancel;  // the player has tapped beside it, and it has closed
  };

  template <class T>
  static Hux::WindowInfoPtr Open(const std::string& title, const std::string& subtitle, const std::string& modalPrefab,
                                 typename T::Properties props = {}, const Hux::Action<>& onCancel = {}) {
    const auto info = std::make_shared<InitInfo>();
    info->sourceName = ReactHost::SourceName<T>();
    info->title = title;
    info->subtitle = subtitle;
    info->view = ReactHost::Element<T>(engine::TypeName<T>(), modalPrefab, std::move(props));
    info->onCancel = onCancel;
    return Open(info);
  }
  // That view's own, whatever lies above it.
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
  float cameAt_ = 0;  // by the time of the game
};
