#pragma once

#include <memory>

#include "client/devtools/zoo/ZooLocalState.h"
#include "client/ui/view/ViewContext.h"
#include "client/ui/window/Window.h"

// The window on top of the viewer. It renders its views again whenever their data has changed.
class ZooMapUI : public Hux::Window {
 public:
  struct InitInfo {
    std::shared_ptr<ZooLocalState> localState;
  };

  void SetupWindow() override;
  void MarkViewAsDirty(ZooLocalState&) { doesViewNeedUpdate = true; }
  bool DoesViewNeedUpdate() const { return doesViewNeedUpdate; }
  void UpdateView();

 protected:
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  std::shared_ptr<ZooLocalState> localState_;  // null if the window was opened without its init data
  bool doesViewNeedUpdate = false;
  ReactiveViewLayer::ViewContext::Parameters viewContextParams;
};
