#pragma once

namespace Wyl::UI::Region::Windows {

// Placeholder for a screen of the town's hall; it has no content yet.
class CommonsScreen {};

}  // namespace Wyl::UI::Region::Windows
