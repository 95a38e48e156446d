#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Takes errors of the log to the bug reports.
class ErrorReporterCog : public WylCommon::Cog<ErrorReporterCog> {};

}  // namespace WylApp
