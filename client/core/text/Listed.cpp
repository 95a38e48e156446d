/*
 * Folds the names from the left through the text ID_LIST, so translations decide the separator.
 */
#include "client/core/text/Listed.h"

#include "client/core/text/Localizer.h"

std::string Hux::Listed(std::span<const std::string> names) {
  std::string list;
  for (const std::string& name : names) {
    list = list.empty() ? name : Localizer::Substitute("ID_LIST", {{"first", list}, {"next", name}});
  }
  return list;
}
