/*
 * Builds the dialog of a speaking character from a prefab and handles its taps. Open fills in the
 * texts, starts the typing and shows the guide; HandleClick relies on the typing effect that Open
 * has ensured.
 */
#include "client/progression/campaign/CharacterBox.h"

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/progression/campaign/CampaignGuide.h"
#include "toolkit/text/TypewriterEffect.h"

REGISTER_CLASS(CharacterBox, engine::Component);

using engine::SceneObject;

CharacterBox* CharacterBox::Open(SceneObject& parent, const std::string& title, const std::string& text,
                                 const Hux::Action<>& closed) {
  SceneObject* object =
      Hux::Util::AddChild(&parent, Hux::Assets::Load<SceneObject>("UI/SharedComponents/nue_charDialogLeft_01_pre"));
  auto* box = object->Get<CharacterBox>();
  box->closed_ = closed;
  box->LabelSubhead->SetText(title);
  // The body is a key for the Localizer, whereas the title is shown exactly as passed.
  box->LabelBody->SetText(Hux::Localizer::GetString(text));
  // Restarted after the text is set, so that typing begins at the first letter.
  box->LabelBody->Owner().GetOrAdd<toolkit::TypewriterEffect>().ResetToBeginning();
  object->Get<CampaignGuide>()->Show();
  return box;
}

void CharacterBox::HandleClick() {
  auto& typing = *LabelBody->Owner().Get<toolkit::TypewriterEffect>();
  if (typing.IsTyping()) return typing.Finish();
  AudioClick::Play();
  engine::DestroyNow(&Owner());
  closed_();
}
