#pragma once
#include <curl/curl.h>

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace foundation {

// A web address by its parts, which are empty where it has none or is no address.
class Address {
 public:
  using Pairs = std::vector<std::pair<std::string, std::string>>;  // a name may come more than once

  explicit Address(const std::string& text) { Follow(text); }
  // A reference from here: a path, or another address.
  void Follow(const std::string& reference);

  std::string Text() const { return Part(CURLUPART_URL); }
  // "https://host:443"
  std::string Server() const;
  // Percent signs are decoded in these two.
  std::string Path() const;
  Pairs Query() const;

  static std::string Encoded(const std::string& text);

 private:
  std::string Part(CURLUPart which, unsigned flags = 0) const;

  std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts_{curl_url(), &curl_url_cleanup};
};

// An absolute one, http or https.
bool IsWebAddress(const std::string& text);

}  // namespace foundation
