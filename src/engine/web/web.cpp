/*
 * Carries web requests with libcurl, many at a time and without holding up a frame. Send starts
 * the coroutine Run, which owns the request and its transfer and looks at them from frame to
 * frame. The first look in a frame moves all connections on and notes which transfers have ended;
 * then each coroutine checks its own for an end, a cancellation or a time limit. The connections
 * are shared with each running request, so they last until the last transfer has left them.
 */
#include "engine/web/web.h"

#include <curl/curl.h>

#include <algorithm>
#include <optional>
#include <string_view>

#include "base/waits.h"

namespace engine {

// All connections there are. They move on once a frame, at the first request that asks.
class Web::Connections {
 public:
  Connections() : multi_(curl_multi_init()) {}
  ~Connections() { curl_multi_cleanup(multi_); }
  Connections(const Connections&) = delete;

  void Advance(std::uint64_t frame);
  // Comes back early when a connection has something to do; the data itself is read by the next
  // Advance.
  void Wait(double seconds) { curl_multi_wait(multi_, nullptr, 0, int(seconds * 1000), nullptr); }

 private:
  friend class Transfer;
  CURLM* multi_;
  std::uint64_t frame_ = 0;
};

// One request between its sending and its end.
class Web::Transfer {
 public:
  // The request must outlive the transfer, which keeps a reference to it and gives libcurl a
  // pointer into its body.
  Transfer(std::shared_ptr<Connections> connections, const WebRequest& request);
  ~Transfer();
  Transfer(const Transfer&) = delete;

  void End(CURLcode result) { result_ = result; }
  bool IsOver() const { return result_ || !problem_.empty(); }
  float Progress() const;
  // When something of the answer came last.
  double HeardAt() const { return heardAt_; }
  WebResponse Response();

 private:
  template <class T>
  void Set(CURLoption option, T value) {
    curl_easy_setopt(easy_, option, value);
  }
  std::string Redirect() const;
  void SetVerb();
  void SetHeaders();
  void AddHeader(const std::string& name, const std::string& value);
  static std::size_t Receive(char* bytes, std::size_t size, std::size_t count, void* self);

  std::shared_ptr<Connections> connections_;
  const WebRequest& request_;
  CURL* easy_ = curl_easy_init();
  curl_slist* headers_ = nullptr;
  std::string problem_;  // why it can't even be sent
  std::optional<CURLcode> result_;
  std::string bytes_;
  double heardAt_ = base::Context::Current().Frames().unscaledTime;
  char error_[CURL_ERROR_SIZE] = "";
};

void Web::Connections::Advance(std::uint64_t frame) {
  if (std::exchange(frame_, frame) == frame) return;
  int count = 0;
  curl_multi_perform(multi_, &count);
  // Each end is reported once; the private pointer set in the constructor leads back to the
  // transfer it belongs to.
  while (const auto* message = curl_multi_info_read(multi_, &count)) {
    Transfer* transfer = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    if (message->msg == CURLMSG_DONE) transfer->End(message->data.result);
  }
}

Web::Transfer::Transfer(std::shared_ptr<Connections> connections, const WebRequest& request)
    : connections_(std::move(connections)), request_(request) {
  Set(CURLOPT_URL, request.url.c_str());
  Set(CURLOPT_PROTOCOLS_STR, "http,https");
  Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  Set(CURLOPT_FOLLOWLOCATION, request.followsRedirects ? 1L : 0L);
  Set(CURLOPT_MAXREDIRS, 10L);
  Set(CURLOPT_ACCEPT_ENCODING, "");  // all there are
  Set(CURLOPT_NOSIGNAL, 1L);
  // A request may last as long as it takes, but not beyond the network that carries it.
  Set(CURLOPT_TCP_KEEPALIVE, 1L);
  Set(CURLOPT_TCP_KEEPIDLE, 30L);
  Set(CURLOPT_TCP_KEEPINTVL, 10L);
  Set(CURLOPT_QUICK_EXIT, 1L);  // or the end of a request waits for a slow name server
  Set(CURLOPT_PRIVATE, this);
  Set(CURLOPT_ERRORBUFFER, error_);
  Set(CURLOPT_WRITEFUNCTION, &Receive);
  Set(CURLOPT_WRITEDATA, this);
  SetVerb();
  SetHeaders();
  // Comes last, as a verb or header that can't be sent leaves a problem; such a request never
  // reaches the network.
  if (problem_.empty()) curl_multi_add_handle(connections_->multi_, easy_);
}

// The order counts: a handle leaves the multi handle before it is cleaned up, and its header list,
// which libcurl doesn't copy, is freed after it. This is also what breaks off a request that is
// cancelled or late.
Web::Transfer::~Transfer() {
  curl_multi_remove_handle(connections_->multi_, easy_);
  curl_easy_cleanup(easy_);
  curl_slist_free_all(headers_);
}

// A body makes libcurl send a POST, no body a GET; other verbs are put in by name. So PUT with a
// body is a POST under another name, and a GET with a body needs its name too.
void Web::Transfer::SetVerb() {
  const auto& [verb, body] = std::tie(request_.verb, request_.body);
  const bool hasBody = !body.empty() || verb == "POST";
  if (hasBody) {
    Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body.size()));
    Set(CURLOPT_POSTFIELDS, body.data());
  }
  if (verb == "HEAD") {
    Set(CURLOPT_NOBODY, 1L);
  } else if (verb != (hasBody ? "POST" : "GET")) {
    if (verb.empty() || !std::ranges::all_of(verb, [](char c) { return c >= 'A' && c <= 'Z'; }))
      problem_ = "There is no such verb";
    Set(CURLOPT_CUSTOMREQUEST, verb.c_str());
  }
}

void Web::Transfer::SetHeaders() {
  // What the library would add of its own to a request with a body.
  headers_ = curl_slist_append(headers_, "Expect:");
  if (std::ranges::none_of(request_.headers,
                           [](const auto& header) { return curl_strequal(header.first.c_str(), "Content-Type"); }))
    headers_ = curl_slist_append(headers_, "Content-Type:");
  for (const auto& [name, value] : request_.headers) AddHeader(name, value);
  Set(CURLOPT_HTTPHEADER, headers_);
}

void Web::Transfer::AddHeader(const std::string& name, const std::string& value) {
  // A line break would start another header, or another request.
  if ((name + value).find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos || name.empty()) {
    problem_ = "A header can't be sent: " + name.substr(0, name.find_first_of("\r\n"));
    return;
  }
  // An empty value needs the semicolon, since a bare colon would remove the header instead of
  // sending it empty.
  headers_ = curl_slist_append(headers_, (value.empty() ? name + ";" : name + ": " + value).c_str());
}

std::size_t Web::Transfer::Receive(char* bytes, std::size_t size, std::size_t count, void* self) {
  auto& transfer = *static_cast<Transfer*>(self);
  const auto most = transfer.request_.maxBytes;
  // Taking fewer bytes than offered makes libcurl give up with CURLE_WRITE_ERROR. With maxBytes at
  // 1000 and 900 there, a piece of 200 is refused; 0 sets no limit.
  if (most > 0 && transfer.bytes_.size() + size * count > std::size_t(most)) return 0;
  transfer.bytes_.append(bytes, size * count);
  transfer.heardAt_ = base::Context::Current().Frames().unscaledTime;
  return size * count;
}

float Web::Transfer::Progress() const {
  if (result_ == CURLE_OK) return 1;
  curl_off_t size = 0, received = 0;
  curl_easy_getinfo(easy_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
  curl_easy_getinfo(easy_, CURLINFO_SIZE_DOWNLOAD_T, &received);
  // The size is -1 while unknown, which gives 0; 300 of 1200 bytes give 0.25.
  return size > 0 ? std::min(float(received) / float(size), 1.0f) : 0;
}

std::string Web::Transfer::Redirect() const {
  const char* address = nullptr;
  curl_easy_getinfo(easy_, CURLINFO_REDIRECT_URL, &address);
  return address ? address : "";
}

// Moves the bytes out, so it is good for one call.
WebResponse Web::Transfer::Response() {
  if (!problem_.empty()) return {WebResult::ConnectionError, 0, problem_};
  if (!result_) return {WebResult::ConnectionError, 0, "The request has timed out"};
  long code = 0;
  curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &code);
  const std::string error = error_[0] ? error_ : curl_easy_strerror(*result_);
  switch (*result_) {
    case CURLE_OK:
      // A redirect that isn't followed counts as a success too, and carries its address.
      if (code < 400) return {WebResult::Success, code, {}, std::move(bytes_), Redirect()};
      return {WebResult::ProtocolError, code, "The server answered " + std::to_string(code), std::move(bytes_)};
    case CURLE_TOO_MANY_REDIRECTS:
      return {WebResult::ProtocolError, code, error};
    case CURLE_WRITE_ERROR:
      return {WebResult::DataProcessingError, code, "The answer is too long or damaged"};
    case CURLE_BAD_CONTENT_ENCODING:
      return {WebResult::DataProcessingError, code, error};
    default:
      return {WebResult::ConnectionError, 0, error};
  }
}

Web::Web() {
  // Done once for the whole program; a failure is kept, and each later Web throws too.
  static const CURLcode library = curl_global_init(CURL_GLOBAL_DEFAULT);
  if (library != CURLE_OK) throw std::runtime_error("the web library can't be used");
  connections_ = std::make_shared<Connections>();
}

WebCall Web::Send(WebRequest request) {
  auto progress = std::make_shared<float>(0.0f);
  return {Run(connections_, std::move(request), progress), progress};
}

void Web::Wait(double seconds) { connections_->Wait(seconds); }

base::Task<WebResponse> Web::Run(std::shared_ptr<Connections> connections, WebRequest request,
                                 std::shared_ptr<float> progress) {
  Transfer transfer(connections, request);
  const auto& frames = base::Context::Current().Frames();
  const auto hasPassed = [&](double since, double limit) { return limit > 0 && frames.unscaledTime >= since + limit; };
  co_await base::WaitUntil([&, sentIn = frames.frame, sentAt = frames.unscaledTime] {
    connections->Advance(frames.frame);
    *progress = transfer.Progress();
    const bool isLate = hasPassed(sentAt, request.timeout) || hasPassed(transfer.HeardAt(), request.longestSilence);
    // A request never ends in the frame that sent it, even if it couldn't be sent.
    return frames.frame > sentIn && (transfer.IsOver() || request.token.IsCancelled() || isLate);
  });
  // A cancellation wins over an answer that came in the same frame.
  if (request.token.IsCancelled()) throw Cancelled();
  co_return transfer.Response();
}

}  // namespace engine
