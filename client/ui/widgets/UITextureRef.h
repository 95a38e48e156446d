#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/PooledTexture.h"

namespace Hux {

// Shows a texture by its name or URL. Named textures are all in one folder, at one or two resolutions; folders in the
// name are ignored.
class UITextureRef : public PooledTexture {
 public:
  static inline UITextureRefConfig Config;
  static constexpr const char* SDPostFix = "_SD";
  static constexpr const char* HDPostFix = "_HD";

  bool isHD = false;           // tries the high resolution first
  bool bypassPostfix = false;  // the texture has only one resolution

  void RefreshTexture() override;
  std::vector<std::string> potentialPaths() const override;
  void SetInitialized();                          // call this to load the texture before the widget starts
  bool IsReady() const override { return true; }  // no screen waits for it

  const std::string& ActualTextureLoaded() const { return LastTexturePath(); }
  bool MissingTextureLoaded() const { return LastTexturePath() == Config.MissingTexturePath; }
  bool ShowMissingTexture() const { return mShowMissingTexture; }
  void SetShowMissingTexture(bool show) { mShowMissingTexture = show; }

  void Start() override;

  static void describe(auto& type) {
    Fields<&UITextureRef::bypassPostfix>(type);
    type.prop("showMissingTexture", &UITextureRef::ShowMissingTexture, &UITextureRef::SetShowMissingTexture);
  }

 protected:
  void OnCreate() override;
  const UITextureRefConfig& GetConfig() const override { return Config; }
  void AddResolutions(std::vector<std::string>& paths, const std::string& stem) const;

 private:
  bool mShowMissingTexture = Config.ShowMissingTexture;
};

// Shows the version of a named texture for the player's language.
class UILocTextureRef : public UITextureRef {
 public:
  struct UILocTextureRefConfig {
    Function<std::string> LanguageCodeGetter;
  };
  static UILocTextureRefConfig LocTexRefConfig;

  std::string languageCode() const { return "_" + LocTexRefConfig.LanguageCodeGetter(); }
  std::vector<std::string> potentialPaths() const override;
};

}  // namespace Hux
