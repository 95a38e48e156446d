#pragma once

#include "engine/assets/Zip.h"
