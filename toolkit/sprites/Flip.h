#pragma once

namespace toolkit {

// How a picture is mirrored within its rectangle.
enum class Flip { Nothing, Horizontally, Vertically, Both };

inline bool IsFlippedHorizontally(Flip flip) { return flip == Flip::Horizontally || flip == Flip::Both; }
inline bool IsFlippedVertically(Flip flip) { return flip == Flip::Vertically || flip == Flip::Both; }

}  // namespace toolkit
