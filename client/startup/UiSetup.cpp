#include "client/startup/UiSetup.h"

#include "client/assets/TexturePoolManager.h"
#include "client/ui/text/UIColorLookupTable.h"
#include "client/ui/text/UILabelStylesManager.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/widgets/UIAtlasManager.h"
#include "client/ui/widgets/UIResolutionManager.h"
#include "client/ui/window/WindowManager.h"
#include "client/ui/window/focus/FocusManager.h"
#include "client/ui/window/layers/WindowLayerManager.h"

namespace Hux {

void SetUpWindows() {
  WindowManager::Config.InitializeAsynchronously = false;
  UI::WindowLayerManager::LoadConfig();
  engine::SceneObject* object = engine::SceneObject::Create("UI");
  object->KeepAcrossScenes();
  object->Add<UI::UIColorLookupTable>();
  object->Add<UI::UILabelStylesManager>();
  object->Add<CoreTexturePoolManager>();
  object->Add<UIAtlasManager>();
  object->Add<UIResolutionManager>();
  object->Add<ReactiveViewLayer::ViewStateTracker>();
  auto* windows = object->Add<WindowManager>();
  windows->Initialize();
  object->Add<FocusManager>()->SetWindowManager(windows);
}

}  // namespace Hux
