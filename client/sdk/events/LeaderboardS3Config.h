#pragma once

namespace Hux::Zentro {

struct LeaderboardS3Config {};

}  // namespace Hux::Zentro
