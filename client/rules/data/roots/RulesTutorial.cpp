/*
 * Describes the two tables of Rules with modules and steps.
 */
#include "client/rules/data/roots/Parts.h"
#include "client/rules/data/TutorialRows.h"
#include "engine/core/Class.h"

void DescribeTutorial(engine::Description<Rules>& type) { Fields<&Rules::NUEModules, &Rules::NUESteps>(type); }
