/*
 * Takes web addresses apart with libcurl's URL functions. Follow fills the one handle, and the
 * getters read it through Part, which gives an empty text for whatever libcurl can't deliver.
 */
#include "foundation/http/address.h"

#include <algorithm>
#include <sstream>

namespace foundation {

namespace {

using CurlText = std::unique_ptr<char, decltype(&curl_free)>;

// Takes the length from libcurl, as a decoded "%00" would end a C string early. A text that can't
// be decoded comes back as it is.
std::string Decoded(const std::string& text) {
  int length = 0;
  const CurlText decoded(curl_easy_unescape(nullptr, text.c_str(), int(text.size()), &length), &curl_free);
  return decoded ? std::string(decoded.get(), std::size_t(length)) : text;
}

}  // namespace

void Address::Follow(const std::string& reference) {
  curl_url_set(parts_.get(), CURLUPART_URL, reference.c_str(), CURLU_NON_SUPPORT_SCHEME);
}

std::string Address::Server() const {
  return Part(CURLUPART_SCHEME) + "://" + Part(CURLUPART_HOST) + ":" + Part(CURLUPART_PORT, CURLU_DEFAULT_PORT);
}

std::string Address::Path() const { return Decoded(Part(CURLUPART_PATH)); }

Address::Pairs Address::Query() const {
  auto query = Part(CURLUPART_QUERY);
  // Must come before decoding, which would make a plus of "%2B" too: "a+b%2Bc" means "a b+c".
  std::ranges::replace(query, '+', ' ');
  Pairs pairs;
  std::istringstream parts(query);
  for (std::string part; std::getline(parts, part, '&');) {
    // Only the first "=" divides: "a=b=c" gives "a" and "b=c". For "flag" end is 4, and the second
    // min keeps substr within the text, so the value is empty.
    const auto end = std::min(part.find('='), part.size());
    if (!part.empty())
      pairs.emplace_back(Decoded(part.substr(0, end)), Decoded(part.substr(std::min(end + 1, part.size()))));
  }
  return pairs;
}

std::string Address::Encoded(const std::string& text) {
  const CurlText encoded(curl_easy_escape(nullptr, text.data(), int(text.size())), &curl_free);
  return encoded ? encoded.get() : "";
}

std::string Address::Part(CURLUPart which, unsigned flags) const {
  char* text = nullptr;
  curl_url_get(parts_.get(), which, &text, flags);
  const CurlText part(text, &curl_free);
  return part ? part.get() : "";
}

bool IsWebAddress(const std::string& text) {
  const auto server = Address(text).Server();
  return server.starts_with("http://") || server.starts_with("https://");
}

}  // namespace foundation
