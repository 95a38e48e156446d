#include "client/ui/text/TextSetup.h"

#include "client/core/data/Dot.h"
#include "client/ui/text/Localizer.h"

namespace Hux {

void SetUpTexts(Language language) {
  Dot::GetLocalization = Localizer::GetLocalization;
  Localizer::Clear();
  Localizer::LoadAllFromResources(language, true);
}

}  // namespace Hux
