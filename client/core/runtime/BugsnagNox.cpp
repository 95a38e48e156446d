/*
 * Forwards crash-report calls to the platform's client through one atomic pointer, which is null
 * until Start sets it. SetService stores the client and its key, Start starts the client with that
 * key, and from then on the static functions and the component's focus events reach it.
 */
#include "client/core/runtime/BugsnagNox.h"

#include <atomic>

#include "engine/core/CallStack.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/TypeName.h"

namespace {
struct Service {
  std::unique_ptr<BugsnagClient> client;
  std::string apiKey;
};
Service& TheService() {
  static engine::NeverDestroyed<Service> service;
  return *service;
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
  report.stack = engine::CallStackOf(exception);
  try {
    // Rethrowing gives access to the object behind the pointer, which must not be null here.
    // typeid then yields the class that was really thrown, not std::exception.
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    report.errorClass = engine::TypeName(typeid(error));
    report.errorMessage = error.what();
  } catch (...) {
    report.errorClass = "unknown";
  }
  // Runs last, so it can override the fields above; if it throws, nothing is sent.
  if (callback) callback(report);
  client->Notify(report);
}

void BugsnagNox::SetUser(const std::string& id, const std::string& email, const std::string& name) {
  if (BugsnagClient* client = started) client->SetUser(id, email, name);
}

void BugsnagNox::ReleaseStage(const std::string& name) {
  if (BugsnagClient* client = started) client->SetReleaseStage(name);
}

void BugsnagNox::SetService(std::unique_ptr<BugsnagClient> service, std::string apiKey) {
  // Cleared first, because the assignment below destroys the previous client.
  started = nullptr;
  TheService() = {std::move(service), std::move(apiKey)};
}

void BugsnagNox::Start() {
  const auto& [client, apiKey] = TheService();
  if (!client) return;
  client->Start({.apiKey = apiKey});
  // Published only after the client's own Start, which must be its first call.
  started = client.get();
}

void BugsnagNox::OnFocus(bool focused) {
  if (BugsnagClient* client = started) client->SetInForeground(focused);
}
