#pragma once

#include "client/assets/download/Download.h"

namespace Hux {

// The download service, under the name that scenes use.
class CoreDownload : public Download {};

}  // namespace Hux
