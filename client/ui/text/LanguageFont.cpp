#include "client/ui/text/LanguageFont.h"

#include <algorithm>

#include "client/assets/AssetBundleManager.h"
#include "client/core/text/Localizer.h"
#include "engine/assets/Resources.h"

namespace Hux {

// Fonts of mounted bundles take precedence over those that ship with the game.
template <class T>
static T* FindFont(const std::string& path) {
  T* brought = AssetBundleManager::Instance().Load<T>(path);
  return brought ? brought : engine::resources::Find<T>(path);
}

void LanguageFont::SelectFont(const std::string& owner) {
  const Language language = Localizer::Current();
  if (std::exchange(language_, language) == language) return;

  const auto found = std::ranges::find(Fonts, language, &Mapping::language);
  const Mapping usual{.fontPath = defaultFontPath};
  const Mapping& mapping = found == Fonts.end() ? usual : *found;
  spacing_ = mapping.lineSpacingOverride;
  auto* trueType = FindFont<toolkit::TrueTypeFont>(mapping.fontPath);
  auto* bitmap = trueType ? nullptr : FindFont<toolkit::BitmapFont>(mapping.fontPath);
  if (!trueType && !bitmap) {
    engine::log::Error("{} FAILED to load font {}", owner, mapping.fontPath);
    return;
  }
  trueTypeFont_ = trueType;
  bitmapFont_ = bitmap;
}

engine::Material* LanguageFont::SelectedMaterial() const {
  if (bitmapFont_) return bitmapFont_->material.Get();
  return trueTypeFont_ ? trueTypeFont_->material.Get() : nullptr;
}

}  // namespace Hux
