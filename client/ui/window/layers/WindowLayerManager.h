#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/window/layers/WindowLayer.h"

namespace Hux::UI {

struct WindowLayerManagerConfig {
  std::string configFilePath = "UI/WindowLayersConfig";
};

// The layers of windows, from bottom to top. A layer's value is its index in this order.
class WindowLayerManager {
 public:
  using Layers = std::vector<const WindowLayer*>;

  static inline WindowLayerManagerConfig Config;
  static const WindowLayerManager* Instance();  // null until the layers are loaded

  // Loads the layers, then calls back. Never calls back if the text asset is missing.
  static void LoadConfig(const Action<>& loaded = {});
  // Reads the list of layers. It replaces the previous one, whose layers then have the value -1.
  static void Initialize(std::string_view json);

  const WindowLayer* GetByName(std::string_view name) const;  // the lowest one of that name; null if there is none
  const WindowLayer* GetByValue(int value) const;
  int GetValue(const WindowLayer* layer) const;  // -1 if it is not in the list
  const WindowLayer* GetHighestBlockableLayer() const;
  // Whether all layers exist that the window manager needs. Missing ones are logged.
  bool HasRequiredLayers() const { return hasRequiredLayers_; }

  const Layers& WindowLayers() const { return layers_; }
  Layers::const_iterator begin() const { return layers_.begin(); }
  Layers::const_iterator end() const { return layers_.end(); }

 private:
  static void LoadTextAsset(const std::string& path, const Action<const std::string&>& loaded);
  void ValidateRequiredLayers();

  Layers layers_;
  bool hasRequiredLayers_ = true;
};

}  // namespace Hux::UI
