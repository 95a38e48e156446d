/*
 * Makes an id from a new Guid's text, without the dashes.
 */
#include "client/rules/world/CommonUtils.h"

#include "engine/core/Guid.h"

namespace WorldShared {

std::string CommonUtils::NewID() {
  std::string id = engine::Guid::New().ToString();
  std::erase(id, '-');
  return id;
}

}  // namespace WorldShared
