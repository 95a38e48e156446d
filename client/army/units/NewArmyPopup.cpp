/*
 * Registers the popup's class, whose name Open passes to Show.
 */
#include "client/army/units/NewArmyPopup.h"

REGISTER_CLASS(NewArmyPopup, CelebrationScreen);
