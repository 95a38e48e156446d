#pragma once

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace toolkit {

class Label;

// Reveals the text of its object's label character by character: the first text as soon as there is one, later ones
// after a call of ResetToBeginning. The label has the lines and the size of its whole text from the start, so nothing
// around it moves. While this component is disabled, the whole text is visible. Once it is enabled again, it continues
// where it stopped.
//
//   auto& typing = body->Owner().GetOrAdd<TypewriterEffect>();
//   typing.onFinished += engine::Action<>(this, &SpeechBox::OnTypingFinished);
//   body->SetText(page);
//   typing.ResetToBeginning();
class TypewriterEffect : public engine::Component {
 public:
  int charsPerSecond = 30;
  engine::Action<> onFinished;  // called when the whole text is visible, also after Finish

  void ResetToBeginning();  // starts again, with the label's current text
  void Finish();            // shows the whole text and calls onFinished; does nothing if it is already visible
  bool IsTyping() const { return isTyping_; }

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) { Fields<&TypewriterEffect::charsPerSecond>(type); }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  void ShowGlyphs(int count);

  bool isTyping_ = false;
  bool awaitsText_ = false;  // true until the label has its first text
  float visibleGlyphs_ = 0;  // the fraction is the progress toward the next glyph
};

}  // namespace toolkit
