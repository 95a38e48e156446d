#pragma once

#include <string_view>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/view/ViewContext.h"
#include "client/ui/window/WindowTest.h"

// Fixture for tests that show templates of the kit on a screen.
struct KitTest : Hux::WindowTest {
  KitTest() { Hux::SetUpTexts(Hux::Language::English); }

  template <class T>
  T* Show(std::string_view address) {
    return Hux::Util::AddChild(windows->GetUiRoot(), BundleManager::Load(address))->Get<T>();
  }
  // Renders the element below `parent`, and waits for its templates. Returns false if that takes too long.
  bool Render(const ReactiveViewLayer::ElementPtr& element, engine::SceneObject* parent) {
    bool isThere = false;
    ReactiveViewLayer::ViewContext::RenderHierarchy(element, parent, {}, [&] { isThere = true; });
    return Until([&] { return isThere; });
  }

  // Creates an empty object that the camera sees.
  engine::SceneObject* Create(const char* name, engine::SceneObject* parent = nullptr) {
    if (!parent) parent = windows->GetUiRoot();
    engine::SceneObject* object = engine::SceneObject::Create(name, parent);
    object->SetLayer(parent->Layer());
    return object;
  }
  // `offset`: units from the position of the object.
  void TapOn(const engine::SceneObject& object, engine::Vector2 offset = engine::Vector2(0)) {
    game.RunFrames(2);
    const auto* eye = windows->GetUiRoot()->Get<engine::Camera>();
    game.Tap(engine::Vector2(eye->WorldToScreen(object.ToWorld({offset, 0}))));
  }
};
