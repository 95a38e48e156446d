/*
 * Picks a texture file by the widget's width in art pixels and loads again when that width
 * changes. Start does the first load; MarkAsChanged handles later resizes and ignores changes that
 * leave the width as it was.
 */
#include "client/ui/widgets/UIScalingTextureRef.h"

#include <cmath>
#include <cstdlib>

#include "client/ui/widgets/UIResolutionManager.h"

namespace Hux {

REGISTER_CLASS(UIScalingTextureRef, PooledTexture);

void UIScalingTextureRef::Start() {
  if (HasStarted()) return;
  PooledTexture::Start();
  _lastUpdatedWidth = PixelWidth();
  RefreshTexture();
  initialized = true;
}

int UIScalingTextureRef::PixelWidth() const {
  // At Hd a pixel is 0.5 units, so a widget 100 units wide needs 200 pixels.
  return static_cast<int>(std::lrint(static_cast<float>(Width()) / UIResolutionManager::CurrentPixelSize()));
}

void UIScalingTextureRef::MarkAsChanged() {
  PooledTexture::MarkAsChanged();
  if (!HasStarted() || PixelWidth() == _lastUpdatedWidth) return;
  _lastUpdatedWidth = PixelWidth();
  RefreshTexture();
}

void UIScalingTextureRef::RefreshTexture() {
  if (externallyManaged) return SetTextureLoaded();
  LoadTexture();
}

static int ClosestPowerOfTwo(int value) {
  // A tie goes to the larger power: 96 gives 128. Values below 2, including 0 and negative ones,
  // give 1 or 2 at most.
  int power = 1;
  while (std::abs(power * 2 - value) <= std::abs(power - value)) power *= 2;
  return power;
}

std::vector<std::string> UIScalingTextureRef::potentialPaths() const {
  const std::string& path = baseTexturePath();
  if (path.empty()) return {};
  int size = ClosestPowerOfTwo(PixelWidth());
  std::vector<std::string> paths{path + "_" + std::to_string(size)};
  // Adds up to four smaller versions: 256 is followed by 128, 64 and 32.
  for (int i = 0; i < 4 && size > 33; ++i) paths.push_back(path + "_" + std::to_string(size /= 2));
  paths.push_back(path);
  paths.push_back(Config.MissingTexturePath);
  return paths;
}

}  // namespace Hux
