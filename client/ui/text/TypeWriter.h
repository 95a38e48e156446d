#pragma once

#include <cstddef>
#include <string>

#include "engine/scene/Component.h"
#include "toolkit/text/Label.h"

// Types the text of its object's label character by character, with a pause after each sentence, and destroys itself at
// the end. toolkit::TypewriterEffect, in contrast, stays and can start again.
class TypeWriter : public engine::Component {
 public:
  int charsPerSecond = 40;
  bool staticallySized = true;  // the remaining characters are there, but transparent, so that lines don't jump
  float endOfLinePauseFactor = 4;

  void Complete();  // shows the whole text immediately

  static void describe(auto& type) {
    Fields<&TypeWriter::charsPerSecond, &TypeWriter::staticallySized, &TypeWriter::endOfLinePauseFactor>(type);
    type.method("Complete", &TypeWriter::Complete);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void Type();
  void RevealCharacters();
  void Show();

  engine::Ref<toolkit::Label> label_;
  std::string mText;
  std::size_t mOffset = 0;  // in bytes
  float mNextChar = 0;      // game time of the next character
  bool isOver_ = false;
};
