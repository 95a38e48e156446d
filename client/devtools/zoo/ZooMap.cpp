#include "client/devtools/zoo/ZooMap.h"

REGISTER_CLASS(ZooMap, engine::Component);
