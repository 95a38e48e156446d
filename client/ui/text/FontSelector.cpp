/*
 * Follows the replacements to the last selector, which alone selects a font.
 */
#include "client/ui/text/FontSelector.h"

namespace Hux {

REGISTER_CLASS(FontSelector, toolkit::LabelFontSelector);

const FontSelector& FontSelector::Selected() {
  if (replacement) return replacement->Selected();
  SelectFont();
  return *this;
}

}  // namespace Hux
