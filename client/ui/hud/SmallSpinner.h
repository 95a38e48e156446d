#pragma once

// Actions: while something is on its way that does not keep the player from playing, a small spinner turns.
struct SmallSpinnerBegin {};
struct SmallSpinnerEnd {};
