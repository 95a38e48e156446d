#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

// Somebody speaks. He stands beside his words, which come letter by letter; a tap shows all of them, the next one ends it.
class CharacterBox : public engine::Component {
 public:
  static CharacterBox* Open(engine::SceneObject& parent, const std::string& title, const std::string& text,
                            const Hux::Action<>& closed);

  void HandleClick();

  static void describe(auto& type) {
    Fields<&CharacterBox::LabelSubhead, &CharacterBox::LabelBody, &CharacterBox::Background,
           &CharacterBox::TextureCharacter, &CharacterBox::Character>(type);
    type.method("HandleClick", &CharacterBox::HandleClick);
  }

 protected:
  void OnUpdate() override;

 private:
  void ShowCharacter();
  void ShowPicture();

  engine::Ref<toolkit::Label> LabelSubhead, LabelBody;
  engine::Ref<toolkit::Widget> Background;          // in front of which he stands
  engine::Ref<Hux::UITextureRef> TextureCharacter;  // for devices that show no model, and where there is none
  engine::Ref<engine::SceneObject> Character;       // the model's place
  int queue_ = -1;                                  // in which it is drawn
  Hux::Action<> closed_;
};
