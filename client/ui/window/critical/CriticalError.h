#pragma once

#include <string>
#include <vector>

#include "client/ui/window/Window.h"

namespace Hux {

struct CriticalErrorConfigData {
  Function<std::string> TemplateNameGetter = [] { return std::string("CriticalError"); };
  std::string LayerName = "Critical";
};

// Shows an error that the player has to answer before the game can go on:
//
//   CriticalError::Open("ID_FATAL_ERROR_HEADLINER", "ID_NO_SPACE", false, {"ID_RETRY"}, [](int button) { ... });
//
// The title, the body and the labels can be texts or text ids.
class CriticalError : public Window {
 public:
  static constexpr int CloseButtonIndex = -1;

  static inline CriticalErrorConfigData CriticalErrorConfig;

  // The callback gets the index of the pressed button, or CloseButtonIndex if the window closed in another way.
  static WindowInfoPtr Open(const std::string& title, const std::string& body, bool showCloseButton,
                            const std::vector<std::string>& buttonLabels = {}, const Action<int>& callback = {});
  static int GetPressedButtonIndex(const WindowInfoPtr& windowInfo);

  void SetupWindow() override;
  void DeferredReposition();  // arranges the parts of the object "Transition", if the template has one

 protected:
  struct InitInfo : WindowInitInfo {
    std::string title = "Missing", body = "Missing";
    bool closeButton = true;
    std::vector<std::string> buttonLabels;
  };
  virtual InitInfo GetDefaultInitInfo() const { return {}; }  // used if the window is opened by name, without data

 private:
  void SetUpButtons(const std::vector<std::string>& labels);
  void ListenTo(engine::SceneObject& button, int index);
  void OnPressed(int index);
};

}  // namespace Hux
