#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

// A character beside a text that appears letter by letter. A tap shows all of it, the next one closes the box.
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
