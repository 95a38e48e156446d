#include "client/sdk/store/PaymentsTab.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"

namespace Hux::Zentro {

PaymentsTab::PaymentsTab(const engine::Json& data)
    : ID(Dot::String("name", data)),
      Name(Dot::String("localized_name", data)),
      Selected(Dot::Bool("selected", data)),
      ShowInvisible(Dot::Bool("show_invisible", data)),
      HideIfEmpty(Dot::Bool("hide_if_empty", data)),
      EmptyText(Dot::String("empty_text", data)) {}

std::string PaymentsTab::ToString() const {
  return fmt::format("{}:{} IsDefault:{} ShowInvisible:{} HideIfEmpty:{}", ID, Name, Selected, ShowInvisible,
                     HideIfEmpty);
}

}  // namespace Hux::Zentro
