/*
 * Shows one picture at a time: a request hides all parts, fades in a delayed spinner and starts
 * the load, and the result then fades in either the picture or the faction's drawing. The faction
 * is remembered from the request because the load result only says whether it worked.
 */
#include "client/army/commanders/CommanderPicture.h"

#include "client/army/commanders/KeyArtTexture.h"
#include "client/rules/Factions.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(CommanderPicture, engine::Component);

using toolkit::AlphaTween;

static constexpr float kPictureFadeSeconds = 0.33f;

static void HideNow(toolkit::Widget& widget) { AlphaTween::Begin(widget.Owner(), 0, 0)->SetValue(0); }

void CommanderPicture::Show(const std::string& tag, std::string_view faction, const Hux::Action<bool>& whenLoaded) {
  constexpr float kSpinnerDelaySeconds = 0.5f;
  const bool wasRequested = std::exchange(isRequested_, true);
  // The flag sets the first request apart from a repeat, since tag_ starts out empty and could
  // equal the first tag.
  if (wasRequested && tag == tag_) return;
  tag_ = tag;
  isTehlani_ = Factions::IsTehlani(faction);
  for (toolkit::Widget* part : {static_cast<toolkit::Widget*>(CommanderIcon.Get()), ImageFailedTehlani.Get(),
                                ImageFailedKovant.Get(), Spinner.Get()}) {
    HideNow(*part);
  }
  // A failed load leaves the icon's object inactive, so it is switched on again for the new
  // request.
  CommanderIcon->Owner().SetActive(true);
  Spinner->Owner().SetActive(true);
  AlphaTween::Begin(Spinner->Owner(), kPictureFadeSeconds, 1)->delay = kSpinnerDelaySeconds;
  KeyArtTexture::Loaded loaded{this, &CommanderPicture::OnLoaded};
  loaded += whenLoaded;
  KeyArtTexture::Show(*CommanderIcon, tag, loaded);
}

void CommanderPicture::OnLoaded(bool isLoaded) {
  Spinner->Owner().SetActive(false);
  CommanderIcon->Owner().SetActive(isLoaded);
  toolkit::Widget& picture = isLoaded     ? static_cast<toolkit::Widget&>(*CommanderIcon)
                             : isTehlani_ ? *ImageFailedTehlani
                                          : *ImageFailedKovant;
  AlphaTween::Begin(picture.Owner(), kPictureFadeSeconds, 1);
}
