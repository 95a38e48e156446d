#pragma once

#include <string>
#include <string_view>

#include "client/ui/widgets/UITextureRef.h"

// A commander's large picture, loaded from the web. If it is missing, a drawing for the faction is shown instead.
class CommanderPicture : public engine::Component {
 public:
  // `whenLoaded` receives whether the picture was loaded. It is not called if the last request was for the same
  // picture, nor once a different one is requested.
  void Show(const std::string& tag, std::string_view faction, const Hux::Action<bool>& whenLoaded = {});

  static void describe(auto& type) {
    Fields<&CommanderPicture::CommanderIcon, &CommanderPicture::Spinner, &CommanderPicture::ImageFailedTehlani,
           &CommanderPicture::ImageFailedKovant>(type);
  }

 private:
  void OnLoaded(bool isLoaded);

  engine::Ref<toolkit::TextureWidget> CommanderIcon;
  engine::Ref<toolkit::Widget> Spinner, ImageFailedTehlani, ImageFailedKovant;
  std::string tag_;  // tag of the picture that is shown or loading
  bool isTehlani_ = false, isRequested_ = false;
};
