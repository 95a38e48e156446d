#pragma once

#include <string>
#include <vector>

#include "client/assets/TextureReference.h"
#include "client/ui/widgets/UIDependency.h"
#include "toolkit/sprites/TextureWidget.h"

namespace Hux {

struct UITextureRefConfig {
  float FadeInTime = 0.5f;  // seconds
  std::string MissingTexturePath = "Bundles/UITextures/MISSING";
  bool ShowMissingTexture = true;
  bool HttpAlwaysBypassesPostfix = true;
};

// Base of widgets that show a texture by its name. The texture comes from the pool; until it has loaded, nothing is
// shown. Subclasses decide which names to try.
class PooledTexture : public toolkit::TextureWidget, public UIDependency {
 public:
  bool fadeOnLoad = false;
  Action<> onLoaded;  // called after each load, even if it found no texture

  const std::string& baseTexturePath() const { return baseTexturePath_; }
  void SetBaseTexturePath(const std::string& path);      // loads the texture, but not before the widget has started
  bool textureLoaded() const { return textureLoaded_; }  // whether the last load has ended, even if it found no texture
  virtual void RefreshTexture() = 0;                     // loads the texture again
  virtual std::vector<std::string> potentialPaths() const = 0;  // names to try, the best one first
  // Resizes the widget to its texture, which must have been loaded.
  void ResizeToFit(bool trimAlpha = false);

  toolkit::Shader* GetShader() const override;
  void Fill(toolkit::Geometry& to) override;

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    type.prop("baseTexturePath", &PooledTexture::baseTexturePath, &PooledTexture::SetBaseTexturePath).main();
    Fields<&PooledTexture::fadeOnLoad>(type);
  }

 protected:
  void OnDisable() override;
  void OnDestroy() override;

  virtual const UITextureRefConfig& GetConfig() const = 0;
  void LoadTexture();  // loads `baseTexturePath`; shows nothing if that is empty
  void SetTextureLoaded();
  const std::string& LastTexturePath() const { return last_.Name(); }

  bool initialized = false;  // whether SetBaseTexturePath loads the texture immediately

 private:
  void TryNextPath(std::vector<std::string> paths);
  void ShowTexture(engine::Texture* texture);
  void ReleaseLastTexture();

  std::string baseTexturePath_;
  bool textureLoaded_ = false;
  TextureReference last_;     // the texture that is shown
  TextureReference loading_;  // the texture that is being loaded
};

}  // namespace Hux
