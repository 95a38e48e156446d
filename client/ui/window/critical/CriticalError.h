#pragma once

#include <string>
#include <vector>

#include "client/ui/window/Window.h"

namespace Hux {

struct CriticalErrorConfigData {
  Function<std::string> TemplateNameGetter = [] { return std::string("CriticalError"); };
  std::string LayerName = "Critical";
};

// Tells the player what has to be answered before the game can go on:
//
//   CriticalError::Open("ID_FATAL_ERROR_HEADLINER", "ID_NO_SPACE", false, {"ID_RETRY"}, [](int button) { ... });
//
// Texts may be identifiers.
class CriticalError : public Window {
 public:
  static constexpr int CloseButtonIndex = -1;

  static inline CriticalErrorConfigData CriticalErrorConfig;

  // The callback gets the place of the pressed button among the labels, or CloseButtonIndex when the window closed in
  // another way.
  static WindowInfoPtr Open(const std::string& title, const std::string& body, bool showCloseButton,
                            const std::vector<std::string>& buttonLabels = {}, const Action<int>& callback = {});
  static int GetPressedButtonIndex(const WindowInfoPtr& windowInfo);

  void SetupWindow() override;

 protected:
  struct InitInfo : WindowInitInfo {
    std::string title = "Missing", body = "Missing";
    bool closeButton = true;
    std::vector<std::string> buttonLabels;
  };
  virtual InitInfo GetDefaultInitInfo() const { return {}; }  // for who opens the window by its name alone

 private:
  void SetUpButtons(const std::vector<std::string>& labels);
  void ListenTo(engine::SceneObject& button, int index);
  void OnPressed(int index);
};

}  // namespace Hux
