#pragma once
// Certificates for servers of tests, made when they are needed and never kept.

#include <string>

struct ServerCertificate {  // names of PEM files
  std::string certificate;
  std::string privateKey;
};

class TestAuthority {
 public:
  // `folder` takes all files.
  explicit TestAuthority(std::string folder, const std::string& name = "authority");

  const std::string& file() const { return file_; }  // what clients are given
  // `names` as "IP:127.0.0.1,DNS:localhost"; an age over 0 makes one that has expired so many days ago.
  ServerCertificate issue(const std::string& names = "IP:127.0.0.1", int age = 0) const;

 private:
  const std::string folder_;
  const std::string name_;
  const std::string file_;
};
