#pragma once

namespace SocialActivity {

// The tabs of the chat: the channels of the continent, those of the alliance, and the private ones.
enum class ModeType { CONTINENT, ALLIANCE, PRIVATE };

}  // namespace SocialActivity
