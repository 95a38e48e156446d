#pragma once

#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace toolkit {

class Label;

// Writes the text of the label beside it letter by letter: the first one as soon as it is there, others when it is told.
// The label has the lines and the size of its whole text from the start, so nothing around it moves. While it is switched
// off all of the text is there; it goes on where it was.
//
//   auto& typing = body->Owner().GetOrAdd<TypewriterEffect>();
//   typing.onFinished += engine::Action<>(this, &SpeechBox::OnTypingFinished);
//   body->SetText(page);
//   typing.ResetToBeginning();
class TypewriterEffect : public engine::Component {
 public:
  int charsPerSecond = 30;
  engine::Action<> onFinished;  // all of it is there, by itself or by Finish

  void ResetToBeginning();  // of what the label says now
  void Finish();            // all at once, and tells it; nothing happens when all is there
  bool IsTyping() const { return isTyping_; }

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) { Fields<&TypewriterEffect::charsPerSecond>(type); }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;

 private:
  void ShowLetters(int count);

  bool isTyping_ = false;
  bool awaitsText_ = false;  // the first one
  float letters_ = 0;  // that are there
};

}  // namespace toolkit
