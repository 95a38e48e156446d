#pragma once

namespace Wyl::UI::Region::Windows {

// The commons of a town, which have nothing to show yet.
class CommonsScreen {};

}  // namespace Wyl::UI::Region::Windows
