#include "client/assets/ODRLink.h"

namespace Hux {

static ODRLink* instance = nullptr;

ODRLink::~ODRLink() {
  if (instance == this) instance = nullptr;
}

ODRLink* ODRLink::Instance() { return instance; }
void ODRLink::Install(ODRLink* odr) { instance = odr; }

}  // namespace Hux
