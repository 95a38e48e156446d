#include "client/session/BuildConstants.h"

#include "client/core/data/JSON.h"
#include "client/core/data/Serialization.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

static std::string ReadText(std::string_view address) {
  const auto* file = engine::resources::Load<engine::TextAsset>(address);
  return file ? std::string(engine::Trim(file->Text())) : "";
}

std::string BuildConstants::ZentroApiKey() { return ReadText("api_key"); }

ServerEnv ServerEnv::Packaged() {
  ServerEnv env;
  Hux::Serialization::Deserialize(Hux::JSON::Parse(ReadText("env")), env);
  if (env.Url.empty()) engine::log::Error("Destination unknown");
  return env;
}
