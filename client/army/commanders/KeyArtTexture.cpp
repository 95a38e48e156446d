/*
 * Loads pictures for a texture widget and makes sure that a late download cannot replace a newer
 * request. Each request goes through MakeLoadHandler, which releases the previous picture and
 * stores the new cache key in a component on the widget's object. When the load ends, the handler
 * compares its own key with the stored one before it touches the widget.
 */
#include "client/army/commanders/KeyArtTexture.h"

#include "client/army/commanders/KeyArtManager.h"
#include "engine/core/Text.h"

void KeyArtTexture::Show(toolkit::TextureWidget& widget, const std::string& tag, const Loaded& onLoaded) {
  const KeyArtManager& keyArt = KeyArtManager::Instance();
  // No widget is passed to the loader, since it would show the picture without checking the key.
  // The handler sets the texture instead.
  keyArt.LoadImage(tag, {}, MakeLoadHandler(widget, keyArt.GetPath(tag), onLoaded));
}

void KeyArtTexture::ShowFromWeb(toolkit::TextureWidget& widget, const std::string& path, const std::string& url,
                                const Loaded& onLoaded) {
  // The key falls back to the URL just as the cache name does, so that a later unload finds the
  // picture.
  ImageUtils::LoadCachedImageFromURL(path, url, {}, MakeLoadHandler(widget, path.empty() ? url : path, onLoaded));
}

void KeyArtTexture::ShowTagOrUrl(toolkit::TextureWidget& widget, const std::string& path, const Loaded& onLoaded) {
  // Tags are tried first, so a known tag wins even if it looks like a URL.
  if (KeyArtManager::Instance().IsValidTag(path)) return Show(widget, path, onLoaded);
  if (engine::ContainsText(path, "://")) return ShowFromWeb(widget, {}, path, onLoaded);
  engine::log::Error("Path: {} is not a valid URL or KeyArt tag. Try importing keyart metadata?", path);
}

void KeyArtTexture::Clear(toolkit::TextureWidget& widget) {
  if (auto* keyArt = widget.Owner().Get<KeyArtTexture>()) keyArt->Unload();
}

ImageUtils::Loaded KeyArtTexture::MakeLoadHandler(toolkit::TextureWidget& widget, const std::string& key,
                                                  const Loaded& onLoaded) {
  auto& keyArt = widget.Owner().GetOrAdd<KeyArtTexture>();
  keyArt.Unload();
  keyArt.key_ = key;
  return [self = engine::Ref<KeyArtTexture>(&keyArt), key, onLoaded](bool isLoaded, engine::Texture* texture) {
    if (!self || self->key_ != key || self->isLoaded_) {  // no longer wanted, or already shown
      // The picture was loaded although nobody shows it, so it must be released here.
      if (isLoaded) ImageUtils::Unload(key, {});
      return;
    }
    self->isLoaded_ = isLoaded;
    if (isLoaded) self->Owner().Get<toolkit::TextureWidget>()->SetMainTexture(texture);
    if (onLoaded) onLoaded(isLoaded);
  };
}

void KeyArtTexture::Unload() {
  // Clearing the flag while reading it prevents a second release. The key is still needed for the
  // unload and is cleared afterwards.
  if (std::exchange(isLoaded_, false)) ImageUtils::Unload(key_, Owner().Get<toolkit::TextureWidget>());
  key_.clear();
}
