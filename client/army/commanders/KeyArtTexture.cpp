#include "client/army/commanders/KeyArtTexture.h"

#include "client/army/commanders/KeyArtManager.h"

void KeyArtTexture::Show(toolkit::TextureWidget& widget, const std::string& tag, const Hux::Action<bool>& onLoaded) {
  auto& own = widget.Owner().GetOrAdd<KeyArtTexture>();
  own.Unload();
  own.tag_ = tag;
  KeyArtManager::Instance().LoadImage(
      tag, {}, [self = engine::Ref<KeyArtTexture>(&own), tag, onLoaded](bool isLoaded, engine::Texture* texture) {
        if (!self || self->tag_ != tag || self->isLoaded_) {  // somebody else is shown by now, or nobody
          if (isLoaded) KeyArtManager::Instance().UnloadImage(tag, {});
          return;
        }
        self->isLoaded_ = isLoaded;
        if (isLoaded) self->Owner().Get<toolkit::TextureWidget>()->SetMainTexture(texture);
        if (onLoaded) onLoaded(isLoaded);
      });
}

void KeyArtTexture::Unload() {
  if (std::exchange(isLoaded_, false)) {
    KeyArtManager::Instance().UnloadImage(tag_, Owner().Get<toolkit::TextureWidget>());
  }
  tag_.clear();
}
