/*
 * Builds each shared object on first use, so static initializers elsewhere can call these
 * functions in any order.
 */
#include "engine/render/Globals.h"

#include "engine/core/NeverDestroyed.h"

namespace engine::render {

PropertyBlock& Globals() {
  static NeverDestroyed<PropertyBlock> globals;
  return *globals;
}

PropertyBlock& ViewValues() {
  static NeverDestroyed<PropertyBlock> values;
  return *values;
}

Keywords& GlobalKeywords() {
  static NeverDestroyed<Keywords> keywords;
  return *keywords;
}

}  // namespace engine::render
