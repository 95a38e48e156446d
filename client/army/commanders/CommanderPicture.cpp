#include "client/army/commanders/CommanderPicture.h"

#include "client/army/commanders/KeyArtManager.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(CommanderPicture, engine::Component);

using toolkit::AlphaTween;

static constexpr float kPictureFade = 0.33f;

static void HideNow(toolkit::Widget& widget) { AlphaTween::Begin(widget.Owner(), 0, 0)->SetValue(0); }

void CommanderPicture::Show(const std::string& tag, std::string_view faction) {
  constexpr float kPatience = 0.5f;
  if (std::exchange(isAsked_, true) && tag == tag_) return;
  Unload();
  tag_ = tag;
  isTehlani_ = faction == "Tehlani";
  for (toolkit::Widget* part : {static_cast<toolkit::Widget*>(CommanderIcon.Get()), ImageFailedTehlani.Get(), ImageFailedKovant.Get(), Spinner.Get()}) {
    HideNow(*part);
  }
  CommanderIcon->Owner().SetActive(true);
  Spinner->Owner().SetActive(true);
  AlphaTween::Begin(Spinner->Owner(), kPictureFade, 1)->delay = kPatience;
  KeyArtManager::Instance().LoadImage(
      tag, {}, [picture = engine::Ref<CommanderPicture>(this), tag](bool isLoaded, engine::Texture* texture) {
        if (picture && picture->tag_ == tag) return picture->OnLoaded(tag, isLoaded, texture);
        if (isLoaded) KeyArtManager::Instance().UnloadImage(tag, {});  // somebody else is shown by now, or nobody
      });
}

void CommanderPicture::OnLoaded(const std::string& tag, bool isLoaded, engine::Texture* texture) {
  if (isLoaded && std::exchange(isLoaded_, true)) return KeyArtManager::Instance().UnloadImage(tag, {});  // the second
  if (isLoaded) CommanderIcon->SetMainTexture(texture);
  Spinner->Owner().SetActive(false);
  CommanderIcon->Owner().SetActive(isLoaded);
  toolkit::Widget& shown = isLoaded     ? static_cast<toolkit::Widget&>(*CommanderIcon)
                           : isTehlani_ ? *ImageFailedTehlani
                                        : *ImageFailedKovant;
  AlphaTween::Begin(shown.Owner(), kPictureFade, 1);
}

void CommanderPicture::Unload() {
  if (std::exchange(isLoaded_, false)) KeyArtManager::Instance().UnloadImage(tag_, CommanderIcon.Get());
  tag_.clear();
}
