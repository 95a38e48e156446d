#include "client/fx/rewards/VFXUI_SparkleBlast.h"

REGISTER_CLASS(VFXUI_SparkleBlast, engine::Component);

engine::SceneObject* VFXUI_SparkleBlast::Play(engine::SceneObject&, std::string_view) { return nullptr; }
