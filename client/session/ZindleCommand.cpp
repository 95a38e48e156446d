/*
 * Gives each command its identity, and derives from its runtime class the name and the JSON that
 * are sent. A command class has to be registered, because its fields are found through that
 * registration.
 */
#include "client/session/ZindleCommand.h"

#include <stdexcept>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Guid.h"
#include "engine/core/TypeName.h"

REGISTER_CLASS(ZindleCommand, engine::NoBase);

ZindleCommand::ZindleCommand()
    : uid(LocalPlayerUtils::uid()), tid(engine::Guid::New().ToString()), nowMS(Hux::Time::NowMS()) {}

std::string ZindleCommand::ClassName() const { return engine::TypeName(typeid(*this)); }

// Only the last dot becomes a slash: "Zindle.A.B.C" turns into "A.B/C".
std::string ZindleCommand::type() const {
  constexpr std::string_view kPrefix = "Zindle.";
  std::string name = ClassName();
  if (name.starts_with(kPrefix)) name.erase(0, kPrefix.size());
  if (const std::size_t dot = name.rfind('.'); dot != std::string::npos) name[dot] = '/';
  return name;
}

const engine::Class& ZindleCommand::ClassDescription() const {
  if (const engine::Class* description = engine::Class::Of(typeid(*this))) return *description;
  throw std::logic_error(ClassName() + " is not registered, so its fields are unknown");
}

std::string ZindleCommand::ToText() const {
  // The cast gives the address of the complete object, which is what the description of its
  // runtime class refers to.
  return Hux::JSON::Stringify(engine::WriteFields(ClassDescription(), dynamic_cast<const void*>(this)));
}
