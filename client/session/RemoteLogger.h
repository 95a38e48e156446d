#pragma once

#include "client/kernel/Cog.h"

// Sends error lines and unhandled failures to the backend in batches.
class RemoteLogger : public WylCommon::Cog<RemoteLogger> {};
