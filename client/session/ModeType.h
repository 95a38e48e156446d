#pragma once

namespace SocialActivity {

// The channel that the mini chat shows.
enum class ModeType { CONTINENT, ALLIANCE, PRIVATE };

}  // namespace SocialActivity
