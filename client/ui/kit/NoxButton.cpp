/*
 * Looks up the label by its name in the template, stores the callback, and runs it on each click.
 */
#include "client/ui/kit/NoxButton.h"

#include "client/core/runtime/Util.h"
#include "client/kernel/WylLogger.h"

REGISTER_CLASS(NoxButton, engine::Component);

void NoxButton::Initialize(int width, std::string_view message, const Hux::Action<>& callback) {
  label = Hux::Util::FindComponentUnder<toolkit::Label>(&Owner(), "Label Content");
  label->SetText(message);
  onClickCallback = callback;
  Owner().Get<toolkit::Widget>()->SetWidth(width);
}

void NoxButton::OnClick() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<NoxButton>();
  log.Info("OnClick");
  // Without a callback, a click is only logged.
  if (onClickCallback) onClickCallback();
}
