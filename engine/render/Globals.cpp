#include "engine/render/Globals.h"

namespace engine::render {

// Never destroyed: they hold assets.
PropertyBlock& Globals() {
  static auto& globals = *new PropertyBlock;
  return globals;
}

PropertyBlock& ViewValues() {
  static auto& values = *new PropertyBlock;
  return values;
}

Keywords& GlobalKeywords() {
  static auto& keywords = *new Keywords;
  return keywords;
}

}  // namespace engine::render
