/*
 * Loads the list of window layers and finds layers by name, by index or from the top down.
 * LoadConfig fetches the text, and Initialize parses it into a new manager, which replaces the
 * shared instance and then checks for the required layers. The managers hold plain pointers; the
 * layers themselves are owned by a list that outlives them.
 */
#include "client/ui/window/layers/WindowLayerManager.h"

#include <memory>
#include <ranges>

#include "client/assets/Assets.h"
#include "client/core/data/JSON.h"
#include "client/ui/window/WindowManager.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::UI {

static std::unique_ptr<WindowLayerManager> instance;

const WindowLayerManager* WindowLayerManager::Instance() { return instance.get(); }

void WindowLayerManager::LoadConfig(const Action<>& loaded) {
  // `loaded` is captured by value, because the asset may arrive after LoadConfig has returned.
  LoadTextAsset(Config.configFilePath, [loaded](const std::string& text) {
    if (text.empty()) engine::log::Error("Could not find windowLayerConfig at '{}'", Config.configFilePath);
    // Runs for an empty text too, so an instance exists when the callback is called.
    Initialize(text);
    if (loaded) loaded();
  });
}

void WindowLayerManager::LoadTextAsset(const std::string& path, const Action<const std::string&>& loaded) {
  const Action<engine::TextAsset*> onLoaded = [path, loaded](engine::TextAsset* asset) {
    if (!asset) return engine::log::Error("Couldn't load textAsset from '{}'.", path);
    loaded(asset->Text());
  };
  Assets::LoadNowOrAsync(WindowManager::Config.InitializeAsynchronously, path, onLoaded);
}

void WindowLayerManager::Initialize(std::string_view json) {
  static std::vector<std::unique_ptr<const WindowLayer>> all;  // includes old lists, whose layers may still be in use
  const engine::Json list = JSON::Parse(json);
  // Only logs: a text such as {} still produces a manager, without layers, and the validation then
  // reports the required names.
  if (!list.IsList()) {
    engine::log::Error("Incorrectly formatted JSON given as WindowLayerManager data. JSON follows:\n{}",
                       json.empty() ? "<null>" : json);
  }
  // Destroys the previous manager, so pointers from Instance() must not be kept across a reload.
  instance = std::make_unique<WindowLayerManager>();
  for (const engine::Json& data : list.Items()) {
    // Even a null entry becomes a layer, with default settings, so a layer's value matches its
    // place in the JSON list.
    all.push_back(std::make_unique<const WindowLayer>(data));
    instance->layers_.push_back(all.back().get());
  }
  instance->ValidateRequiredLayers();
}

void WindowLayerManager::ValidateRequiredLayers() {
  for (const char* name : {"BusyBlocker", "Critical", "Loading", "Screen"}) {
    // Goes on after a missing name, so that one run logs them all.
    if (GetByName(name)) continue;
    engine::log::Error("Error! '{}' layer is required by the UI Framework!", name);
    hasRequiredLayers_ = false;
  }
}

const WindowLayer* WindowLayerManager::GetByName(std::string_view name) const {
  return engine::Find(layers_, name, &WindowLayer::Name);
}

const WindowLayer* WindowLayerManager::GetByValue(int value) const {
  return value >= 0 && value < std::ssize(layers_) ? layers_[value] : nullptr;
}

int WindowLayerManager::GetValue(const WindowLayer* layer) const { return engine::IndexOf(layers_, layer); }

const WindowLayer* WindowLayerManager::GetHighestBlockableLayer() const {
  // Searches from the end, as the last layer is the topmost.
  return engine::FindIf(std::views::reverse(layers_), [](const auto* layer) { return layer->Blockable; });
}

}  // namespace Hux::UI
