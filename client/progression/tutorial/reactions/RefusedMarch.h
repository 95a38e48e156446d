#pragma once

// Leads the player to the target again if a tutorial step waits for an army that has not set out or has been recalled.
void ReturnToTargetSelection();
