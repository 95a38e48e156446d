#pragma once

#include <map>
#include <string>

#include "client/core/runtime/Coroutines.h"
#include "engine/render/Texture.h"
#include "toolkit/sprites/TextureWidget.h"

// Shows images that the backend names by their address in the web. The device keeps their files, and each texture stays
// in memory while somebody uses it. Main thread.
class ImageUtils {
 public:
  struct TextureRef {
    engine::Held<engine::Texture> texture;
    int refCount = 0;  // loads that were answered with it, without those that were unloaded
  };
  using Cache = std::map<std::string, TextureRef, std::less<>>;
  using Loaded = Hux::Action<bool, engine::Texture*>;  // whether there is one that can be shown
  using Widget = engine::Ref<toolkit::TextureWidget>;  // null where nothing is to be shown yet

  // Answers within the call when the texture is there. The image is known by `path`, or else by its address; Unload
  // takes the same. What comes back is the download, where there was need of one.
  static Hux::Coroutines::RoutineHandle LoadCachedImageFromURL(const std::string& path, const std::string& url,
                                                               Widget widget, Loaded callback);
  static Hux::Coroutines::RoutineHandle LoadCachedImageFromURL(const std::string& url, Widget widget, Loaded callback) {
    return LoadCachedImageFromURL("", url, std::move(widget), std::move(callback));
  }
  static void Unload(const std::string& path, const Widget& widget);
  static void CleanCache();  // whoever still uses them

  static const Cache& GetTextureRefCacheForDebugOnly() { return m_WebArtCache; }

 private:
  static engine::Routine LoadImageFromURLCor(std::string key, std::string url, std::string location, Widget widget,
                                             Loaded callback);

  static Cache m_WebArtCache;
};
