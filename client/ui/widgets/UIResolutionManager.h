#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace toolkit {
class Atlas;
}

namespace Hux {

enum class Resolution { Sd, Hd };

// Redirects a reference atlas, which widgets use, to the atlas for a resolution.
struct AtlasRemapper {
  std::string src;  // path of the atlas to use; "{0}" in it stands for the resolution
  std::string dst;  // path of the reference atlas
  Resolution res = Resolution::Sd;

  void Remap(Resolution resolution);
  std::string sourcePath() const { return GetSourcePath(res); }
  std::string GetSourcePath(Resolution res) const;  // empty if `src` is invalid
  const std::string& GetDestinationPath() const { return dst; }
  static toolkit::Atlas* GetAtlas(const std::string& path, bool& loadedFromDisk);
};

struct AtlasRemapperManager {
  std::vector<AtlasRemapper> atlasRemappers;
  void Remap(Resolution res);
};

// Chooses the resolution of the art, and switches everything on the screen to it. Also reports the size of the screen.
class UIResolutionManager : public engine::Component {
 public:
  static constexpr const char* overrideConfigPath = "UI/atlasConfig";
  // Used if there is no file at `overrideConfigPath`.
  static constexpr const char* defaultConfigJSON =
      R"({"uiAtlasPaths":[{"src":"Atlases/{0}UiAtlasPrefab","dst":"Atlases/RefUiAtlasPrefab"},)"
      R"({"src":"Atlases/Point{0}UiAtlasPrefab","dst":"Atlases/PointRefUiAtlasPrefab"}]})";

  static UIResolutionManager* Instance();  // the latest instance, or null
  // Without an instance, the resolution is Sd.
  static bool IsHd() { return Instance() && Instance()->CurrentResolution() == Resolution::Hd; }
  static float CurrentPixelSize() { return GetPixelSizeForResolution(IsHd() ? Resolution::Hd : Resolution::Sd); }

  Resolution CurrentResolution() const { return _resolution; }
  void SwitchResolution(Resolution resolution);  // ignores its argument, and always switches to Hd
  void UpdateResolution();

  float GetPixelSize() const { return GetPixelSizeForResolution(_resolution); }  // units per pixel of the art
  static float GetPixelSizeForResolution(Resolution res) { return res == Resolution::Hd ? 0.5f : 1; }
  static Resolution GetResolution(float pixelSize);

  engine::Vector2 GetUiDimensions() const;           // in pixels of the screen; 0 without a window manager
  engine::Vector2 GetWidgetSpaceDimensions() const;  // in units; 0 without a window manager
  float GetAspectRatio() const;                      // width divided by height; 0 without a window manager

 protected:
  void OnCreate() override;

 private:
  Resolution _resolution = Resolution::Sd;
  AtlasRemapperManager _atlasRemapperManager;
};

}  // namespace Hux
