#pragma once

#include <string>

#include "client/ui/widgets/ImageUtils.h"

// Shows a promotional picture in the texture widget of the same object. Only the last requested picture counts.
class KeyArtTexture : public engine::Component {
 public:
  using Loaded = Hux::Action<bool>;  // receives whether the picture loaded; not called once another one is requested

  static void Show(toolkit::TextureWidget& widget, const std::string& tag, const Loaded& onLoaded);
  // Caches the picture under `path`, or under its URL if `path` is empty.
  static void ShowFromWeb(toolkit::TextureWidget& widget, const std::string& path, const std::string& url,
                          const Loaded& onLoaded);
  // `path` is a tag or a URL. Anything else is logged as an error.
  static void ShowTagOrUrl(toolkit::TextureWidget& widget, const std::string& path, const Loaded& onLoaded);
  static void Clear(toolkit::TextureWidget& widget);

 protected:
  void OnDestroy() override { Unload(); }

 private:
  static ImageUtils::Loaded MakeLoadHandler(toolkit::TextureWidget& widget, const std::string& key,
                                            const Loaded& onLoaded);
  void Unload();

  std::string key_;  // cache key of the picture
  bool isLoaded_ = false;
};
