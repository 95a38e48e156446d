#include "client/sdk/store/PaymentsTab.h"

#include "client/core/data/Dot.h"
#include "engine/core/Format.h"

namespace Hux::Zentro {

PaymentsTab::PaymentsTab(const engine::Json& data)
    : ID(Dot::String("name", data)),
      Name(Dot::String("localized_name", data)),
      Selected(Dot::Bool("selected", data)),
      ShowInvisible(Dot::Bool("show_invisible", data)),
      HideIfEmpty(Dot::Bool("hide_if_empty", data)),
      EmptyText(Dot::String("empty_text", data)) {}

std::string PaymentsTab::ToString() const {
  return engine::Format("{0}:{1} IsDefault:{2} ShowInvisible:{3} HideIfEmpty:{4}", ID, Name, Selected, ShowInvisible,
                        HideIfEmpty);
}

}  // namespace Hux::Zentro
