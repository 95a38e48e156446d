/*
 * Plugs the client's localizer and text wrapping into the toolkit's labels, and the toolkit's
 * search functions into the engine's driver. The hooks are in place before the texts load, so
 * labels that refresh because of the load already use them.
 */
#include "client/ui/text/TextSetup.h"

#include "client/core/data/Dot.h"
#include "client/core/text/Localizer.h"
#include "client/ui/text/LocalizedTextUtils.h"
#include "client/ui/widgets/UIResolutionManager.h"
#include "engine/app/Driver.h"
#include "toolkit/input/TouchTargets.h"
#include "toolkit/text/Label.h"
#include "toolkit/text/TextOnScreen.h"

namespace Hux {

void SetUpTexts(Language language) {
  Dot::GetLocalization = Localizer::GetLocalization;
  // Fields are set one by one, so that hooks installed elsewhere, such as `applyStyle`, stay.
  toolkit::TextHooks& hooks = toolkit::textHooks;
  hooks.localize = Localizer::GetString;
  hooks.isRightToLeft = Localizer::CurrentLanguageIsRightToLeft;
  hooks.wrap = [](auto text, const auto& options, auto& result) {
    UI::LocalizedTextUtils::WrapText(text, options, result);
  };
  hooks.wrapRightToLeft = UI::LocalizedTextUtils::WrapTextRightToLeft;
  hooks.pixelSize = [] {
    // Looked up at each call, so the manager may appear after this setup. Without one the size is
    // 0.
    const auto* manager = UIResolutionManager::Instance();
    return manager ? manager->GetPixelSize() : 0.0f;
  };
  engine::Driver::findText = toolkit::FindTextOnScreen;
  engine::Driver::findTarget = toolkit::FindTarget;
  engine::Driver::listTargets = toolkit::ListTargets;
  Localizer::RemoveLocalizationChanged(toolkit::Label::RefreshAll);  // in case this is not the first call
  Localizer::AddLocalizationChanged(toolkit::Label::RefreshAll);

  Localizer::Clear();
  Localizer::LoadAllFromResources(language, /*loadCommon=*/true);
}

}  // namespace Hux
