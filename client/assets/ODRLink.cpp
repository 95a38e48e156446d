/*
 * Stores an unowned pointer to the installed manager; destroying that manager resets it to null.
 */
#include "client/assets/ODRLink.h"

namespace Hux {

static ODRLink* installedLink = nullptr;

ODRLink::~ODRLink() {
  if (installedLink == this) installedLink = nullptr;
}

ODRLink* ODRLink::Instance() { return installedLink; }
void ODRLink::Install(ODRLink* odr) { installedLink = odr; }

}  // namespace Hux
