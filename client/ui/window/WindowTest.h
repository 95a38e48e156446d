#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <string_view>

#include "client/assets/CoreAssets.h"
#include "client/core/text/Localizer.h"
#include "client/startup/UiSetup.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/app/Driver.h"
#include "engine/core/Await.h"
#include "engine/core/CountAllocations.h"
#include "engine/core/Text.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"

namespace Hux {

// Base of tests that need windows: a game with nothing but its window manager.
struct WindowTest : testing::Test {
  WindowTest() { WindowManager::Config.LoadWindowTemplatesAsynchronously = false; }
  ~WindowTest() override {
    WindowManager::Config = {};
    Localizer::Clear();  // other tests expect ids in place of texts
  }

  static const WindowLayer* Layer(std::string_view name) { return UI::WindowLayerManager::Instance()->GetByName(name); }
  // Registers a template with a window of class T, which can then be opened by name.
  template <class T = Window>
  engine::SceneObject* AddWindow(const std::string& layer, const std::string& name) {
    engine::SceneObject* window = engine::SceneObject::CreateTemplate(name);
    window->Add<T>();
    const std::string path = engine::ToLower(windows->GetWindowPath(Layer(layer), name));
    CoreAssets::Instance().Add(path, window, AssetSource::Resources);
    return window;
  }
  WindowInfoPtr Open(std::string_view layer, const std::string& name, const WindowInitInfoPtr& initData = {}) {
    return windows->Open(layer, name, initData);
  }
  // Runs frames until the condition is met, or an error has ended the game. Use it for conditions that depend on other
  // threads.
  bool Until(const std::function<bool()>& condition) {
    bool isMet = false;
    const auto isOver = [&] {
      isMet = condition();
      return isMet || engine::platform::IsQuitting();
    };
    engine::Await(isOver, [&] { game.RunFrames(1); });
    return isMet;
  }
  // Runs frames until no window is opening or closing.
  void Settle() {
    game.RunFrames(8);
    EXPECT_TRUE(Until([&] { return !windows->IsEnabled(); }));
  }
  // Runs frames until one needs no allocations, which means that all pictures have loaded. Returns false if an error
  // has ended the game.
  bool StopsAllocating() {
    return Until([] { return engine::CountAllocations([] { engine::World::Instance().Update(); }) == 0; });
  }
  // Waits until a part of the layer's top window exists, then taps it.
  void Tap(std::string_view layer, std::string_view path) {
    const engine::SceneObject* part = nullptr;
    const engine::SceneObject& window = *windows->Peek(Layer(layer))->screenObject;
    const auto find = [&] {
      part = window.Find(path);
      return part != nullptr;
    };
    ASSERT_TRUE(Until(find)) << path;
    game.RunFrames(2);
    game.Tap(engine::Vector2(windows->GetUiRoot()->Get<engine::Camera>()->WorldToScreen(part->Position())));
  }
  static bool IsOpen(const WindowInfoPtr& info) {
    return info->window && info->window->GetState() == Window::State::Open;
  }

  engine::Headless game;
  WindowManager* const windows = (SetUpWindows(), WindowManager::Instance());
};

}  // namespace Hux
