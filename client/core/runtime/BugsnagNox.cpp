#include "client/core/runtime/BugsnagNox.h"

#include <atomic>

#include "engine/core/TypeName.h"

namespace {
std::unique_ptr<BugsnagClient>& Service() {
  static auto& service = *new std::unique_ptr<BugsnagClient>;  // threads may report until the very end
  return service;
}
std::atomic<BugsnagClient*> started = nullptr;
}  // namespace

bool BugsnagNox::IsInitialized() { return started; }

void BugsnagNox::LeaveBreadcrumb(const std::string& message, const Data& data) {
  if (BugsnagClient* client = started) client->LeaveBreadcrumb(message, data);
}

void BugsnagNox::Notify(const std::exception_ptr& exception, const std::function<void(BugsnagReport&)>& callback) {
  BugsnagClient* client = started;
  if (!client) return;
  BugsnagReport report;
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    report.errorClass = engine::TypeName(typeid(error));
    report.errorMessage = error.what();
  } catch (...) {
    report.errorClass = "unknown";
  }
  if (callback) callback(report);
  client->Notify(report);
}

void BugsnagNox::SetUser(const std::string& id, const std::string& email, const std::string& name) {
  if (BugsnagClient* client = started) client->SetUser(id, email, name);
}

void BugsnagNox::ReleaseStage(const std::string& name) {
  if (BugsnagClient* client = started) client->SetReleaseStage(name);
}

void BugsnagNox::SetService(std::unique_ptr<BugsnagClient> service) {
  started = nullptr;
  Service() = std::move(service);
}

void BugsnagNox::Start(const BugsnagConfiguration& configuration) {
  if (!Service()) return;
  Service()->Start(configuration);
  started = Service().get();
}

void BugsnagNox::OnFocus(bool focused) {
  if (BugsnagClient* client = started) client->SetInForeground(focused);
}
