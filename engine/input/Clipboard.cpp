#include "engine/input/Clipboard.h"

#include <SDL.h>

#include <memory>

namespace engine::clipboard {

static std::string localText;  // used if there is no window; not shared with other programs

static bool IsShared() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

std::string Text() {
  if (!IsShared()) return localText;
  const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

void SetText(const std::string& text) {
  localText = text;
  if (IsShared()) SDL_SetClipboardText(text.c_str());
}

}  // namespace engine::clipboard
