#include "client/ui/text/TypeWriter.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "toolkit/text/Markup.h"

REGISTER_CLASS(TypeWriter, engine::Component);

void TypeWriter::OnStart() {
  label_ = Owner().Get<toolkit::Label>();
  if (!label_) return;
  if (staticallySized) label_->SetSupportsEncoding(true);
  mText = label_->Text();
}

void TypeWriter::OnUpdate() {
  if (isOver_) return engine::Destroy(this);
  if (!label_) OnStart();
  if (mOffset >= mText.size()) {
    isOver_ = true;
  } else if (label_ && engine::time::Game() >= mNextChar) {
    TakeLetters();
    Show();
  }
}

static std::size_t EndOfLetter(std::string_view text, std::size_t at) {
  do ++at;
  while (at < text.size() && (text[at] & 0xC0) == 0x80);
  return at;
}

// Adds as many letters as are due since the last frame, each with the markup in front of it.
void TypeWriter::TakeLetters() {
  charsPerSecond = std::max(charsPerSecond, 1);
  const float frame = engine::time::FrameTime();
  float delay = 1 / static_cast<float>(charsPerSecond);
  if (std::string_view("!.?\n").find(mText[mOffset]) != std::string_view::npos) delay *= endOfLinePauseFactor;
  mNextChar = engine::time::Game() + delay;
  int letters = delay < frame ? std::max(static_cast<int>(std::lrint(frame / delay)), 1) : 1;
  while (mOffset < mText.size() && letters > 0) {
    const auto tag = label_->SupportsEncoding() ? toolkit::TagAt(mText, mOffset) : toolkit::Tag();
    mOffset = tag ? mOffset + tag.length : EndOfLetter(mText, mOffset);
    if (!tag) --letters;
  }
}

void TypeWriter::Show() {
  std::string text = mText.substr(0, mOffset);
  if (staticallySized && mOffset < mText.size()) {
    text += "[00000000]" + toolkit::StripTags(std::string_view(mText).substr(mOffset));
  }
  label_->SetText(text);
}

void TypeWriter::Complete() {
  if (label_ && mOffset < mText.size()) {
    mOffset = mText.size();
    label_->SetText(mText);
  }
  isOver_ = true;
}
