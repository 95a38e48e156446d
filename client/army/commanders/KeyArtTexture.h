#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "toolkit/sprites/TextureWidget.h"

// Keeps a promotional picture in the texture widget of its object: the one that was asked for last, until it goes.
class KeyArtTexture : public engine::Component {
 public:
  // Tells whether the picture is there, unless another one is wanted by then.
  static void Show(toolkit::TextureWidget& widget, const std::string& tag, const Hux::Action<bool>& onLoaded);

 protected:
  void OnDestroy() override { Unload(); }

 private:
  void Unload();

  std::string tag_;
  bool isLoaded_ = false;
};
