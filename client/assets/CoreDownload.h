#pragma once

#include "client/assets/download/Download.h"

namespace Hux {

// The download service as scenes name it.
class CoreDownload : public Download {};

}  // namespace Hux
