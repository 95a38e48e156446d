#include "client/devtools/debug/NewUserPopup.h"

#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/InputPopup.h"

void NewUserPopup::Show(const std::string& title, const std::string& startingText, const CreateDelegate& onConfirm) {
  InputPopup::Show(title, startingText, [onConfirm](const std::string& name) {
    onConfirm(name, LocalPlayerUtils::Faction(), "", "", false);
  });
}
