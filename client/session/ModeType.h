#pragma once

namespace SocialActivity {

// The tabs of the chat: the continent's channels, the alliance's channels, and private chats.
enum class ModeType { CONTINENT, ALLIANCE, PRIVATE };

}  // namespace SocialActivity
