#pragma once

// The army for which a step of the tutorial waits has not set out: the player is led to the place once more.
void LeadToTargetAgain();
