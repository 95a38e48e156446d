/*
 * Turns a texture's name into an ordered list of paths to try: the preferred resolution, the other
 * one, the plain name, and optionally the placeholder for missing textures. Nothing is loaded
 * until SetInitialized has run, either from Start or from an earlier call by other code.
 */
#include "client/ui/widgets/UITextureRef.h"

#include "client/core/text/Localizer.h"
#include "client/ui/widgets/UIResolutionManager.h"

namespace Hux {

REGISTER_CLASS(UITextureRef, PooledTexture);
REGISTER_CLASS(UILocTextureRef, UITextureRef);

// An unknown language counts as English, so there is always a language to look up.
UILocTextureRef::UILocTextureRefConfig UILocTextureRef::LocTexRefConfig{.LanguageCodeGetter = [] {
  const Language language = Localizer::Current();
  return Localizer::GetZentroLanguageCode(language == Language::Unknown ? Language::English : language);
}};

void UITextureRef::OnCreate() {
  PooledTexture::OnCreate();
  isHD = UIResolutionManager::IsHd();
}

void UITextureRef::Start() {
  if (HasStarted()) return;
  PooledTexture::Start();
  SetInitialized();
}

void UITextureRef::SetInitialized() {
  initialized = true;
  RefreshTexture();
}

void UITextureRef::RefreshTexture() {
  // Lets other code set up the widget before it starts without triggering a load.
  if (!initialized) return;
  LoadTexture();
}

void UITextureRef::AddResolutions(std::vector<std::string>& paths, const std::string& stem) const {
  // With isHD, the stem "icon" gives "icon_HD" and then "icon_SD".
  paths.push_back(stem + (isHD ? HDPostFix : SDPostFix));
  paths.push_back(stem + (isHD ? SDPostFix : HDPostFix));
}

std::vector<std::string> UITextureRef::potentialPaths() const {
  const std::string& path = baseTexturePath();
  const bool isWebAddress = Config.HttpAlwaysBypassesPostfix && path.starts_with("http");
  // Keeps what follows the last slash: "a/b/icon" becomes "Bundles/UITextures/icon". Without a
  // slash, rfind returns npos, and adding 1 wraps to 0, which keeps the whole name.
  const std::string basePath = "Bundles/UITextures/" + path.substr(path.rfind('/') + 1);
  std::vector<std::string> paths;
  if (!isWebAddress && !bypassPostfix) AddResolutions(paths, basePath);
  paths.push_back(isWebAddress ? path : basePath);
  if (mShowMissingTexture) paths.push_back(Config.MissingTexturePath);
  return paths;
}

std::vector<std::string> UILocTextureRef::potentialPaths() const {
  // Unlike the base class, this keeps the folders of the path and adds no bundle folder.
  const std::string basePath = baseTexturePath() + languageCode();
  std::vector<std::string> paths;
  if (!bypassPostfix) AddResolutions(paths, basePath);
  paths.push_back(basePath);
  if (ShowMissingTexture()) paths.push_back(Config.MissingTexturePath);
  return paths;
}

}  // namespace Hux
