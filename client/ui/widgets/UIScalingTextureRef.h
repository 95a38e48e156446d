#pragma once

#include <string>
#include <vector>

#include "client/ui/widgets/PooledTexture.h"

namespace Hux {

// Shows a texture that exists in several widths, in the version that suits the widget's width.
class UIScalingTextureRef : public PooledTexture {
 public:
  static inline UITextureRefConfig Config;

  bool isImportant = true;         // screens wait until the texture has loaded
  bool externallyManaged = false;  // some other code sets the texture

  void RefreshTexture() override;
  std::vector<std::string> potentialPaths() const override;
  bool IsReady() const override { return textureLoaded() || !isImportant; }
  bool IsInitialized() const { return initialized; }
  int PixelWidth() const;  // width of the widget in pixels of the texture

  void Start() override;
  void MarkAsChanged() override;

  static void describe(auto& type) {
    Fields<&UIScalingTextureRef::isImportant, &UIScalingTextureRef::externallyManaged>(type);
  }

 protected:
  const UITextureRefConfig& GetConfig() const override { return Config; }

 private:
  int _lastUpdatedWidth = -1;
};

}  // namespace Hux
