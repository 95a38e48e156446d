/*
 * Registers a decoder at program start that takes over a file's bytes; Text cleans up a copy, so
 * GetBytes still returns the original content.
 */
#include "engine/assets/TextAsset.h"

#include "engine/assets/Resources.h"
#include "engine/core/Text.h"

namespace engine {

static const bool isTextAdded =
    resources::AddDecoder<TextAsset>("text", [](AssetFile file) { return std::move(file.bytes); });

std::string TextAsset::Text() const {
  std::string_view text = AsText(bytes_);
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  return ToValidUtf8(text);
}

}  // namespace engine
