#pragma once

namespace Hux {

// Returns whether the content that ships with the game exists and is readable. Otherwise logs an error, and the game
// can't start.
bool HasContent();

// Starts mounting the packs that ship with the game. Hux::Assets::IsInitialized tells when they are ready. Content for
// the developers' tools, content/bundles/DevTools/, is mounted only if `isForDevelopers`.
void MountContent(bool isForDevelopers = false);

}  // namespace Hux
