/*
 * Takes addresses apart with libcurl's URL parser and decodes percent signs only after the parts
 * have been separated. An encoded separator therefore stays inside its name or value.
 */
#include "liveops/address.h"

#include <curl/curl.h>

#include <algorithm>
#include <memory>
#include <sstream>

namespace liveops {

namespace {

std::string PartOf(const std::string& url, CURLUPart which) {
  const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), &curl_url_cleanup);
  char* text = nullptr;
  // The flag lets schemes pass that libcurl can't fetch. On failure text stays null and the result
  // is empty.
  if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), CURLU_NON_SUPPORT_SCHEME) == CURLUE_OK)
    curl_url_get(parts.get(), which, &text, 0);
  const std::unique_ptr<char, decltype(&curl_free)> part(text, &curl_free);
  return part ? part.get() : "";
}

std::string Decoded(const std::string& text) {
  int length = 0;
  const std::unique_ptr<char, decltype(&curl_free)> decoded(
      curl_easy_unescape(nullptr, text.c_str(), int(text.size()), &length), &curl_free);
  // The length is passed on because decoded text may contain a zero byte.
  return decoded ? std::string(decoded.get(), std::size_t(length)) : text;
}

}  // namespace

std::string PathOf(const std::string& url) { return Decoded(PartOf(url, CURLUPART_PATH)); }

std::vector<std::pair<std::string, std::string>> QueryOf(const std::string& url) {
  auto query = PartOf(url, CURLUPART_QUERY);
  // Done before decoding, so that "%2B" still yields a real plus.
  std::ranges::replace(query, '+', ' ');
  std::vector<std::pair<std::string, std::string>> pairs;
  std::istringstream parts(query);
  for (std::string part; std::getline(parts, part, '&');) {
    // Only the first equals sign splits: "a=b=c" gives "a" and "b=c", and "a" alone gets an empty
    // value.
    const auto end = std::min(part.find('='), part.size());
    if (!part.empty())
      pairs.emplace_back(Decoded(part.substr(0, end)), Decoded(part.substr(std::min(end + 1, part.size()))));
  }
  return pairs;
}

}  // namespace liveops
