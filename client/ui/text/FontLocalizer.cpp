/*
 * Follows the replacements to the last object, which selects its font on demand.
 */
#include "client/ui/text/FontLocalizer.h"

namespace Hux {

REGISTER_CLASS(FontLocalizer, CustomFontBase);

const FontLocalizer& FontLocalizer::Selected() {
  if (replacement) return replacement->Selected();
  SelectFont();
  return *this;
}

}  // namespace Hux
