#pragma once

// Actions: show and hide a small spinner while the game waits for something. The player can go on playing.
struct SmallSpinnerBegin {};
struct SmallSpinnerEnd {};
