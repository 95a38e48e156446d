/*
 * Creates clients, and keeps the one TLS context that all secure clients share. Certificates go
 * from text assets through ReadPem and AddCertificate into the store of that context, where later
 * handshakes look for them. A certificate that fails to load is logged and does not keep the
 * others from loading.
 */
#include "client/sdk/hub/net/TcpClientFactory.h"

#include <openssl/ssl.h>

#include <stdexcept>

#include "client/core/data/Encoding.h"
#include "client/sdk/hub/net/NetLog.h"
#include "client/sdk/hub/net/TcpClientTls.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Text.h"

namespace Hux::Net {
namespace {

// Returns a TLS context that trusts only the server and authority certificates added to it.
SSL_CTX* TlsContext() {
  // Created on first use, which C++ guards against concurrent callers, and never freed, so clients
  // can use it until the program ends.
  static SSL_CTX* context = [] {
    SSL_CTX* newContext = SSL_CTX_new(TLS_client_method());
    SSL_CTX_set_verify(newContext, SSL_VERIFY_PEER, nullptr);
    // Lets a chain end at any certificate in the store. Otherwise it would have to reach a
    // self-signed one, and adding just a server's or an intermediate certificate would not be
    // enough.
    X509_VERIFY_PARAM_set_flags(SSL_CTX_get0_param(newContext), X509_V_FLAG_PARTIAL_CHAIN);
    // A write may then send only a part, and a repeated write may pass another address, as
    // TcpClientTls::Write does when it moves on through its data.
    SSL_CTX_set_mode(newContext, SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
    return newContext;
  }();
  return context;
}

// Decodes what is between the BEGIN and END lines. If there are several certificates, only the first one is used.
engine::Bytes ReadPem(std::string_view text) {
  engine::Bytes der;
  for (std::string_view line : engine::Split(text, '\n')) {
    line = engine::Trim(line);
    if (line.starts_with("-----")) continue;
    const engine::Bytes part = Encoding::FromBase64String(line);
    // Each line is decoded by itself, so all but the last need a multiple of 4 characters: the
    // usual 64 give 48 bytes. A second certificate ends up behind the first, where d2i_X509 no
    // longer reads.
    der.insert(der.end(), part.begin(), part.end());
  }
  return der;
}

}  // namespace

std::unique_ptr<ITcpClient> TcpClientFactory::Create(bool secure, std::stop_token stop) {
  // Without a context, the client uses plain TCP.
  return std::make_unique<TcpClientTls>(secure ? TlsContext() : nullptr, std::move(stop));
}

void TcpClientFactory::AddCertificate(engine::BytesView der) {
  // A separate pointer, because d2i_X509 moves it past what it has read.
  const std::uint8_t* at = der.data();
  const std::unique_ptr<X509, void (*)(X509*)> certificate(d2i_X509(nullptr, &at, static_cast<long>(der.size())),
                                                           X509_free);
  // The store takes its own reference, so ours is released in any case.
  if (!certificate || X509_STORE_add_cert(SSL_CTX_get_cert_store(TlsContext()), certificate.get()) != 1) {
    NetLog::LogException(std::make_exception_ptr(std::invalid_argument("the data is no X.509 certificate")),
                         /*suppressed=*/true, "Failed to load certificate!");
  }
}

void TcpClientFactory::LoadCertStore(std::string_view folder) {
  for (const engine::TextAsset* file : engine::resources::LoadAll<engine::TextAsset>(folder)) {
    try {
      AddCertificate(ReadPem(file->Text()));
    } catch (const std::invalid_argument&) {
      NetLog::LogException(std::current_exception(), /*suppressed=*/true, "Failed to load certificate!");
    }
  }
}

}  // namespace Hux::Net
