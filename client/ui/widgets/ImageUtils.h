#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>

#include "client/core/runtime/Coroutines.h"
#include "engine/render/Texture.h"
#include "toolkit/sprites/TextureWidget.h"

// Shows images from URLs that the backend sends. Their files are cached on the device, and each texture stays in memory
// while it is in use. Main thread.
class ImageUtils {
 public:
  struct TextureRef {
    engine::Held<engine::Texture> texture;
    int refCount = 0;  // successful loads minus unloads
  };
  using Cache = std::map<std::string, TextureRef, std::less<>>;
  using Loaded = Hux::Action<bool, engine::Texture*>;  // receives whether the load succeeded, and the texture
  using Widget = engine::Ref<toolkit::TextureWidget>;  // null: the image is loaded, but not shown

  // Loads an image and shows it in `widget`. Calls back immediately if the texture is in memory. The image is cached
  // under `path`, or under its URL if `path` is empty; pass the same key to Unload. Returns the download, if one was
  // needed.
  static Hux::Coroutines::RoutineHandle LoadCachedImageFromURL(const std::string& path, const std::string& url,
                                                               Widget widget, Loaded callback);
  static Hux::Coroutines::RoutineHandle LoadCachedImageFromURL(const std::string& url, Widget widget, Loaded callback) {
    return LoadCachedImageFromURL("", url, std::move(widget), std::move(callback));
  }
  static void Unload(const std::string& path, const Widget& widget);
  static void CleanCache();  // destroys all textures, even those in use

  static const Cache& GetTextureRefCacheForDebugOnly() { return m_WebArtCache; }

  // Loads the texture from a file, which is deleted if it is not an image. Does not use the cache.
  static engine::Routine LoadImageFromURLCor(std::string location, Loaded callback);
  static void ExecuteCallbackWithTextureFormatCheck(const std::string& url, engine::Texture* texture,
                                                    const Loaded& callback);

 private:
  static Cache m_WebArtCache;
};
