/*
 * Keeps a pointer to the installed hub without owning it.
 */
#include "client/core/runtime/HubLink.h"

namespace Hux {
namespace {
HubLink* installed = nullptr;
}

HubLink::~HubLink() {
  // A hub installed later stays installed.
  if (installed == this) installed = nullptr;
}

HubLink* HubLink::Instance() { return installed; }
void HubLink::Install(HubLink* hub) { installed = hub; }

}  // namespace Hux
