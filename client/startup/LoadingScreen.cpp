#include "client/startup/LoadingScreen.h"

namespace Hux {

REGISTER_CLASS(LoadingScreen, Window);

}  // namespace Hux
