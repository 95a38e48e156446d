#pragma once

#include <cstddef>
#include <string>

#include "engine/scene/Component.h"
#include "toolkit/text/Label.h"

// Writes the text of the label beside it letter by letter, with a pause after each sentence, and goes when all of it is
// there. toolkit::TypewriterEffect stays, and begins anew.
class TypeWriter : public engine::Component {
 public:
  int charsPerSecond = 40;
  bool staticallySized = true;  // what is to come is there already, but clear, so that no line jumps
  float endOfLinePauseFactor = 4;

  void Complete();  // all at once

  static void describe(auto& type) {
    Fields<&TypeWriter::charsPerSecond, &TypeWriter::staticallySized, &TypeWriter::endOfLinePauseFactor>(type);
    type.method("Complete", &TypeWriter::Complete);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void TakeLetters();
  void Show();

  engine::Ref<toolkit::Label> label_;
  std::string mText;
  std::size_t mOffset = 0;  // in bytes
  float mNextChar = 0;      // when the next one may come, in game time
  bool isOver_ = false;
};
