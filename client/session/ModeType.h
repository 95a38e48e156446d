#pragma once

namespace SocialActivity {

// Whose chat is shown.
enum class ModeType { CONTINENT, ALLIANCE, PRIVATE };

}  // namespace SocialActivity
