/*
 * Makes P-256 certificates with OpenSSL and turns their PEM texts into settings for a TLS server.
 * Make can sign with an earlier result, which allows chains of any length; the text of each
 * certificate then carries the issuers that clients need besides the root. ServerSettings reads
 * that text back in the same order: first the server's certificate, then the others. Smart
 * pointers own the OpenSSL objects, and Check turns failures into exceptions.
 */
#include "standins/backend/Certificate.h"

#include <openssl/err.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

#include <stdexcept>

#include "client/core/data/Crypto.h"
#include "client/core/data/Encoding.h"

namespace standins {
namespace {

using Bio = std::unique_ptr<BIO, int (*)(BIO*)>;
using Key = std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)>;
using X509Certificate = std::unique_ptr<X509, void (*)(X509*)>;

void Check(bool hasSucceeded) {
  if (hasSucceeded) return;
  char text[256];
  // Takes the oldest entry from this thread's error queue, which is usually the cause of those
  // after it.
  ERR_error_string_n(ERR_get_error(), text, sizeof(text));
  throw std::runtime_error(text);
}

std::string Text(const Bio& bio) {
  char* text = nullptr;
  const long size = BIO_get_mem_data(bio.get(), &text);
  // The buffer belongs to the BIO and has no terminating zero, so it is copied by its size.
  return {text, static_cast<std::size_t>(size)};
}

// The BIO reads from `text` without copying it, so the string must outlive it.
Bio Reader(const std::string& text) { return {BIO_new_mem_buf(text.data(), static_cast<int>(text.size())), BIO_free}; }

// Each call consumes one PEM block and leaves the BIO behind it. The result is null if there is
// none.
X509Certificate ReadCertificate(BIO& text) { return {PEM_read_bio_X509(&text, nullptr, nullptr, nullptr), X509_free}; }
Key ReadKey(BIO& text) { return {PEM_read_bio_PrivateKey(&text, nullptr, nullptr, nullptr), EVP_PKEY_free}; }

void AddExtension(X509& certificate, int kind, const char* value) {
  X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, nullptr, kind, value);
  Check(extension && X509_add_ext(&certificate, extension, -1) == 1);
  // X509_add_ext stores a copy, so this one is still ours to free.
  X509_EXTENSION_free(extension);
}

}  // namespace

Certificate Certificate::Make(const std::string& names, const Certificate* issuer, int daysLeft) {
  const Key key(EVP_EC_gen("P-256"), EVP_PKEY_free);
  const X509Certificate made(X509_new(), X509_free);
  Check(key && made);
  X509* certificate = made.get();
  X509_set_version(certificate, X509_VERSION_3);
  // Four bytes give eight hex digits, used both as the serial number and as the name: "0000002a"
  // is serial number 42.
  const std::string number = Hux::Encoding::ToHexString(Hux::Crypto::RandomBytes(4));
  ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate), std::stoul(number, nullptr, 16));
  // Starting ten days ago lets clients whose clocks are slow accept it, and leaves room for a
  // negative `daysLeft`: -1 makes a certificate that expired yesterday.
  X509_gmtime_adj(X509_getm_notBefore(certificate), -10L * 24 * 60 * 60);
  X509_gmtime_adj(X509_getm_notAfter(certificate), daysLeft * 24L * 60 * 60);
  X509_NAME* name = X509_get_subject_name(certificate);
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>(number.c_str()), -1, -1,
                             0);
  X509_set_pubkey(certificate, key.get());
  AddExtension(*certificate, NID_subject_alt_name, names.c_str());
  AddExtension(*certificate, NID_basic_constraints, "critical,CA:TRUE");

  const X509Certificate issuerCertificate =
      issuer ? ReadCertificate(*Reader(issuer->certificate)) : X509Certificate(nullptr, X509_free);
  const Key issuerKey = issuer ? ReadKey(*Reader(issuer->key)) : Key(nullptr, EVP_PKEY_free);
  // Clients find the issuer by this name, so it has to equal the issuer's subject. Signing comes
  // after all fields are set, because the signature covers them.
  X509_set_issuer_name(certificate, issuer ? X509_get_subject_name(issuerCertificate.get()) : name);
  Check(X509_sign(certificate, issuer ? issuerKey.get() : key.get(), EVP_sha256()) != 0);

  const Bio certificateText(BIO_new(BIO_s_mem()), BIO_free);
  const Bio keyText(BIO_new(BIO_s_mem()), BIO_free);
  Check(PEM_write_bio_X509(certificateText.get(), certificate) == 1 &&
        PEM_write_bio_PrivateKey(keyText.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr) == 1);
  const bool isLast = !issuer || X509_self_signed(issuerCertificate.get(), 0) == 1;
  return {Text(certificateText) + (isLast ? "" : issuer->certificate), Text(keyText)};
}

std::shared_ptr<SSL_CTX> Certificate::ServerSettings() const {
  const std::shared_ptr<SSL_CTX> settings(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
  const Bio chain = Reader(certificate);
  const X509Certificate serverCertificate = ReadCertificate(*chain);
  const Key privateKey = ReadKey(*Reader(key));
  // The certificate goes first, because OpenSSL then compares the private key with it and fails if
  // they do not belong together. The settings hold their own references to both.
  Check(settings && serverCertificate && privateKey &&
        SSL_CTX_use_certificate(settings.get(), serverCertificate.get()) == 1 &&
        SSL_CTX_use_PrivateKey(settings.get(), privateKey.get()) == 1);
  while (X509* other = PEM_read_bio_X509(chain.get(), nullptr, nullptr, nullptr)) {
    SSL_CTX_add_extra_chain_cert(settings.get(), other);  // takes ownership of `other`
  }
  // Left in the queue, it could be mistaken for the failure of a later TLS call on this thread.
  ERR_clear_error();  // the end of the text is reported as an error
  return settings;
}

}  // namespace standins
