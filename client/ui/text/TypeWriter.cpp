/*
 * Reveals a label's text a few characters at a time. OnStart takes a copy of the text, and each
 * update reveals what is due and writes the visible part back to the label, until the end of the
 * copy is reached and the component destroys itself. The copy is the source from then on, so text
 * set on the label by others in the meantime is overwritten.
 */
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
  // Show hides the rest of the text with a color tag, which works only if the label reads tags.
  if (staticallySized) label_->SetSupportsEncoding(true);
  mText = label_->Text();
}

void TypeWriter::OnUpdate() {
  if (!isOver_) Type();
  if (isOver_) engine::Destroy(this);
}

void TypeWriter::Type() {
  if (!label_) OnStart();
  // Also ends at once if the text is empty or no label was found, since `mText` is then empty.
  if (mOffset >= mText.size()) {
    isOver_ = true;
  } else if (label_ && engine::time::Game() >= mNextChar) {
    RevealCharacters();
    Show();
  }
}

// Skips the continuation bytes of UTF-8 (10xxxxxx), so that a character is not cut in half.
static std::size_t EndOfCharacter(std::string_view text, std::size_t at) {
  do ++at;
  while (at < text.size() && (text[at] & 0xC0) == 0x80);
  return at;
}

// Reveals the characters that are due since the last frame, but stops after the first tag.
void TypeWriter::RevealCharacters() {
  charsPerSecond = std::max(charsPerSecond, 1);
  const float frame = engine::time::FrameTime();
  float delay = 1 / static_cast<float>(charsPerSecond);
  // Judges the character about to appear, so the pause follows it. At 40 characters per second,
  // the delay grows from 0.025 to 0.1 seconds by default.
  if (std::string_view("!.?\n").find(mText[mOffset]) != std::string_view::npos) delay *= endOfLinePauseFactor;
  mNextChar = engine::time::Game() + delay;
  // At 100 characters per second and frames of 0.03 seconds, three characters are due.
  int count = delay < frame ? std::max(static_cast<int>(std::lrint(frame / delay)), 1) : 1;
  const std::size_t start = mOffset;
  for (; mOffset < mText.size() && count > 0; --count) mOffset = EndOfCharacter(mText, mOffset);
  if (!label_->SupportsEncoding()) return;
  for (std::size_t at = mText.find('[', start); at < mOffset; at = mText.find('[', at + 1)) {
    if (const toolkit::Tag tag = toolkit::TagAt(mText, at)) {
      // Shows the tag whole. For "[FF0000]a", one due character reaches only the bracket, and the
      // offset moves on to 8.
      mOffset = at + tag.length;
      return;
    }
  }
}

void TypeWriter::Show() {
  std::string text = mText.substr(0, mOffset);
  if (staticallySized && mOffset < mText.size()) {
    // Tags in the rest are removed, because a color among them would make it visible again.
    text += "[00000000]" + toolkit::StripTags(std::string_view(mText).substr(mOffset));
  }
  label_->SetText(text);
}

void TypeWriter::Complete() {
  // Before OnStart there is no label yet, and its text is still complete, so ending is enough.
  if (label_ && mOffset < mText.size()) {
    mOffset = mText.size();
    label_->SetText(mText);
  }
  isOver_ = true;
}
