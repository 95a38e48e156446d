#pragma once

// Leads the player to the target again if the army that a tutorial step waits for has not set out.
void ReturnToTargetSelection();
