#pragma once

namespace Wyl::UI::Region::Windows {

// Placeholder for a screen of the town hall; it has no content yet.
class CommonsScreen {};

}  // namespace Wyl::UI::Region::Windows
