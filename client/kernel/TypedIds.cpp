/*
 * Turns typed ids into text by passing the number and the caller's format on; default formats,
 * such as hexadecimal for SimContextId, come from the declarations.
 */
#include "client/kernel/TypedIds.h"

#include "engine/core/Format.h"

namespace Wyl::CCDT {

using engine::Printable;

std::string CogId::ToString(std::string_view format) const { return Printable(idCog).ToText(format); }
std::string ComSimMemberId::ToString(std::string_view format) const { return Printable(idMem).ToText(format); }
std::string EntityId::ToString(std::string_view format) const { return Printable(idEnt).ToText(format); }
// This idCtxt is a UniqId rather than a bare integer, so it formats itself.
std::string WylLoggerId::ToString(std::string_view format) const { return idCtxt.ToString(format); }
std::string SimContextId::ToString(std::string_view format) const { return Printable(idCtxt).ToText(format); }

}  // namespace Wyl::CCDT
