/*
 * Makes a small certificate authority and server certificates signed by it, all as PEM files.
 * make() fills in a certificate, extend() adds an extension, and signing comes last because the
 * signature covers everything before it. The authority keeps only names in memory: issue() reads
 * its certificate and key back from the folder, so those files must stay there.
 */
#include "support/certificates.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <memory>
#include <stdexcept>

namespace {

// A deleter that carries its function in its type, so the unique_ptr needs no room for it.
template <auto free>
struct Free {
  template <class T>
  void operator()(T* what) const {
    free(what);
  }
};
using Key = std::unique_ptr<EVP_PKEY, Free<EVP_PKEY_free>>;
using Certificate = std::unique_ptr<X509, Free<X509_free>>;
struct Close {
  void operator()(FILE* file) const { fclose(file); }
};
using File = std::unique_ptr<FILE, Close>;

constexpr long kDay = 86400;

// OpenSSL reports failure by null or zero; this turns it into an exception that stops the test.
void must(bool done) {
  if (!done) throw std::runtime_error("A certificate for the test can't be made");
}

void extend(X509* certificate, X509* issuer, int kind, const std::string& value) {
  X509V3_CTX context;
  X509V3_set_ctx(&context, issuer, certificate, nullptr, nullptr, 0);
  const std::unique_ptr<X509_EXTENSION, Free<X509_EXTENSION_free>> extension(
      X509V3_EXT_conf_nid(nullptr, &context, kind, value.c_str()));
  // X509_add_ext adds a copy, so the extension is still freed here.
  must(extension && X509_add_ext(certificate, extension.get(), -1));
}

// Valid for two days from `firstDay` on, counted from today. Without an issuer it vouches for itself.
Certificate make(const std::string& name, EVP_PKEY* key, X509* issuer, long firstDay) {
  // Goes up across all authorities of the process, so no two certificates of one issuer share a
  // serial number.
  static long serial = 0;
  Certificate certificate(X509_new());
  // Versions count from 0: 2 means X.509 v3, which extensions need.
  X509_set_version(certificate.get(), 2);
  ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), ++serial);
  X509_gmtime_adj(X509_getm_notBefore(certificate.get()), firstDay * kDay);
  X509_gmtime_adj(X509_getm_notAfter(certificate.get()), (firstDay + 2) * kDay);
  X509_set_pubkey(certificate.get(), key);
  X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate.get()), "CN", MBSTRING_UTF8,
                             reinterpret_cast<const unsigned char*>(name.c_str()), -1, -1, 0);
  // The subject has to be set by now, as a self-signed certificate takes its issuer name from it.
  X509_set_issuer_name(certificate.get(), X509_get_subject_name(issuer ? issuer : certificate.get()));
  return certificate;
}

File open(const std::string& file, const char* mode) {
  File opened(fopen(file.c_str(), mode));
  must(opened != nullptr);
  return opened;
}

void store(const std::string& file, X509* certificate) {
  // The temporary File lives until the end of the statement, so the file is written and closed
  // when store() returns.
  must(PEM_write_X509(open(file, "w").get(), certificate));
}

void store(const std::string& file, EVP_PKEY* key) {
  // Without a cipher the key is stored unencrypted and needs no password to load.
  must(PEM_write_PrivateKey(open(file, "w").get(), key, nullptr, nullptr, 0, nullptr, nullptr));
}

}  // namespace

TestAuthority::TestAuthority(std::string folder, const std::string& name)
    : folder_(std::move(folder)), name_(name), file_(folder_ + "/" + name + ".pem") {
  const Key key(EVP_EC_gen("P-256"));
  const Certificate certificate = make(name, key.get(), nullptr, -1);
  // Without this, clients wouldn't accept it as the issuer of other certificates.
  extend(certificate.get(), certificate.get(), NID_basic_constraints, "critical,CA:TRUE");
  must(X509_sign(certificate.get(), key.get(), EVP_sha256()) > 0);
  store(file_, certificate.get());
  store(file_ + ".key", key.get());
}

ServerCertificate TestAuthority::issue(const std::string& names, int age) const {
  const Certificate issuer(PEM_read_X509(open(file_, "r").get(), nullptr, nullptr, nullptr));
  const Key issuerKey(PEM_read_PrivateKey(open(file_ + ".key", "r").get(), nullptr, nullptr, nullptr));
  const Key key(EVP_EC_gen("P-256"));
  // An age of 3 starts five days ago and, after two days, ends three days ago. Otherwise it runs
  // from yesterday to tomorrow.
  const Certificate certificate = make("server", key.get(), issuer.get(), age > 0 ? -age - 2 : -1);
  // Clients look for the host here, so "server" as the common name needn't match.
  extend(certificate.get(), issuer.get(), NID_subject_alt_name, names);
  must(X509_sign(certificate.get(), issuerKey.get(), EVP_sha256()) > 0);

  static int count = 0;
  const std::string stem = folder_ + "/" + name_ + "-" + std::to_string(++count);
  store(stem + ".pem", certificate.get());
  store(stem + ".key", key.get());
  return {stem + ".pem", stem + ".key"};
}
