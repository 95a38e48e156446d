#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

// Somebody speaks. He stands beside his words, which come letter by letter; a tap shows all of them, the next one ends it.
class CharacterBox : public engine::Component {
 public:
  static CharacterBox* Open(engine::SceneObject& parent, const std::string& title, const std::string& text,
                            const Hux::Action<>& closed);

  void HandleClick();

  static void describe(auto& type) {
    Fields<&CharacterBox::LabelSubhead, &CharacterBox::LabelBody>(type);
    type.method("HandleClick", &CharacterBox::HandleClick);
  }

 private:
  engine::Ref<toolkit::Label> LabelSubhead, LabelBody;
  Hux::Action<> closed_;
};
