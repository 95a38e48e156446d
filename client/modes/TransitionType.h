#pragma once

namespace WylGameplay {

// What covers the screen while modes change.
enum class TransitionType { None, Fade, PushIn, PullOut, CampaignIn, CampaignOut };

}  // namespace WylGameplay
