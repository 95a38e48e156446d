#pragma once

#include <string>

#include "client/ui/widgets/ImageUtils.h"

// Keeps a promotional picture in the texture widget of its object: the one that was asked for last, until it goes.
class KeyArtTexture : public engine::Component {
 public:
  using Loaded = Hux::Action<bool>;  // whether the picture is there; never told when another one is wanted by then

  static void Show(toolkit::TextureWidget& widget, const std::string& tag, const Loaded& onLoaded);
  // The device keeps it by `path`, or else by its address.
  static void ShowFromWeb(toolkit::TextureWidget& widget, const std::string& path, const std::string& url,
                          const Loaded& onLoaded);
  // By a tag, or an address in the web. Anything else is logged.
  static void ShowEither(toolkit::TextureWidget& widget, const std::string& path, const Loaded& onLoaded);
  static void Clear(toolkit::TextureWidget& widget);

 protected:
  void OnDestroy() override { Unload(); }

 private:
  static ImageUtils::Loaded Expect(toolkit::TextureWidget& widget, const std::string& key, const Loaded& onLoaded);
  void Unload();

  std::string key_;  // by which the picture is known
  bool isLoaded_ = false;
};
