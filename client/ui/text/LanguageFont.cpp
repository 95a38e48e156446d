/*
 * Keeps the selected font in step with the current language. SelectFont picks the mapping,
 * LoadFont resolves its path to one of the two font types, and SelectedMaterial reads the result.
 */
#include "client/ui/text/LanguageFont.h"

#include "client/assets/AssetBundleManager.h"
#include "client/core/text/Localizer.h"
#include "engine/assets/Resources.h"
#include "engine/core/Find.h"
#include "engine/core/SetIfChanged.h"

namespace Hux {

// Fonts of mounted bundles take precedence over those that ship with the game.
template <class T>
static T* FindFont(const std::string& path) {
  T* bundledFont = AssetBundleManager::Instance().Load<T>(path);
  return bundledFont ? bundledFont : engine::resources::Find<T>(path);
}

void LanguageFont::SelectFont(const std::string& owner) {
  const Language language = Localizer::Current();
  // The language is stored before loading, so a missing font is not searched for and logged again
  // on each request.
  if (!engine::SetIfChanged(language_, language)) return;

  const Mapping* ownMapping = engine::Find(Fonts, language, &Mapping::language);
  // Its spacing stays 0, 0, which leaves the label's own in effect.
  const Mapping defaultMapping{.fontPath = defaultFontPath};
  const Mapping& mapping = ownMapping ? *ownMapping : defaultMapping;
  spacing_ = mapping.lineSpacingOverride;
  LoadFont(mapping.fontPath, owner);
}

void LanguageFont::LoadFont(const std::string& path, const std::string& owner) {
  auto* trueType = FindFont<toolkit::TrueTypeFont>(path);
  auto* bitmap = trueType ? nullptr : FindFont<toolkit::BitmapFont>(path);
  if (!trueType && !bitmap) {
    engine::log::Error("{} FAILED to load font {}", owner, path);
    return;
  }
  // Both are assigned, so that a font of the other type does not remain.
  trueTypeFont_ = trueType;
  bitmapFont_ = bitmap;
}

engine::Material* LanguageFont::SelectedMaterial() const {
  if (bitmapFont_) return bitmapFont_->material.Get();
  return trueTypeFont_ ? trueTypeFont_->material.Get() : nullptr;
}

}  // namespace Hux
