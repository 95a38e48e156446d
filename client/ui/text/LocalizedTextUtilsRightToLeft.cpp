#include <utility>
#include <vector>

#include "client/ui/text/BBSEncoding.h"
#include "client/ui/text/LocalizedTextUtils.h"
#include "engine/core/Text.h"
#include "toolkit/text/Label.h"
#include "toolkit/text/Markup.h"
#include "toolkit/text/TextPrinter.h"
#include "toolkit/text/VisualText.h"

namespace Hux::UI {
namespace {

using TextState = BBSEncoding::TextState;

// What a label caches until its text changes: the text without markup, with its letters joined, in logical order.
struct Source {
  std::string text;
  std::u16string letters;
  std::vector<TextState> states;  // one for each letter; empty if the text has no markup
  bool encoding;
};

std::shared_ptr<Source> MakeSource(const toolkit::Label& label) {
  auto source = std::make_shared<Source>();
  source->encoding = label.SupportsEncoding();
  std::string plain = source->encoding ? toolkit::StripTags(label.Text()) : label.Text();
  if (plain.size() != label.Text().size()) source->states = BBSEncoding::CreateTextState(label.Text());
  const std::u16string joined = toolkit::JoinLetters(engine::ToUtf16(plain));
  std::size_t kept = 0;
  for (std::size_t i = 0; i < joined.size(); ++i) {
    if (joined[i] == toolkit::kJoinedBefore) continue;
    source->letters += joined[i];
    if (!source->states.empty()) source->states[kept++] = source->states[i];
  }
  source->text = engine::ToUtf8(source->letters);
  return source;
}

// Finds the style of each letter of the wrapped lines. A line break may have replaced a space, or been inserted between
// letters.
std::vector<TextState> StatesOfLines(const Source& source, std::u16string_view lines) {
  std::vector<TextState> states;
  std::size_t at = 0;
  for (const char16_t letter : lines) {
    if (letter != u'\n') {
      while (at + 1 < source.letters.size() && source.letters[at] != letter) ++at;
    }
    states.push_back(source.states[std::min(at, source.states.size() - 1)]);
    if (at < source.letters.size() && source.letters[at] == letter) ++at;
  }
  return states;
}

}  // namespace

void LocalizedTextUtils::WrapTextRightToLeft(toolkit::Label& label, toolkit::WrappedText& result) {
  auto source = std::static_pointer_cast<Source>(label.rightToLeftCache);
  if (!source || source->encoding != label.SupportsEncoding()) label.rightToLeftCache = source = MakeSource(label);

  toolkit::TextPrinter& printer = toolkit::TextPrinter::Shared();
  const bool encoding = std::exchange(printer.encoding, false);
  WrapText(source->text, {.clampHeight = label.GetOverflow() == toolkit::Label::Overflow::ClampContent}, result);
  printer.encoding = encoding;

  const std::u16string lines = engine::ToUtf16(result.text);
  const toolkit::VisualText visual = toolkit::ToVisual(lines);
  result.isVisual = true;
  if (source->states.empty() || lines.empty()) {
    result.text = engine::ToUtf8(visual.letters);
    return;
  }
  const std::vector<TextState> logical = StatesOfLines(*source, lines);
  std::vector<TextState> states;
  for (const int from : visual.from) states.push_back(logical[static_cast<std::size_t>(from)]);
  result.text = BBSEncoding::CreateBBSText(visual.letters, states);
}

}  // namespace Hux::UI
